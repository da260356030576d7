import { clock } from '../src/engine/clock.ts';
import type { HuntData, HuntRecord, HuntTarget } from '../src/hall/company/anchors/hunt/hunts.ts';
import { Hunt, huntOutcome } from '../src/table/coins/hunt.ts';
import { coinRoomRow } from './coinRoomRow.ts';
import type { Desk } from './Desk.ts';
import { dailyPlayerData, dayOf, today } from './days.ts';
import type { HallServer } from './HallServer.ts';
import { addAndShowItems, countOf } from './handlers/bagItems.ts';
import { COINS } from './items.ts';
import { type Player, seconds } from './Players.ts';
import { listIn, perHall } from './perHall.ts';
import { randomItem } from './random.ts';
import { rewardOf } from './rewards.ts';
import { fans } from './tables/fans.ts';

/**
 * The rooms of each live streamer who is a bot, in ascending order of their stakes. Players meet the streamer in the
 * first room that doesn't consider them too rich.
 */
const STREAMER_ROOMS: Record<number, number[] | undefined> = {
  100001: [1001, 1002, 1003],
  100010: [1011, 1012, 1013],
  100011: [1031, 1032],
};
/**
 * Maximum number of hunts that a player can begin per day. In a hunt, the player tries to make a streamer at their desk
 * lose coins.
 */
const MAX_HUNTS = 5;
/** Maximum number of past hunts (attempts to make a streamer lose coins) that are stored for each streamer. */
const MAX_RECORDS = 30;
/** User ids of the bots that hunt streamers: they join a streamer's desk and try to make the streamer lose coins. */
const HUNTERS = [100_203, 100_318, 100_427, 100_512] as const;
/**
 * When bots hunt a real player who is a streamer, which means that they try to make them lose coins: only in rooms of
 * this `level` or higher, and only until the streamer has been hunted `daily` times in a day.
 */
const BOT_HUNTS = { level: 2, daily: 2 };
/** The value of a room's `maxcoins` if players can't be too rich for it. */
const NO_LIMIT = -1;
const HUNT_REWARD = 25101;
/**
 * The `window_type` of the popup with the reward for a successful hunt, in which the player has made a streamer lose
 * coins.
 */
const REWARD_WINDOW = 250;
/**
 * How long the reward for a successful hunt is delayed, in milliseconds. The table first shows how the hunt ended, and
 * then the settlement, so that the player can read both before the reward covers them.
 */
export const huntDelays = { reward: 6500 };

type HandPlayers = Parameters<typeof huntOutcome>[0];

/**
 * How many times the player has hunted a streamer today, which means that they tried to make the streamer lose coins.
 */
const dailyCountOf = (player: Player) => dailyPlayerData(player, 'hunts', () => ({ hunts: 0 }));

/**
 * The latest attempts of other players to make each streamer lose coins (hunts), by the streamer's user id. The newest
 * comes first.
 */
const recordsOf = perHall(() => {
  const ago = (hours: number) => seconds() - 3600 * hours;
  return new Map<number, HuntRecord[]>([
    [
      100_001,
      [
        { solo: HUNTERS[0], suc: 1, tm: ago(0.4) },
        { solo: HUNTERS[1], suc: 0, tm: ago(3.2) },
        { solo: HUNTERS[2], suc: 0, tm: ago(30) },
      ],
    ],
    [100_010, [{ solo: HUNTERS[3], suc: 0, tm: ago(50.1) }]],
  ]);
});

const isStreamer = (uid: number): boolean => fans.rows.some(({ anchor_uid }) => anchor_uid === uid);

/** The room in which the player can meet this streamer if the streamer is a bot; 0 if there is none. */
function roomOfBot(streamer: number, player: Player): number {
  const balance = countOf(player, COINS);
  const acceptsBalance = (room: number) => {
    const { maxcoins } = coinRoomRow(room);
    return maxcoins === NO_LIMIT || balance <= maxcoins;
  };

  return STREAMER_ROOMS[streamer]?.find(acceptsBalance) ?? 0;
}

/** The streamers that a player can hunt (try to make lose coins), and how many hunts the player has left today. */
export function huntTargets(hall: HallServer, player: Player): HuntData {
  const list = fans.rows.map(({ anchor_uid: uid }): HuntTarget => {
    const room_id = hall.players.find(uid)?.place.room_id ?? roomOfBot(uid, player);
    const isLive = uid in STREAMER_ROOMS || hall.isOnline(uid);
    return { uid, room_id, online: Number(isLive), record: listIn(recordsOf(hall), uid) };
  });
  return { list, left_tm: MAX_HUNTS - dailyCountOf(player).hunts, total_tm: MAX_HUNTS };
}

