import { overHall } from '../../demo/enterHall.ts';
import { openForm } from '../../demo/shots.ts';
import { maipai_hu_type as Hu } from './MaipaiHuCheck.ts';

export const shots = {
  uiActMaiPaiMj: overHall('uiActMaiPaiMj', { act_id: 1120 }),
  maipaiRules: overHall('UiHallRule', 4145),
  maipaiWon: async () => {
    await overHall('uiActMaiPaiMj', { act_id: 1120 })();
    const rewards = [
      { prop_id: 2, prop_num: 12_500 },
      { prop_id: 2, prop_num: 226_641 },
    ];
    const end = { huTypeTab: [Hu.HAIDI_LAOYUE, Hu.YI_TIAO_LONG, Hu.QING_YI_SE], lianxuTimes: 1 };
    return openForm('uimaipaimjDiss', true, rewards, end);
  },
};
