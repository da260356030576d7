import { ActiveType } from '../../../core/constants/ActiveType.ts';
import { enterHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../ui/forms/showForm.ts';

export const shots = {
  // Opened directly, because its button is only shown to players who return after a long time.
  uiActRegressionUser: async () => {
    await enterHall();
    const act_data = JSON.stringify({ uistyle: 2, scene_id: 201 });
    const detail_data = { ret: 1, act_id: 1119, act_type: ActiveType.ActTypeHolidayCollection, act_data };
    await openForm('uiActRegressionUser', { act_id: 1119, detail_data });
  },
};