/** The streamer that each player wants to hunt (try to make lose coins) at their next desk, by the player's user id. */
const wantedStreamersOf = perHall(() => new Map<number, number>());

export function setWantedStreamer(hall: HallServer, { user_id }: Player, streamer = 0): void {
  wantedStreamersOf(hall).set(user_id, streamer);
}

/**
 * Returns the streamer that the player wants to hunt (try to make lose coins), and forgets this wish. Returns 0 if there
 * is none, or if the player has no hunts left today.
 */
function takeWantedStreamer(hall: HallServer, player: Player): number {
  const { user_id: uid } = player;
  const streamer = wantedStreamersOf(hall).get(uid) ?? 0;
  wantedStreamersOf(hall).delete(uid);

  if (!streamer || streamer === uid) return 0;
  return dailyCountOf(player).hunts < MAX_HUNTS ? streamer : 0;
}

/** A new desk on which some seats may still be free. */
interface DeskWithHunts {
  /** User ids of the players and bots who already have a seat. */
  players: number[];
  /** The streamer whom each hunter tries to make lose coins, by the hunter's user id. The streamer may be elsewhere. */
  hunts: Map<number, number>;
}

/**
 * Brings hunters and streamers together at a new desk, where the hunters try to make the streamers lose coins. In
 * addition to the players from the queue, a streamer who is a bot in this room can get a seat, and so can a bot that
 * hunts one of the players.
 */
export function arrangeHunts(hall: HallServer, room: number, queuedPlayers: readonly Player[]): DeskWithHunts {
  const { personnum: seatCount, roomlve: level } = coinRoomRow(room);
  const players = queuedPlayers.map(({ user_id }) => user_id);
  const hunts = new Map<number, number>();

  for (const hunter of queuedPlayers) {
    const streamer = takeWantedStreamer(hall, hunter);
    if (!streamer) continue;
    hunts.set(hunter.user_id, streamer);

    const isBotInThisRoom = STREAMER_ROOMS[streamer]?.includes(room);
    const hasFreeSeat = players.length < seatCount;
    if (isBotInThisRoom && hasFreeSeat && !players.includes(streamer)) players.push(streamer);

    // A hunt only counts towards the daily maximum if the streamer is at the desk.
    if (players.includes(streamer)) dailyCountOf(hunter).hunts++;
  }

  // Bots only hunt streamers who are real players, and only in rooms of a higher level. In games for two, such as chess,
  // they don't, because there every opponent plays against the streamer anyway.
  const target = queuedPlayers.find(({ user_id }) => isStreamer(user_id))?.user_id;
  const hasFreeSeat = players.length < seatCount;
  const allowsBotHunts = seatCount > 2 && level >= BOT_HUNTS.level;
  if (target && hasFreeSeat && allowsBotHunts && canBeHunted(hall, target)) {
    const botHunter = randomItem(HUNTERS);
    players.push(botHunter);
    hunts.set(botHunter, target);
  }

  return { players, hunts };
}

/** Whether a bot may still try to make this streamer lose coins today. Bots stop after a few such attempts per day. */
const canBeHunted = (hall: HallServer, streamer: number): boolean =>
  listIn(recordsOf(hall), streamer).filter(({ tm }) => dayOf(tm) === today()).length < BOT_HUNTS.daily;

/**
 * Fields in table messages: the streamer whom a player tries to make lose coins (0 if none), and whether the player is
 * a streamer.
 */
export const huntOf = ({ hunts }: Desk, uid: number) => ({
  target: hunts.get(uid) ?? 0,
  is_anchor: Number(isStreamer(uid)),
});

/**
 * Ends the hunts, in which players tried to make a streamer lose coins, after a hand has been settled. Stores how each
 * hunt ended, and rewards the hunters who succeeded.
 */
export function endHunts(desk: Desk, players: HandPlayers): void {
  const { hall } = desk;
  for (const [hunterUid, streamer] of desk.hunts) {
    const outcome = huntOutcome(players, hunterUid)?.type;
    const isWon = outcome === Hunt.WON;
    if (!isWon && outcome !== Hunt.LOST) continue;

    const records = listIn(recordsOf(hall), streamer);
    records.unshift({ solo: hunterUid, suc: Number(isWon), tm: seconds() });
    records.splice(MAX_RECORDS);

    // Bots can be hunters, too, but get no reward.
    const hunter = hall.players.find(hunterUid);
    if (hunter && isWon)
      clock.after(huntDelays.reward, () => addAndShowItems(hall, hunter, rewardOf(HUNT_REWARD), REWARD_WINDOW));
  }

  desk.hunts = new Map();
}
