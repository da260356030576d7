import { ActiveType } from '../../../core/constants/ActiveType.ts';
import { enterHall } from '../../../demo/enterHall.ts';
import { app } from '../../../engine/app.ts';
import { clock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { activityStrip } from './strip.ts';

const strip = activityStrip({ scene: 5, at: [-480, 0], size: [92, 600], kind: 'column' });

/** Sample details that give every kind of activity button something to show. */
const sampleDetail = () => {
  const end = clock.now() / 1000 + 4000;
  const act_data = {
    expire_at: end,
    expire_tm: end,
    goods_time: end,
    gift_bag_end_time: end,
    remain_count: 3,
    result: 1,
  };

  return { ret: 1, act_id: 0, act_type: 0, act_data: JSON.stringify({ ...act_data, goods_list: [{ exp_time: end }] }) };
};

export const shots = {
  activityStrip: async () => {
    await enterHall();
    // Hide the hall's window, because it has an activity strip of its own.
    hub.uiManager.HideFrm('UiHallMain');
    buildNode(strip, 'strip', app.scene.canvas);
    await hub.activityManager.checkStaticActive(5);
  },
  /** Shows every kind of activity button. */
  activityButtons: async () => {
    const grid = activityStrip({ scene: 99, size: [1240, 700], kind: 'grid' });
    buildNode(grid, 'strip', app.scene.canvas);
    hub.activityService.getActiveDetail = async () => sampleDetail();
    hub.activityManager.getActiveTriggerList = async () => ({
      ret: 1,
      act_list: Object.values(ActiveType).map((act_type) => ({ act_id: act_type, act_type })),
    });
    await hub.activityManager.checkStaticActive(99);
  },
};
