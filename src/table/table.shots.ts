import { D } from '../core/config/D.ts';
import { settingHelper } from '../core/records/SettingHelper.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { hub } from '../hub.ts';
import { middle, showBoard } from './exampleTable.ts';

export const shots = {
  table: () =>
    showBoard(middle(), ({ hand, board }) => {
      hand.raised = board.seats[0]!.hand.at(-2)!;
      hand.ready = [10, 14];
      hand.most = [32];
      board.wild = [23];
    }),
  /** The same on a desk that somebody wears, with other tiles. */
  tableDressed: async () => {
    Object.assign(settingHelper, { pai_select: 1, paimian_select: false });
    D.itemDress = { ...D.itemDress, 1: { dressPrefab: 'desk_Node_bamboo' } };
    hub.userManager.getLocalUserData(globalData.myUid).eff_paizhuo = 1;
    await showBoard(middle());
  },
  tableRecoloured: async () => {
    Object.assign(settingHelper, { desk_select: 2, pai_select: 3 });
    await showBoard(middle());
  },
};
