import { crazy, shiyan as first, plain } from '../../src/variants/kawuxing/messages.ts';
import type { Desk, Games } from '../Desk.ts';
import { outgoing } from '../mahjong/MahjongGame.ts';
import { BountyDesk } from './BountyDesk.ts';
import { bountyGame } from './bountyGame.ts';
import { crazyWaits } from './crazyWaits.ts';
import { KwxDesk, type KwxGame } from './KwxDesk.ts';
import type { KwxRules, ReadyWay } from './KwxHand.ts';
import { kawuxing } from './kwxGame.ts';

/**
 * What a shown hand waits for, with the multiplier of each tile. `state` 0 means that none is left, so the others
 * needn't avoid discarding it.
 */
const countedWaits = ({ paiArr }: ReadyWay) =>
  paiArr.map(({ paiVal, leavenum, paiBeiShu: bei }) => ({ paiVal, state: Number(leavenum > 0), bei }));

const kwx = kawuxing({
  messages: plain,
  rules: { copies: 6, horses: 3, least: 2, isCounted: true },
  waits: (way) => ({ hupaiArr: countedWaits(way) }),
  live: (shown) =>
    outgoing(plain.AWAITED_TILES, {
      playerList: shown.map(([huSite, way]) => ({ huSite, hupaidata: countedWaits(way) })),
    }),
  asked: (hand, seat) => {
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
  // In the arranged first hand, the player lays two dragons aside, makes a kong of five and one of four, and shows
  // their hand. The next player has already shown theirs.
  firstHands: [
    [
      '中发 111133388888条 477条 82筒 65条',
      '68条 12333567999筒 白白白 2条 白',
      '2469条 134467789筒 1条 1筒',
      '9条 2筒 中',
    ],
  ],
});

const shiyan = kawuxing({
  messages: first,
  rules: {},
  waits: ({ paiArr }) => ({ hupaiArr: paiArr.map(({ paiVal }) => paiVal) }),
});

const fengkuang = (rules: Partial<KwxRules> = {}) =>
  kawuxing({
    messages: crazy,
    rules: { isCrazy: true, ...rules },
    stakeFactor: 1,
    ...crazyWaits,
    // In the arranged first hand, the player is ready at once, but can't win on the 6条 before showing the hand.
    hasQuietStart: true,
    firstHands: [['22245779条 123789筒 中 96条', '133条 1144455588筒 68条 3筒', '1145789条 122569筒 67筒', '9条']],
  });

const [ONLY_SHOWN, SINGLE] = [2, 3];
const CAPS = [32, 64, 128];

/** Reads the options of a friend room from its rule. */
const readRules = ({
  1: all,
  2: way = 0,
  3: pairs = 0,
  4: cap = 1,
  8: dice = 1,
}: readonly number[]): Partial<KwxRules> => ({
  mustShowAll: all === 1,
  horses: way === SINGLE ? 1 : way && 2 * pairs,
  areHorsesForShown: way === ONLY_SHOWN,
  cap: CAPS[cap],
  ignoresDice: !dice,
});

const deskFactory = (game: KwxGame) => (desk: Desk) => new KwxDesk(desk, game);

export const games: Games = {
  4131: deskFactory(kwx),
  ...Object.fromEntries([4099, 4147].map((id) => [id, deskFactory(fengkuang())])),
  4117: (desk) => new KwxDesk(desk, fengkuang(readRules(desk.plan.rule))),
  4066: deskFactory(shiyan),
  4144: (desk) => new BountyDesk(desk, bountyGame),
  4126: deskFactory(fengkuang({ horses: 3, isCounted: true })),
};
