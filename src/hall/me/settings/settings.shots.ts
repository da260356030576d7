/*
 * Prepares the settings window for pictures of two of its tabs: each entry enters the hall, opens
 * the form, waits and then checks one tab's toggle.
 */
import { enterHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { clock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';

const openTab = (index: number) => async () => {
  await enterHall();
  await openForm('UiHallSetting');
  await new Promise<void>((resolve) => clock.after(500, resolve));
  hub.uiManager.get_loaded_ui('UiHallSetting')!.togGroup.toggles[index]!.isChecked = true;
};

export const shots = {
  deskStyles: openTab(1),
  privacy: openTab(2),
};
