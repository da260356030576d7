/*
 * Opens the hall, then optionally its game guide, which needs the loaded window.
 */
import { enterHall } from '../../demo/enterHall.ts';
import { hub } from '../../hub.ts';

export const shots = {
  UiHallMain: enterHall,
  gameGuide: async () => {
    await enterHall();
    hub.uiManager.get_loaded_ui('UiHallMain')!.showSelGameGuide();
  },
};
