import { clock } from '../src/engine/clock.ts';
import type { HuntData, HuntRecord } from '../src/hall/company/anchors/hunt/hunts.ts';
import { Hunt, huntOutcome } from '../src/table/coins/hunt.ts';
import { coinRoomRow } from './coinRoomRow.ts';
import type { Desk } from './Desk.ts';
import { dailyPlayerData, dayOf, today } from './days.ts';
import type { HallServer } from './HallServer.ts';
import { addAndShowItems } from './handlers/bagItems.ts';
import { type Player, seconds } from './Players.ts';
import { listIn, perHall } from './perHall.ts';
import { randomItem } from './random.ts';
import { rewardOf } from './rewards.ts';
import { fans } from './tables/fans.ts';

/**
 * Room ids of the streamers who are bots; 0 means that they are live but in no room. Those who aren't listed aren't
 * live.
 */
const STREAMER_ROOMS: Record<number, number | undefined> = { 100001: 1001, 100010: 1011, 100011: 0 };
/** Maximum number of hunts that a player can begin per day. */
const MAX_HUNTS = 5;
/** Maximum number of past hunts that are stored for each streamer. */
const MAX_RECORDS = 30;
/** User ids of the bots that hunt streamers, which means that they try to beat a streamer at the same desk. */
const HUNTERS = [100_203, 100_318, 100_427, 100_512] as const;
/**
 * From this room level on, bots hunt streamers who are real players, unless these have been hunted `daily` times today.
 */
const BOT_HUNTS = { level: 2, daily: 2 };
const HUNT_REWARD = 25101;
/** The `window_type` of the popup that rewards a player for beating the streamer they have hunted. */
const REWARD_WINDOW = 250;
/**
 * How long the reward for a hunt is held back, in milliseconds, so that the table can first show how the hunt ended.
 */
export const huntDelays = { reward: 4000 };

type HandPlayers = Parameters<typeof huntOutcome>[0];

/** How many hunts the player has begun today. */
const dailyCountOf = (player: Player) => dailyPlayerData(player, 'hunts', () => ({ hunts: 0 }));

/** Past hunts on each streamer, the newest first. */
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

/** The streamers that a player can hunt, and how many hunts the player has left today. */
export function huntTargets(hall: HallServer, player: Player): HuntData {
  const list = fans.rows.map(({ anchor_uid: uid }) => {
    const room_id = hall.players.find(uid)?.place.room_id ?? STREAMER_ROOMS[uid] ?? 0;
    const isLive = uid in STREAMER_ROOMS || hall.isOnline(uid);
    return { uid, room_id, online: Number(isLive), record: listIn(recordsOf(hall), uid) };
  });
  return { list, left_tm: MAX_HUNTS - dailyCountOf(player).hunts, total_tm: MAX_HUNTS };
}

/** The streamer that each player wants to meet at their next desk. */
const wantedStreamersOf = perHall(() => new Map<number, number>());

export function setWantedStreamer(hall: HallServer, { user_id }: Player, streamer = 0): void {
  wantedStreamersOf(hall).set(user_id, streamer);
}

/**
 * Adds to the players of a new desk the streamers whom they want to meet, if these are bots in this room, a seat is
 * free, and the players have hunts left. Returns the streamer that each hunter is after, even if that streamer isn't at
 * the desk.
 */
export function seatStreamers(hall: HallServer, room: number, players: number[]): Map<number, number> {
  const { personnum: seatCount } = coinRoomRow(room);
  const hunts = new Map<number, number>();
  for (const uid of [...players]) {
    const streamer = wantedStreamersOf(hall).get(uid);
    wantedStreamersOf(hall).delete(uid);
    if (!streamer || streamer === uid) continue;
    const count = dailyCountOf(hall.players.find(uid)!);
    if (count.hunts >= MAX_HUNTS) continue;
    hunts.set(uid, streamer);
    const canJoin = STREAMER_ROOMS[streamer] === room && players.length < seatCount;
    if (canJoin && !players.includes(streamer)) players.push(streamer);
    if (players.includes(streamer)) count.hunts++;
  }
  seatBotHunter(hall, room, players, hunts);
  return hunts;
}

/** Adds a bot that hunts a real player who is a streamer. This only happens in rooms of a higher level. */
function seatBotHunter(hall: HallServer, room: number, players: number[], hunts: Map<number, number>): void {
  const { personnum: seatCount, roomlve: level } = coinRoomRow(room);
  const target = players.find((uid) => hall.players.find(uid) && isStreamer(uid));
  const hasFreeSeat = players.length < seatCount;
  if (!target || !hasFreeSeat || level < BOT_HUNTS.level || !canBeHunted(hall, target)) return;
  const hunter = randomItem(HUNTERS);
  players.push(hunter);
  hunts.set(hunter, target);
}

/** Whether the streamer has been hunted rarely enough today for a bot to hunt them, too. */
const canBeHunted = (hall: HallServer, streamer: number): boolean =>
  listIn(recordsOf(hall), streamer).filter(({ tm }) => dayOf(tm) === today()).length < BOT_HUNTS.daily;

/** The fields about a player's hunt in messages to a table. */
export const huntOf = ({ hunts }: Desk, uid: number) => ({
  target: hunts.get(uid) ?? 0,
  is_anchor: Number(isStreamer(uid)),
});

/** Ends the hunts of a settled hand, records them, and rewards the hunters who succeeded. */
export function endHunts(desk: Desk, players: HandPlayers): void {
  const { hall } = desk;
  for (const [solo, streamer] of desk.hunts) {
    const type = huntOutcome(players, solo)?.type;
    if (type !== Hunt.WON && type !== Hunt.LOST) continue;
    const isWon = type === Hunt.WON;
    const records = listIn(recordsOf(hall), streamer);
    records.unshift({ solo, suc: Number(isWon), tm: seconds() });
    records.splice(MAX_RECORDS);
    const hunter = hall.players.find(solo);
    if (hunter && isWon)
      clock.after(huntDelays.reward, () => addAndShowItems(hall, hunter, rewardOf(HUNT_REWARD), REWARD_WINDOW));
  }
  desk.hunts = new Map();
}
