import { Horses, optionsOf } from '../../src/services/rooms/roomOptions.ts';
import { crazy, plain, shiyan } from '../../src/variants/kawuxing/messages.ts';
import type { Desk, Games } from '../Desk.ts';
import { outgoing } from '../mahjong/MahjongGame.ts';
import { BountyDesk } from './BountyDesk.ts';
import { bountyGame } from './bountyGame.ts';
import { crazyWaits } from './crazyWaits.ts';
import { KwxDesk, type KwxGame } from './KwxDesk.ts';
import type { KwxRules, ReadyWay } from './KwxHand.ts';
import { kwxGame } from './kwxGame.ts';

/**
 * The tiles that a revealed hand waits for, each with the multiplier that a win on it would have. `state` is 0 if no
 * such tile is left.
 */
const countedWaits = ({ paiArr }: ReadyWay) =>
  paiArr.map(({ paiVal, leavenum, paiBeiShu: bei }) => ({ paiVal, state: Number(leavenum > 0), bei }));

export const countedGame = kwxGame({
  messages: plain,
  rules: { copies: 6, horses: 3, least: 2, isCounted: true },
  waitFields: (way) => ({ hupaiArr: countedWaits(way) }),
  recordedMessages: [plain.AWAITED_TILES],
  allWaitsMessage: (shownHands) =>
    outgoing(plain.AWAITED_TILES, {
      playerList: shownHands.map(([huSite, way]) => ({ huSite, hupaidata: countedWaits(way) })),
    }),
  turnMessages: (hand, seat) => {
    const gang_list = hand.refusedKongs(seat).map(({ code: operCode, tiles }) => ({
      operCode,
      zhang: hand.tilesLeft,
      paiArr: tiles.map((paiVal) => ({ paiVal })),
    }));

    const hasKong = hand.board.seats[seat]!.melds.some(({ tiles }) => tiles.length > 3);
    return [
      outgoing(plain.IMPOSSIBLE_KONGS, { siteId: seat, gang_list }),
      outgoing(plain.KONG_ORDER, { siteId: seat, state: Number(!hasKong) }),
    ];
  },
  // In the arranged first hand, the player can lay two dragons aside, form a kong of five tiles and one of four, and
  // reveal their ready hand. The next player reveals theirs before that. A player who reveals theirs before the second
  // kong, or collects pairs instead, wins, too.
  firstHands: [
    [
      '中发 111133388888条 477条 82筒 6547条',
      '68条 12333567999筒 白白白 2条 991条 199筒',
      '2469条 134467789筒 1条 1筒 921条',
      '9条 2筒 中',
    ],
  ],
});

const shiyanGame = kwxGame({
  messages: shiyan,
  rules: {},
  waitFields: ({ paiArr }) => ({ hupaiArr: paiArr.map(({ paiVal }) => paiVal) }),
});

const crazyGame = (rules: Partial<KwxRules> = {}) =>
  kwxGame({
    messages: crazy,
    rules: { isCrazy: true, ...rules },
    stakeFactor: 1,
    ...crazyWaits,
    // In the arranged first hand, the player is ready after the first discard. The hand is worth too little to win on
    // another player's 6条, unless the player has revealed it.
    hasQuietStart: true,
    firstHands: [['22245779条 123789筒 中 96条', '133条 1144455588筒 68条 3筒', '1145789条 122569筒 67筒', '9条']],
  });

/** The highest multipliers that a friend room can choose from. */
const CAPS = [32, 64, 128];

/** Reads the options of a friend room from its rule. */
function friendRoomRules(rule: readonly number[]): Partial<KwxRules> {
  const { showsAll, horses = Horses.none, horsePairs = 0, cap = 1, countsDice = 1 } = optionsOf(4117, rule);
  const horseCount = horses === Horses.single ? 1 : 2 * horsePairs;
  return {
    mustShowAll: !!showsAll,
    horses: horses === Horses.none ? 0 : horseCount,
    areHorsesForShown: horses === Horses.pairsForShownHands,
    cap: CAPS[cap],
    ignoresDice: !countsDice,
  };
}

const deskFactory = (game: KwxGame) => (desk: Desk) => new KwxDesk(desk, game);

export const games: Games = {
  4131: deskFactory(countedGame),
  4099: deskFactory(crazyGame()),
  4147: deskFactory(crazyGame()),
  4117: (desk) => new KwxDesk(desk, crazyGame(friendRoomRules(desk.plan.rule))),
  4066: deskFactory(shiyanGame),
  4144: (desk) => new BountyDesk(desk, bountyGame),
  4126: deskFactory(crazyGame({ horses: 3, isCounted: true })),
};
