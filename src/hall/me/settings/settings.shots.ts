import { enterHall, overHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { clock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';

const tab = (index: number) => async () => {
  await enterHall();
  await openForm('UiHallSetting');
  await new Promise<void>((done) => clock.after(500, done));
  hub.uiManager.get_loaded_ui('UiHallSetting')!.togGroup.toggles[index]!.isChecked = true;
};

export const shots = {
  UiHallSetting: overHall('UiHallSetting'),
  deskStyles: tab(1),
  privacy: tab(2),
};
