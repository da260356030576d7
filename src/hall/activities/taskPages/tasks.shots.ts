import { overHall } from '../../../demo/enterHall.ts';
import { byButton } from '../base/byButton.ts';
import { inCentre } from '../centre/centre.shots.ts';

export const shots = {
  uiActEveryDayTask: byButton(1008, 999),
  uiActEveryDayTask_UserBack: byButton(1083, 201),
  festivalTasks: inCentre(1009),
  uiacttask: overHall('uiacttask', { act_id: 1002 }),
  UiWxGuide: overHall('UiWxGuide', { step: 1 }),
};
