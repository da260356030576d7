import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ClaimState, claimStateOf } from '../../src/core/wire/ClaimState.ts';
import type { RaceData } from '../../src/hall/activities/minigames/boats/race.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { dayOf, today } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import { sendMail } from '../handlers/mails.ts';
import { COINS, DIAMONDS, DOUBLE_CARD, ROOM_CARD } from '../items.ts';
import { type Player, playerData } from '../Players.ts';
import { seasonTime } from '../passSeason.ts';
import { entriesOfPeriod } from '../periodEntries.ts';
import { mergeProps, rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeBoat: act_type } = ActiveType;

/** How many meters the player's boat moves for each hand played, and how many more if the hand is won. */
const HAND_DISTANCE = { played: 300, won: 200 };
const MIN_DISTANCE = 1000;
const MAHJONG = 1;
const SHOWN_BOATS = 5;

const MOVE_REWARDS = [
  { dis: 500, id: COINS, num: 2000 },
  { dis: 1500, id: DOUBLE_CARD, num: 1 },
  { dis: 3000, id: COINS, num: 8000 },
  { dis: 5000, id: DIAMONDS, num: 20 },
  { dis: 8000, id: ROOM_CARD, num: 2 },
  { dis: 12000, id: DIAMONDS, num: 60 },
];
/** Bots in the boat race; each advances by `DAILY_PACE` meters per day. */
const RIVALS = [210007, 230018, 250029, 270031, 290042, 310053, 330064, 350075, 370086, 390097];
/**
 * The rewards by place in the boat race. The last one also goes to all lower places, and the client shows it for them,
 * too.
 */
const RANK_REWARDS = [
  { st: 1, en: 3, rid: 5141 },
  { st: 4, en: RIVALS.length + 1, rid: 5142 },
];
const DAILY_PACE = 40;
/**
 * Where the bots' boats start, in meters: the last one at `LAST_RIVAL_START`, and each of the others `RIVAL_GAP`
 * further ahead. All of them are beyond `MIN_DISTANCE`, so that they are ranked from the beginning.
 */
const RIVAL_GAP = 430;
const LAST_RIVAL_START = 1330;

interface Boat {
  /** When this boat's race began, in seconds. */
  start: number;
  dis: number;
  claimed: number[];
  /** The last race in which the player took part before this one. */
  previous?: Pick<Boat, 'start' | 'dis'>;
}

/** The name under which a player's boat is stored. */
const FEATURE = 'boat';
const newBoat = (): Boat => ({ start: seasonTime()[0], dis: 0, claimed: [] });
const storedBoat = (player: Player) => playerData(player, FEATURE, newBoat);

/**
 * Returns the player's boat, which takes part in both boat races. A race lasts a calendar month. The first call after
 * its end mails the prizes that the player hasn't claimed.
 */
function boatOf(hall: HallServer, player: Player): Boat {
  const [start] = seasonTime();
  const boat = storedBoat(player);
  // Boats saved by older versions have no start.
  boat.start ??= start;
  if (boat.start === start) return boat;

  const ended = { ...boat };
  // Kept for the other players' places in that race, because their prizes may be mailed later.
  const previous = { start: ended.start, dis: ended.dis };
  Object.assign(boat, newBoat(), { previous });
  mailPrizes(hall, player, ended);

  return boat;
}

/** The number of days from the first day of a race to its last. */
function raceDays({ start }: Boat): number {
  const first = new Date(1000 * start);
  return new Date(first.getFullYear(), first.getMonth() + 1, 0).getDate() - 1;
}

/**
 * Mails the player the prizes of a race that has ended: the one for their place, and those for covered distances that
 * they haven't claimed.
 */
