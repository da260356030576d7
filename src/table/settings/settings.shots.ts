import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { middle, showBoard } from '../exampleTable.ts';

async function settings(tab: number): Promise<void> {
  await showBoard(middle());
  globalData.gameID = 4041;
  const form = await hub.uiManager.getUiFrmPromise('UiGameSetting');
  form!.show();
  form!.togGroup.toggles[tab]!.isChecked = true;
}

export const shots = {
  tableSettings: () => settings(0),
  tableLooks: () => settings(1),
  tableVoices: () => settings(2),
};
