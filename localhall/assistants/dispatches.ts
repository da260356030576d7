import { sum } from '../../src/core/tools/sum.ts';
import {
  type AssistantGameRecord,
  type AssistantReport,
  AssistantState,
  type LuckyBags,
} from '../../src/core/wire/hall/assistants.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import type { Prop } from '../handlers/bagItems.ts';
import { COINS, DIAMONDS } from '../items.ts';
import { seconds } from '../Players.ts';
import { randomBelow } from '../random.ts';
import { multiplyProps } from '../rewards.ts';

/**
 * How long an assistant who was sent out waits for the first hand and plays each hand, in seconds, and the number of
 * hands. Tests shorten these times.
 */
export const dispatchTiming = { wait: 8, hand: 40, hands: 5 };

export interface Hand extends Pick<AssistantGameRecord, 'start_time' | 'end_time' | 'gold_num'> {
  /** The kind of lucky bag (a small reward) that the assistant got for winning this hand. */
  bag?: number;
  /**
   * True if the player watched this hand. It was then really played at a desk, while the results of all other hands are
   * random.
   */
  isSeen?: boolean;
}

/**
 * An assistant's trip to play some hands for the player. Random results are chosen when the trip starts, and a hand
 * counts as played once its time is over. If the player watches a hand, it is really played, and its result replaces
 * the random one.
 */
export interface Dispatch {
  stake: number;
  room: number;
  begin: number;
  end: number;
  hands: Hand[];
  /** How the player can pay to multiply the assistant's gains after the trip, as a value of `busness_type`. */
  offer: number;
  isCalledBack?: boolean;
}

/** The contents of each kind of lucky bag that assistants bring back. */
const BAGS: readonly (readonly Prop[])[] = [
  [{ prop_id: COINS, prop_num: 200 }],
  [{ prop_id: COINS, prop_num: 500 }],
  [
    { prop_id: COINS, prop_num: 800 },
    { prop_id: 24003, prop_num: 1 },
  ],
  [
    { prop_id: COINS, prop_num: 1500 },
    { prop_id: 24001, prop_num: 2 },
  ],
  [
    { prop_id: COINS, prop_num: 3000 },
    { prop_id: DIAMONDS, prop_num: 5 },
  ],
];
/**
 * The offer to multiply the assistant's gains after the trip. If the player pays for it in diamonds, each diamond brings
 * this many additional coins, which is more than in the shop.
 */
const OFFER = { times: 2, coinsPerDiamond: 2000 };
/** The value of `offer` if the player pays in diamonds. */
export const FOR_DIAMONDS = 2;
const EXPERIENCE = { hand: 10, win: 10 };

/** Sends an assistant out to play hands. Skill makes the assistant win more hands, luck makes the wins larger. */
export function createDispatch(
  stake: number,
  rooms: number[],
  { skill, luck }: { skill: number; luck: number },
  offer: number,
): Dispatch {
  const begin = seconds();
  const room = rooms.findLast((id) => coinRoomRow(id)?.mincoins <= stake) ?? rooms[0]!;
  const baseStake: number = coinRoomRow(room).golddeposit;
  const hands = Array.from({ length: dispatchTiming.hands }, (_, index): Hand => {
    const start_time = begin + dispatchTiming.wait + index * dispatchTiming.hand;
    const end_time = start_time + dispatchTiming.hand;
    return { start_time, end_time, ...drawResult(baseStake, skill, luck) };
  });
  const dispatch = { stake, room, begin, end: hands.at(-1)!.end_time, hands, offer };
  limitLosses(dispatch);

  return dispatch;
}

/**
 * Chooses at random how many coins the assistant wins or loses in a hand. Each won hand also brings a lucky bag, of
 * which the better kinds are rarer.
 */
function drawResult(baseStake: number, skill: number, luck: number): Pick<Hand, 'gold_num' | 'bag'> {
  const winChance = 30 + skill / 4;
  const isWon = randomBelow(100) < winChance;
  const amount = baseStake * 2 ** randomBelow(4);
  if (!isWon) return { gold_num: -amount };

  const luckFactor = 2 + randomBelow(luck) / 50;
  // The lower of two random numbers is seldom a high one.
  const bag = 1 + Math.min(randomBelow(5), randomBelow(5));

  return { gold_num: Math.round(amount * luckFactor), bag };
}

/** Limits the losses to the coins that the assistant holds. An assistant who runs out of coins returns early. */
export function limitLosses(dispatch: Dispatch): void {
  const { hands } = dispatch;
  let coinsLeft = dispatch.stake;
  for (const [index, hand] of hands.entries()) {
    hand.gold_num = Math.max(hand.gold_num, -coinsLeft);
    coinsLeft += hand.gold_num;

    const hasLostEverything = coinsLeft === 0;
    if (hasLostEverything) {
      // The hands after this one aren't played.
      hands.splice(index + 1);
      break;
    }
  }

  dispatch.end = hands.at(-1)!.end_time;
}

