import {
  type AssistantData,
  type AssistantGameRecord,
  type AssistantReport,
  AssistantState,
} from '../../src/core/wire/hall/assistants.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import { today } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { vipLevelOf } from '../handlers/userVip.ts';
import { FIRST_PLAYER, type Player, playerData } from '../Players.ts';
import { assistant } from '../tables/assistant.ts';
import { EXPUP } from '../tables/EXPUP.ts';
import { type Dispatch, type Hand, holdings, playedHands, reportOf, runningHand, stateOf } from './dispatches.ts';

/** An assistant that a player owns: a character that plays hands for them. */
export interface Companion {
  star: number;
  experience: number;
  energy: number;
  closeness: number;
  /** The day for which presents and advertisements are counted. */
  day: number;
  presents: number;
  /**
   * How many advertisements the player has watched today to raise the assistant's closeness, and how many to raise its
   * energy.
   */
  adverts: [number, number];
  dispatch?: Dispatch;
}

interface Company {
  /** The player's assistants, by kind. */
  owned: Record<number, Companion>;
  follower: number;
  /** Whether the tutorial on sending an assistant out was seen or skipped. */
  isTaught: boolean;
  dispatches: number;
  hands: AssistantGameRecord[];
}

const NO_LIMIT = -1;

interface Talent {
  skill: number;
  luck: number;
  minStake: number;
  /** The maximum stake with one star. Each further star adds the same amount, unless it is `NO_LIMIT`. */
  maxStake: number;
}

/** How the kinds of assistants differ. */
const TALENTS: Record<number, Talent | undefined> = {
  1: { skill: 40, luck: 40, minStake: 1000, maxStake: 20_000 },
  2: { skill: 55, luck: 45, minStake: 1000, maxStake: 50_000 },
  3: { skill: 60, luck: 55, minStake: 2000, maxStake: 100_000 },
  4: { skill: 70, luck: 70, minStake: 5000, maxStake: NO_LIMIT },
};
/** The experience needed from each star to the next. */
const EXPERIENCE = [100, 200, 400, 800, 1600];
const FIRST_KIND = 1;
/**
 * How many advertisements a day the player can watch to raise an assistant's closeness, and how many to raise its
 * energy.
 */
const MAX_ADVERTS: [number, number] = [2, 2];
/**
 * The maximum number of past hands played by assistants that are stored for each player. Hands of trips that still go
 * on aren't counted.
 */
const MAX_HANDS = 50;
/** Values of `result` in the record of a hand. */
const HandResult = { WON: 1, LOST: 2 };

/** Assistants sit at tables under ids in the range of bots, but no bot ever gets one of these. */
const FIRST_ID = 300_000;
const IDS_PER_PLAYER = 10;

export const rowOfKind = (kind: number) => assistant.rows.find(({ assistant_id }) => assistant_id === kind)!;
export const starRow = (star: number) => EXPUP.rows.find(({ id }) => id === star)!;

const newCompanion = (): Companion => ({
  star: 1,
  experience: 0,
  energy: starRow(1).VITlimit,
  closeness: 0,
  day: today(),
  presents: 0,
  adverts: [0, 0],
});

export const companyOf = (player: Player): Company =>
  playerData(player, 'assistants', () => ({
    owned: { [FIRST_KIND]: newCompanion() },
    follower: FIRST_KIND,
    isTaught: false,
    dispatches: 0,
    hands: [],
  }));

/** The player's assistant of this kind, with the counts of today; undefined if they don't own it. */
export function companionOf(player: Player, kind: number): Companion | undefined {
  const companion = companyOf(player).owned[kind];
  if (companion) resetCountsOnNewDay(companion);
  return companion;
}

function resetCountsOnNewDay(companion: Companion): void {
  if (companion.day === today()) return;
  companion.day = today();
  companion.presents = 0;
  companion.adverts = [0, 0];
}

export function unlockAssistant(player: Player, kind: number): void {
  companyOf(player).owned[kind] ??= newCompanion();
}

export const assistantIdOf = (player: Player, kind: number): number =>
  FIRST_ID + IDS_PER_PLAYER * (player.user_id - FIRST_PLAYER) + kind;

/**
 * The id of the desk at which the player watches a hand of their assistant. It is derived from the hand, so that it
 * stays the same after a restart and no other desk ever gets it.
 */
export const deskIdOf = (a_id: number, { start_time }: Hand): number => start_time * 1_000_000 + a_id;

export const kindOf = (a_id: number): number => a_id % IDS_PER_PLAYER;

/** The user id of the player who owns the assistant. Other ids lead to a player who doesn't exist. */
const ownerIdOf = (a_id: number): number => FIRST_PLAYER + Math.floor((a_id - FIRST_ID) / IDS_PER_PLAYER);

/** What tables show about the assistant with this id; undefined for all other ids. */
export function seatedAssistant(hall: HallServer, a_id: number) {
  const master = hall.players.find(ownerIdOf(a_id));
  const companion = master && companionOf(master, kindOf(a_id));
  if (!companion) return undefined;
  const { star: a_star, dispatch } = companion;
  const gold_bean = dispatch ? holdings(dispatch).coins : 0;
  return { assistant_id: kindOf(a_id), a_id, a_star, master: master.user_id, gold_bean };
}

