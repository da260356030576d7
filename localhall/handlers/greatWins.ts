import type { Announcement } from '../../src/core/wire/hall/users.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { clock } from '../../src/engine/clock.ts';
import { STORY_ROOM } from '../../src/services/rooms/storyRoom.ts';
import type { Desk } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { COINS } from '../items.ts';
import type { Player } from '../Players.ts';
import { perHall } from '../perHall.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { currencyOf } from './coinDesks.ts';
import { botProfileOf } from './userOthers.ts';

/** Patterns whose winners are announced. Some games put a word in front of them, as in 豪华七对. */
const GREAT_PATTERNS = ['清一色', '清碰碰胡', '七对', '七小对', '一条龙', '大三元', '天胡', '地胡'];
/** How long no other win is announced after one, in milliseconds. */
const PAUSE = 180_000;
/**
 * The row of the configuration table `marquee` for a great win, and the kind of announcement that fills in a player's
 * name, a game and two more values.
 */
const [GREAT_WIN, WIN_KIND] = [1, 6];

interface News {
  win?: Announcement;
  /** When the win was announced, in milliseconds. */
  time: number;
  /** User ids of those who sat at the winner's table. They hear of the win when they are back in the hall. */
  unheard: Set<number>;
}

const newsOf = perHall<News>(() => ({ time: Number.NEGATIVE_INFINITY, unheard: new Set() }));

/** Returns the announcement of a great win in the hand that has just ended, or undefined if there was none. */
function greatWinAt({ hall, players, plan, room, wins, scores }: Desk): Announcement | undefined {
  // Every new player wins the same great hand in the story.
  const isAnnounced = room > 0 && room !== STORY_ROOM && currencyOf(room) === COINS;
  if (!isAnnounced) return undefined;

  for (const [seat, { names }] of wins) {
    const pattern = names.find((name) => GREAT_PATTERNS.some((great) => name.endsWith(great)));
    const coins = scores.at(-1)![seat]!;
    if (!pattern || coins <= 0) continue;

    const uid = players[seat]!;
    const { name } = hall.players.find(uid)?.user ?? botProfileOf(uid);
    return { id: GREAT_WIN, mtype: WIN_KIND, attr: [name, plan.gameId, pattern, coins] };
  }

  return undefined;
}

/** Called when a player has returned to the hall. Announces the great win at their table, if there was one. */
export function tellGreatWin(hall: HallServer, { user_id }: Player): void {
  const { win, unheard } = newsOf(hall);
  if (unheard.delete(user_id)) hall.push(user_id, Hall.announcementReceived, win!);
}

export const events: PlayerEvents = {
  // Emitted for each player at the desk. Because of the pause, a win is still announced only once.
  played: (hall, _, desk) => {
    const news = newsOf(hall);
    const isPause = clock.now() < news.time + PAUSE;
    const win = isPause ? undefined : greatWinAt(desk);
    if (!win) return;

    Object.assign(news, { win, time: clock.now(), unheard: new Set(desk.players) });
    const others = hall.players.ids.filter((uid) => !news.unheard.has(uid));
    for (const uid of others) hall.push(uid, Hall.announcementReceived, win);
  },
};
