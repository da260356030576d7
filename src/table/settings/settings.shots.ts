import { enterHall } from '../../demo/enterHall.ts';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import { createExampleBoard, leaveHall, showBoard } from '../exampleTable.ts';

/** Opens a tab of the settings at a table. Enters the hall first, which loads the skins and voices to choose from. */
async function openSettings(tab: number): Promise<void> {
  await enterHall();
  await leaveHall();
  await showBoard(createExampleBoard());
  setSession({ gameID: 4041 });

  const form = await hub.uiManager.getUiFrmPromise('UiGameSetting');
  form!.show();
  form!.togGroup.toggles[tab]!.isChecked = true;
}

export const shots = {
  tableSettings: () => openSettings(0),
  tableLooks: () => openSettings(1),
  tableVoices: () => openSettings(2),
};
