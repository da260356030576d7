/*
 * Defines how to bring up each screen of the buy-tiles game for a picture: the activity page, the
 * rules, the table after a paid start, and a win with made-up rewards.
 */
import { tableClient } from '../../core/state/openTable.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { enterHall, overHall } from '../../demo/enterHall.ts';
import { openForm } from '../../demo/shots.ts';
import { hub } from '../../hub.ts';
import { maipai_hu_type as Hu } from './MaipaiHuCheck.ts';
import { maipaimjClient } from './maipaimjClient.ts';

export const shots = {
  uiActMaiPaiMj: overHall('uiActMaiPaiMj', { act_id: 1120 }),
  /** The buy-tiles table after the first hand has been dealt. */
  maipaiTable: async () => {
    await enterHall();
    hub.maipaiLogic.enterGame(4_145_001, 1120, true);
    while (!hub.uiManager.get_loaded_ui('uimaipaimjMain')?.btn_startGame.active) await sleep(100);
    const client = tableClient(maipaimjClient);
    void client.sendStartGame();
    // `isPlaying` turns true once the start is paid and the table is cleared, while the deal is
    // still being shown.
    while (!client.isPlaying) await sleep(100);
  },
  maipaiRules: overHall('UiHallRule', 4145),
  maipaiWon: async () => {
    await overHall('uiActMaiPaiMj', { act_id: 1120 })();

    const rewards = [
      { prop_id: 2, prop_num: 12_500 },
      { prop_id: 2, prop_num: 226_641 },
    ];

    // The result window takes everything from its arguments, so no hand has to be won.
    const end = { huTypeTab: [Hu.HAIDI_LAOYUE, Hu.YI_TIAO_LONG, Hu.QING_YI_SE], lianxuTimes: 1 };
    return openForm('uimaipaimjDiss', true, rewards, end);
  },
};
