import { openForm } from '../../demo/shots.ts';
import { app } from '../../engine/app.ts';
import { hub } from '../../hub.ts';

const inHall = (name: string) => async () => {
  await app.showScene('hall');
  return openForm(name);
};

export const shots = {
  start: () => hub.myApp.start(),
  uiLoginMain: inHall('uiLoginMain'),
  uiPhoneLogin: inHall('uiPhoneLogin'),
  UiPreload: inHall('UiPreload'),
};
