import type { Handlers } from '../handler.ts';
import { activityDots } from './activities.ts';
import { waitingMails } from './mails.ts';
import { waitingTasks } from './tasks.ts';

const RED_POINTS = 11;
/** Kinds of red points: what their table names, and the activity centre's first tab. */
const HALL = 1;
const ACTIVITIES = 4;

const NEWS = 12201;
/** A row of `marquee` that is shown as it stands. */
const EVENT = { id: 2, mtype: 5, attr: [] };

export const handlers: Handlers = {
  // Asked for after every login; the counts come as pushes, and the news with them.
  108007: ({ hall, player }) => {
    const count = (module_id: number, data: object) =>
      hall.push(player.user_id, RED_POINTS, { module_id, data: JSON.stringify(data) });
    count(HALL, { mail: waitingMails(player), task: waitingTasks(player) });
    count(ACTIVITIES, activityDots(player));
    hall.push(player.user_id, NEWS, EVENT);
    return {};
  },
};