export function stateOf(dispatch: Dispatch | undefined): number {
  if (!dispatch) return AssistantState.IDLE;
  if (dispatch.end <= seconds()) return AssistantState.BACK;
  return dispatch.hands[0]!.start_time > seconds() ? AssistantState.MATCHING : AssistantState.PLAYING;
}

/** Ends the assistant's trip after the hand that is being played, or at once if there is none. */
export function endAfterHand(dispatch: Dispatch): void {
  dispatch.hands = dispatch.hands.filter(({ start_time }) => start_time <= seconds());
  dispatch.end = dispatch.hands.at(-1)?.end_time ?? seconds();
  dispatch.isCalledBack = dispatch.hands.length > 0;
}

/** The hand that the assistant is playing now. */
export const runningHand = ({ hands }: Dispatch): Hand | undefined =>
  hands.find(({ start_time, end_time }) => start_time <= seconds() && end_time > seconds());

/** Sets a new end time for a hand, and moves all later hands accordingly. */
export function endHandAt(dispatch: Dispatch, hand: Hand, time: number): void {
  const delay = time - hand.end_time;
  for (const laterHand of dispatch.hands.slice(dispatch.hands.indexOf(hand) + 1)) {
    laterHand.start_time += delay;
    laterHand.end_time += delay;
  }

  hand.end_time = time;
  dispatch.end = dispatch.hands.at(-1)!.end_time;
}

/** When the assistant's next hand starts or their trip ends, in seconds; undefined once the trip has ended. */
export const nextChange = ({ hands, end }: Dispatch): number | undefined =>
  [...hands.map(({ start_time }) => start_time), end].find((time) => time > seconds());

export const playedHands = ({ hands }: Dispatch): Hand[] => hands.filter(({ end_time }) => end_time <= seconds());

const bagsOf = (hands: Hand[]): number[] => hands.flatMap(({ bag }) => bag ?? []);
const coinsIn = (kind: number): number =>
  sum(BAGS[kind - 1]!.map((prop) => (prop.prop_id === COINS ? prop.prop_num : 0)));

/** The coins that the assistant holds now, and those in their lucky bags. */
export function holdings(dispatch: Dispatch): { coins: number; inBags: number } {
  const hands = playedHands(dispatch);
  return {
    coins: dispatch.stake + sum(hands.map(({ gold_num }) => gold_num)),
    inBags: sum(bagsOf(hands).map(coinsIn)),
  };
}

/**
 * The report on an assistant's trip. `punishment` is the percentage of coins that is lost if the assistant was called
 * back.
 */
export function reportOf(dispatch: Dispatch, punishment: number): Omit<AssistantReport, 'assistant_id' | 'consume_hp'> {
  const hands = playedHands(dispatch);
  const winCount = hands.filter(({ gold_num }) => gold_num > 0).length;

  const { coins, inBags } = holdings(dispatch);
  const winnings = coins - dispatch.stake;
  const penalty = dispatch.isCalledBack ? Math.floor((coins * punishment) / 100) : 0;

  const additionalCoins = (winnings + inBags) * (OFFER.times - 1);
  const price = Math.floor(additionalCoins / OFFER.coinsPerDiamond);
  const isWorthwhile = dispatch.offer !== FOR_DIAMONDS || price > 0;

  return {
    long_time: dispatch.end - dispatch.begin,
    gold_nums: winnings,
    game_nums: hands.length,
    win_nums: winCount,
    get_xp1: EXPERIENCE.hand * hands.length + EXPERIENCE.win * winCount,
    prop_info: bagReportsOf(hands),
    bag_golds: inBags,
    gold_num_2: coins - penalty,
    busness_type: winnings > 0 && isWorthwhile ? dispatch.offer : 0,
    busness_times: OFFER.times,
    diamond_nums: Math.max(0, price),
    stop_punish_gold_nums: penalty,
  };
}

/** Describes the lucky bags won in these hands, with one entry for each kind of bag. */
function bagReportsOf(hands: Hand[]): LuckyBags[] {
  const bags = bagsOf(hands);
  const kinds = [...new Set(bags)].sort();
  return kinds.map((kind) => {
    const bagCount = bags.filter((otherKind) => otherKind === kind).length;
    return bagsReport(kind, bagCount);
  });
}

/** Describes what several lucky bags of one kind contain. */
function bagsReport(kind: number, bagCount: number): LuckyBags {
  const otherItems = BAGS[kind - 1]!.filter(({ prop_id }) => prop_id !== COINS);
  return {
    prop_id: kind,
    prop_num: bagCount,
    gold_num: coinsIn(kind) * bagCount,
    drop_prop_info: multiplyProps(otherItems, bagCount),
  };
}
