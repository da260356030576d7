import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { middle, showBoard } from '../../table/exampleTable.ts';
import { flowData } from '../../table/flow/flowData.ts';

export const shots = {
  /** What was won and paid in a hand. */
  flow: async () => {
    await showBoard(middle());
    const data = new flowData();
    Object.assign(globalData, { gameData: data, mySite: 0, pNumMax: 4 });
    data.analysis_Details([-100, 200, -100, 0], '查大叫,刮风;2;0,,');
    data.analysis_Details([600, -200, -200, -200], '自摸 清一色 杠上开花 海底捞月;8;1,;0;1,;0;1,;0;1');
    data.analysis_Details([-1600, 800, 800, 0], ';0;1,接炮 七对;4;1,接炮;1;1,;0;1');
    const form = await hub.uiManager.getUiFrmPromise('uigamehzxlLiuShui');
    form!.show();
  },
};