/** Adds the assistant who follows the player to the player's profile, which the hall and the tables read. */
export function showFollower(player: Player): void {
  const { follower } = companyOf(player);
  Object.assign(player.user, {
    assistant_id: follower,
    a_id: assistantIdOf(player, follower),
    a_star: companionOf(player, follower)!.star,
    assistant_status_4: 1,
  });
}

export const experienceFor = ({ star }: Companion): number => EXPERIENCE[star - 1]!;

/** How much each star adds to the assistant's maximum stake; 0 if that isn't limited. */
export const stakePerStar = (kind: number): number => Math.max(0, TALENTS[kind]!.maxStake);

export function skillsOf(kind: number, { star, closeness }: Companion): { skill: number; luck: number } {
  const { skill, luck } = TALENTS[kind]!;
  return { skill: skill + 8 * (star - 1), luck: luck + Math.floor(closeness / 20) };
}

/** The number of presents per day, including the additional ones for VIP players. */
export const dailyPresentLimit = (player: Player, kind: number): number =>
  rowOfKind(kind).giveCoinsLimit + vipLevelOf(player);

export function assistantDataOf(player: Player, kind: number): AssistantData {
  const companion = companionOf(player, kind);
  // An assistant that the player doesn't own yet is shown as a new one.
  const displayed = companion ?? newCompanion();
  const { star, presents, adverts, dispatch } = displayed;
  const { skill, luck } = skillsOf(kind, displayed);
  const { minStake, maxStake } = TALENTS[kind]!;
  const state = stateOf(dispatch);
  const { coins, inBags } = dispatch ? holdings(dispatch) : { coins: 0, inBags: 0 };
  const hand = dispatch && runningHand(dispatch);

  return {
    assistant_id: kind,
    a_id: companion ? assistantIdOf(player, kind) : 0,
    is_lock: Number(!!companion),
    sort: kind,
    star_lv: star,
    xp1: displayed.experience,
    xp2: experienceFor(displayed),
    hp: displayed.energy,
    cohesion: displayed.closeness,
    tech_val: skill,
    luck_val: luck,
    assistant_status1: state,
    assistant_status2: Number(!!companion && companyOf(player).follower === kind),
    assistant_status3: Number(state === AssistantState.PLAYING && !!dispatch?.isCalledBack),
    adv_free_play_tour: MAX_ADVERTS[0] - adverts[0],
    adv_free_add_hp: MAX_ADVERTS[1] - adverts[1],
    give_coins_now: presents,
    coins_max: dailyPresentLimit(player, kind),
    dispatch_min_gold_nums: minStake,
    dispatch_max_gold_nums: maxStake === NO_LIMIT ? NO_LIMIT : maxStake * star,
    gold_num_1: dispatch?.stake ?? 0,
    gold_num_2: coins,
    bag_golds: inBags,
    room_id: dispatch?.room ?? 0,
    desk_id: hand ? deskIdOf(assistantIdOf(player, kind), hand) : 0,
    expire_time: dispatch?.begin ?? 0,
  };
}

/** Whether the player can watch another advertisement today. `type` is 1 for closeness and 2 for energy. */
export function hasAdvertLeft({ adverts }: Companion, type: number): boolean {
  const index = type - 1;
  return adverts[index]! < MAX_ADVERTS[index]!;
}

/** The report on an assistant who has returned from playing hands. */
export function reportFor(kind: number, dispatch: Dispatch): AssistantReport {
  const { stopPunish, crusadeCost } = rowOfKind(kind);
  return { ...reportOf(dispatch, stopPunish), assistant_id: kind, consume_hp: crusadeCost[0]! };
}

/** The hands that the assistant has played since it was last sent out. */
function handsOf(player: Player, kind: number): AssistantGameRecord[] {
  const dispatch = companionOf(player, kind)?.dispatch;
  if (!dispatch) return [];

  const a_id = assistantIdOf(player, kind);
  return playedHands(dispatch).map((hand) => ({
    assistant_id: kind,
    a_id,
    start_time: hand.start_time,
    end_time: hand.end_time,
    result: hand.gold_num > 0 ? HandResult.WON : HandResult.LOST,
    gold_num: hand.gold_num,
    game_id: coinRoomRow(dispatch.room).gameid,
    // Only hands that the player has watched can be replayed.
    desk_id: hand.isSeen ? deskIdOf(a_id, hand) : 0,
  }));
}

/**
 * The hands played by the player's assistant of this kind, or by all their assistants if `kind` is 0. Includes hands
 * from trips that still go on.
 */
export function gameRecordsOf(player: Player, kind: number): AssistantGameRecord[] {
  const { owned, hands: pastHands } = companyOf(player);
  const runningHands = Object.keys(owned).flatMap((ownedKind) => handsOf(player, Number(ownedKind)));
  return [...pastHands, ...runningHands].filter(({ assistant_id }) => !kind || assistant_id === kind);
}

/** Ends an assistant's trip. Keeps the hands that were played, and deletes the rest of its data. */
export function endDispatch(player: Player, kind: number): void {
  const company = companyOf(player);
  company.hands = [...company.hands, ...handsOf(player, kind)].slice(-MAX_HANDS);
  company.owned[kind]!.dispatch = undefined;
}