function mailPrizes(hall: HallServer, player: Player, boat: Boat): void {
  // Counted from 1, or 0 if the boat isn't ranked.
  const place = ranking(hall, boat, raceDays(boat)).findIndex(({ uid }) => uid === player.user_id) + 1;
  const rankReward = RANK_REWARDS.findLast(({ st: first }) => place >= first);
  const rankPrizes = rewardOf(rankReward?.rid);
  const distancePrizes = claimableSteps(boat).map(({ id, num }) => ({ prop_id: id, prop_num: num }));

  const prop_info = mergeProps([...rankPrizes, ...distancePrizes]);
  if (!prop_info.length) return;

  const placeText = rankReward ? `您获得第${place}名，` : '';
  const info = `本期赛龙舟已结束，${placeText}请查收奖励。`;
  sendMail(hall, player, { title: '赛龙舟奖励', info, prop_info });
}

/**
 * Returns all players and bots in the same race as this boat, the leader first. Boats that have covered less than
 * `MIN_DISTANCE` aren't ranked.
 */
function ranking(hall: HallServer, { start }: Boat, day: number): { uid: number; dis: number }[] {
  const startOf = (rivalIndex: number) => LAST_RIVAL_START + RIVAL_GAP * (RIVALS.length - 1 - rivalIndex);
  const rivals = RIVALS.map((uid, index) => ({ uid, dis: startOf(index) + DAILY_PACE * day }));
  const entries = entriesOfPeriod<Pick<Boat, 'start' | 'dis'>>(hall, FEATURE, (other) => other.start === start);
  const players = entries.map(({ uid, entry }) => ({ uid, dis: entry.dis }));
  return [...rivals, ...players].filter(({ dis }) => dis >= MIN_DISTANCE).sort((one, other) => other.dis - one.dis);
}

const rewardState = (boat: Boat, distance: number) =>
  claimStateOf({ isReached: boat.dis >= distance, isClaimed: boat.claimed.includes(distance) });
const claimableSteps = (boat: Boat) =>
  MOVE_REWARDS.filter(({ dis }) => rewardState(boat, dis) === ClaimState.CLAIMABLE);

const DRAGONS = 2101;
const STYLES: Record<number, number> = { [DRAGONS]: 4, 2191: 5 };

export const activities: LocalActivity[] = [
  { act_id: DRAGONS, act_type, act_name: '赛龙舟', scenes: ['HALL', 'HOLIDAY'] },
  { act_id: 2191, act_type, act_name: '中秋泛舟', scenes: ['HALL'] },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player, { act_id }, { hall }): RaceData => {
      const boat = boatOf(hall, player);
      const racers = ranking(hall, boat, today() - dayOf(boat.start)).map((racer, rank) => ({ ...racer, rank }));
      return {
        uistyle: STYLES[act_id],
        dis: boat.dis,
        rank: racers.findIndex(({ uid }) => uid === player.user_id),
        rank_min: MIN_DISTANCE,
        quick_goto: MAHJONG,
        top_10: racers.slice(0, 10),
        show_boat: racers.slice(0, SHOWN_BOATS),
        move_rewards: MOVE_REWARDS.map((step) => ({ ...step, state: rewardState(boat, step.dis) })),
        rank_rewards: RANK_REWARDS,
      };
    },
    // The two boat races share their rewards, so only one of them has a red dot.
    claimable: (player, { act_id }) => (act_id === DRAGONS ? claimableSteps(storedBoat(player)).length : 0),
    claim: (hall, player, { distance = -1 }) => {
      const boat = boatOf(hall, player);
      const step = MOVE_REWARDS.find(({ dis }) => dis === distance);
      if (!step || rewardState(boat, distance) !== ClaimState.CLAIMABLE) return refuse(ActivityError.NOTHING_TO_CLAIM);
      boat.claimed.push(distance);
      addAndShowItems(hall, player, [{ prop_id: step.id, prop_num: step.num }]);
      return {};
    },
    counted: (hall, player) => void boatOf(hall, player),
    played: (hall, player, _desk, score) => {
      boatOf(hall, player).dis += HAND_DISTANCE.played + (score > 0 ? HAND_DISTANCE.won : 0);
    },
  },
};
