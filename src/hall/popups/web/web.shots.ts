/*
 * Opens each of two web windows on the same configured address, after waiting for the hall to be
 * entered.
 */
import { AppConfig } from '../../../core/config/AppConfig.ts';
import { enterHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';

export const shots = {
  uiwebview: async () => {
    await enterHall();
    await openForm('uiwebview', AppConfig.UNREGISTER_URL);
  },
  uiThirdH5Game: async () => {
    await enterHall();
    await openForm('uiThirdH5Game', AppConfig.UNREGISTER_URL);
  },
};
