import type { Trend } from '../src/core/wire/hall/clubs.ts';
import { parseSharedWin } from '../src/hall/company/anchors/clubs/sharedWin.ts';
import { tileValues } from '../src/table/board/notation.ts';
import { findDesk } from './Desk.ts';
import { DAY } from './days.ts';
import type { HallServer } from './HallServer.ts';
import { playGreatHand } from './mahjong/greatHand.ts';
import { keepPermanently } from './mahjong/replayFiles.ts';
import { seconds } from './Players.ts';
import { perHall } from './perHall.ts';
import { fans } from './tables/fans.ts';

/** A shared hand, and the players who like it. */
export interface SharedHand extends Omit<Trend, 'is_help' | 'help_num'> {
  /** The number of likes from invented players, which are added to the real ones. */
  strangers: number;
  likes: Set<number>;
}

/** The default title of a shared hand: an id in the configuration table `message`. */
const DEFAULT_TITLE = 1;
/** The rooms whose rules apply to the hands that streamers share: a plain mahjong game, and one with wild tiles. */
const [PLAIN, WILD] = [1012, 1022];

/**
 * The hands that streamers have shared, by club: the tiles that they are dealt and draw first. The newest hand comes
 * first.
 */
const SHARED_HANDS: Record<number, { room: number; title: number; tiles: string }[] | undefined> = {
  1: [
    { room: PLAIN, title: 3, tiles: '东东东 南南 西西 北 55筒 1万 9条 3筒 东 中 南 西 北 北 5筒' },
    { room: WILD, title: 1, tiles: '113355779条 东东 中 1万 9筒 中 2筒 9条' },
    { room: PLAIN, title: 2, tiles: '222万 345万 67万 5万 9万 东 1条 9筒 2万 8万 白 5万 3万 4万' },
  ],
  2: [{ room: PLAIN, title: 1, tiles: '222444666条 8条 东 1万 9筒 8条 中 6条 8条 东' }],
  3: [
    { room: PLAIN, title: 4, tiles: '111333万 777筒 99条 东东 5筒 2条 白 东' },
    { room: PLAIN, title: 1, tiles: '333万 888筒 22条 中中 发 6万 9条 中 5筒 北 2条' },
  ],
  4: [
    { room: WILD, title: 4, tiles: '8888万 234万 567万 11万 3条 9筒 2条 1筒 白 9万' },
    { room: PLAIN, title: 2, tiles: '777筒 123筒 45筒 99筒 东 1条 2万 7筒 6筒 白 8筒 9筒' },
  ],
};

const trendsOf = perHall(() => ({ lastId: 0, clubs: new Map<number, Promise<SharedHand[]>>() }));

/** Returns the hands that a club's streamer has shared. When they are first requested, bots play them on the server. */
export function sharedHandsOf(hall: HallServer, club: number): Promise<SharedHand[]> {
  const { clubs } = trendsOf(hall);
  const shared = clubs.get(club) ?? playSharedHands(hall, club);
  clubs.set(club, shared);
  return shared;
}

/** Plays the club's hands on the server, so that they can be replayed. */
async function playSharedHands(hall: HallServer, club: number): Promise<SharedHand[]> {
  const winner = fans.rows.find(({ id }) => id === club)?.anchor_uid ?? 0;
  const hands: SharedHand[] = [];
  for (const [index, { room, title: title_id, tiles }] of (SHARED_HANDS[club] ?? []).entries()) {
    // The hands are two days apart. The club's number is only added so that clubs have different times and numbers of
    // likes.
    const daysAgo = 1 + 2 * index;
    const create_time = seconds() - daysAgo * DAY - 5000 * club;
    const inventedLikes = 17 * (index + club);

    const win = await playGreatHand(hall, { room, winner, tiles: tileValues(tiles), endTime: create_time });
    hands.push(createSharedHand(hall, JSON.stringify(win), { title_id, create_time, strangers: inventedLikes }));
  }

  return hands;
}

/** Adds a hand to those that a club's streamer has shared, in front of the older ones. */
export async function shareHand(hall: HallServer, club: number, data: string): Promise<void> {
  const replayableData = withRecordId(hall, data);
  const shared = await sharedHandsOf(hall, club);
  shared.unshift(createSharedHand(hall, replayableData));
}

/**
 * Replaces the id of the desk by that of the recorded hand. They differ if several hands are played at the desk, but
 * clients only know the desk.
 */
function withRecordId(hall: HallServer, data: string): string {
  const { replay } = parseSharedWin(data);
  const desk = replay && findDesk(hall, replay.desk_id);
  return desk ? JSON.stringify({ ...JSON.parse(data), deskid: desk.lastRecordId }) : data;
}

function createSharedHand(hall: HallServer, data: string, overrides: Partial<SharedHand> = {}): SharedHand {
  const { replay } = parseSharedWin(data);
  if (replay) keepPermanently(hall, replay.desk_id);

  const log_id = ++trendsOf(hall).lastId;
  return {
    log_id,
    data,
    title_id: DEFAULT_TITLE,
    create_time: seconds(),
    strangers: 0,
    likes: new Set(),
    ...overrides,
  };
}
