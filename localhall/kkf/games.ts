import { optionsOf } from '../../src/services/rooms/roomOptions.ts';
import { suitOf } from '../../src/table/board/Board.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import { fkkkf, kkf, requests } from '../../src/variants/kkf/messages.ts';
import type { Desk, Games } from '../Desk.ts';
import { type MahjongGame, type OutgoingMessage, outgoing, plainGame } from '../mahjong/MahjongGame.ts';
import { winsMessage } from '../mahjong/resultMessages.ts';
import { shuffled } from '../mahjong/Wall.ts';
import { KkfBattle, KkfDesk } from './KkfDesk.ts';
import { KkfHand } from './KkfHand.ts';
import { DoublingReason, type KkfRules, NEAR_TOP_NOTICE, NOBODY_PAYS, WINDS } from './SkinHand.ts';
import { greatHandMessages, worthMessage } from './worth.ts';

const CHARACTERS = 2;

/**
 * Reasons for which every win in a hand counts double. `notice` is the type of the notice that tells the players, and
 * `option` the one that friends can choose for their room. If several reasons apply, the first one is announced.
 */
const DOUBLINGS = [
  { reason: DoublingReason.equalDice, notice: 16, option: 'doublesEqualDice' },
  { reason: DoublingReason.wind, notice: 4, option: 'doublesWind' },
  { reason: DoublingReason.middle, notice: 17, option: 'doublesMiddle' },
  { reason: DoublingReason.sameAsBefore, notice: 5, option: 'doublesSameWild' },
] as const;

const FIRST_HANDS = [
  // In the arranged first hand, the player can claim a tile, lay all skin tiles (bonus tiles) aside, and win with a
  // pattern worth the maximum.
  [
    '1122255577万 3筒 中 4筒 9条 7万 88万 中 西',
    '3筒 中中 44筒 147条 258筒 东南 4万 9筒 北发白北 东 发 白 3条',
    '234条 567条 567筒 99条 11筒 1万 南 8万 南 1筒',
    '123条 456条 789万 66筒 78筒 西 9筒',
    '3筒',
  ],
  // In this arranged hand, the wall ends soon: everybody draws one last time, and the player wins with the very last
  // tile.
  [
    '123456789万 55筒 23条 白 3筒 4条',
    '147条 258筒 369万 北北发发 西 8条',
    '147条 258筒 369万 北发白白 9筒 6筒',
    '258条 147筒 258万 西西北白 1万 9条',
    '东',
    '11799条 13366筒',
  ],
];

/** Type of the notice that the seats were drawn at random. */
const RANDOM_SEATS_NOTICE = 9;

const notice = (type: number, playersite: Seat = 0): OutgoingMessage =>
  outgoing(kkf.PAYER_NOTICE, { playersite, type, baopaiopt: NOBODY_PAYS });

/** Reports who won the previous hand with a pattern worth the maximum, if anybody did. */
function topWinnerMessages({ previousHand: { topWinner } }: KkfHand): OutgoingMessage[] {
  return topWinner < 0 ? [] : [outgoing(kkf.MAXIMUM_WINNER, { s_site: topWinner })];
}

function startMessages(hand: KkfHand): OutgoingMessage[] {
  const messages = [...topWinnerMessages(hand), outgoing(kkf.FANS, { FanshuArr: hand.fans })];
  const doubling = DOUBLINGS.find(({ reason }) => reason === hand.doublingReason);
  if (doubling) messages.push(notice(doubling.notice));
  return messages;
}

function restoreMessages(hand: KkfHand, viewer: number): OutgoingMessage[] {
  const { skins, doublingReason, fans, winners, isLastRound, turn, board } = hand;
  // The skin tiles (bonus tiles) aren't known until the wild tile is turned up.
  const isWildTurnedUp = skins.length > 0;
  if (!isWildTurnedUp) return [];

  const [LaiziPi, GuDIngGang] = skins;
  const state = outgoing(fkkkf.Reconect_SELF, {
    LaiziPi,
    GuDIngGang,
    LaiziPi2: board.wild[0],
    IsFengLai: doublingReason,
    fanshuArr: fans,
    // Only the messages of `madGame` have this field.
    playerMic: fans.map((_, seat) => winners.indexOf(seat) + 1),
  });
  const messages = [state, ...topWinnerMessages(hand)];
  if (isLastRound) messages.push(outgoing(kkf.OPT_HAIDI_LAO, { pSite: turn }));

  const dangerousSeats = hand.outcome ? [] : hand.pushing.filter((seat) => hand.isActive(seat));
  messages.push(...dangerousSeats.map((seat) => notice(NEAR_TOP_NOTICE, seat)));

  return [...messages, ...hand.hintsFor(viewer)];
}

const rules: KkfRules = {
  ...plainGame,
  turnsUpWild: true,
  undrawnTiles: 10,
  doublingReasons: DOUBLINGS.map(({ reason }) => reason),
  paysExtra: true,
};

const game: MahjongGame<KkfHand> = {
  rules,
  messages: kkf,
  requests,
  handClass: KkfHand,
  firstHands: FIRST_HANDS,
  hasQuietStart: true,
  // Otherwise, a replay wouldn't show why every win in the hand counts double.
  recordedMessages: [kkf.PAYER_NOTICE],
  startMessages,
  restoreMessages,
  winMessages: (hand, wins): OutgoingMessage[] => [
    ...greatHandMessages(hand, wins),
    winsMessage(hand, wins),
    worthMessage(hand, wins),
  ],
};

/** Returns the game with the options that friends have chosen for their room. */
function friendsGame({ hand: handNumber, plan }: Desk): typeof game {
  const options = optionsOf(4118, plan.rule);

  const values = PLAIN_VALUES.filter((value) => {
    if (suitOf(value) === CHARACTERS) return !options.noCharacters;
    if (WINDS.includes(value)) return !options.noWinds;
    return true;
  });

  const doublings = DOUBLINGS.filter(({ option }) => options[option]);
  const chosenRules: KkfRules = {
    ...rules,
    values,
    doublingReasons: doublings.map(({ reason }) => reason),
    paysExtra: !!options.paysExtra,
    isOpenEnded: !options.hasLimit,
    endsAtOnce: !options.lastRound,
  };

  // The seats are only drawn before the first hand.
  const areSeatsDrawn = !!options.randomSeats && handNumber === 1;
  const seatNotices = areSeatsDrawn ? [notice(RANDOM_SEATS_NOTICE)] : [];

  return {
    ...game,
    rules: chosenRules,
    tiles: () => shuffled(values),
    startMessages: (hand) => [...startMessages(hand), ...seatNotices],
  };
}

/** Referee for `madGame`, which neither announces a possible maximum win nor lets a streamer's voice comment. */
class MadHand extends KkfHand {
  override hintsFor(seat: Seat): OutgoingMessage[] {
    return super.hintsFor(seat).filter(([id]) => id !== kkf.MAXIMUM_WIN_OFFER);
  }

  protected override sendRemark(): void {}
}

const madGame: typeof game = {
  ...game,
  messages: fkkkf,
  handClass: MadHand,
  winMessages: (hand, wins) => [worthMessage(hand, wins)],
};

export const games: Games = {
  4118: (desk) => new KkfDesk(desk, desk.plan.areFriends ? friendsGame(desk) : game),
  4120: (desk) => {
    const { playsOn } = optionsOf(4120, desk.plan.rule);
    if (!playsOn) return new KkfDesk(desk, madGame);
    return new KkfBattle(desk, { ...madGame, rules: { ...madGame.rules, playsOn: true } });
  },
};
