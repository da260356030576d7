/*
 * Lists, by name, how the demo opens the task windows. The platform tasks get a made-up reply
 * whose four tasks cover the claimable, unfinished and claimed states, with the task list as a
 * JSON string.
 */
import { ActiveType } from '../../../core/constants/ActiveType.ts';
import { overHall } from '../../../demo/enterHall.ts';
import { openedByButton } from '../base/openedByButton.ts';
import { inCentre } from '../centre/centre.shots.ts';

/** The tasks that players see on the mini-game platform. */
const ofPlatform = {
  ret: 1,
  act_id: 1002,
  act_type: ActiveType.ActTypeTask,
  act_data: JSON.stringify({
    task_list: [1, 0, 2, 0].map((status, at) => ({
      task_id: at,
      task_type: 88 + at,
      status: [status],
      pool_id: [202],
    })),
  }),
};

export const shots = {
  uiActEveryDayTask: openedByButton(1008),
  uiActEveryDayTask_UserBack: openedByButton(1083, 201),
  festivalTasks: inCentre(1009),
  uiacttask: overHall('uiacttask', { act_id: 1002, detail_data: ofPlatform }),
  UiWxGuide: overHall('UiWxGuide', { step: 1 }),
};
