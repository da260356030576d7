import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import type { HolidayData } from '../../src/hall/activities/minigames/collections/uiActHolidayCollection.ts';
import { type ActivityKinds, type LocalActivity, SCENES } from '../activity.ts';
import { today } from '../days.ts';
import { type Player, playerData } from '../Players.ts';
import { restartReturningTasks } from './tasks.ts';

const { ActTypeHolidayCollection: act_type } = ActiveType;
/** Ids of the activities whose windows list other activities. */
const HOLIDAY = 919;
const WELCOME = 1119;

export const activities: LocalActivity[] = [
  { act_id: HOLIDAY, act_type, act_name: '花灯节', scenes: ['HALL'], gathers: 'HOLIDAY' },
  { act_id: WELCOME, act_type, act_name: '欢迎回来', scenes: ['HALL'], gathers: 'COMEBACK' },
];

/** The look of the window that lists the activities. */
const STYLES: Record<number, number> = { [HOLIDAY]: 1, [WELCOME]: 2 };

/** After how many days of absence players are welcomed back, and for how many days. */
const MIN_ABSENCE = 7;
const WELCOME_DAYS = 7;

/** The day of the player's last visit, and the day on which they last returned after a long absence. */
const visitsOf = (player: Player) => playerData(player, 'visits', () => ({ last: today(), back: 0 }));

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (_, { act_id, gathers }): HolidayData => ({ uistyle: STYLES[act_id], scene_id: SCENES[gathers!] }),
    isGone: (player, { act_id }) => act_id === WELCOME && today() - visitsOf(player).back >= WELCOME_DAYS,
    counted: (_, player) => {
      const visits = visitsOf(player);
      if (today() - visits.last >= MIN_ABSENCE) {
        visits.back = today();
        restartReturningTasks(player);
      }
      visits.last = today();
    },
  },
};
