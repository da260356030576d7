/*
 * Opens the two account level windows in a demo hall with fixed levels.
 */
import { enterHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';
import { me } from '../../../services/player/me.ts';

export const shots = {
  UiAccount: async () => {
    await enterHall();
    // Has to be set before the form opens, because `reload` reads it to select a level and scroll
    // there.
    me().account_level = 5;
    await openForm('UiAccount');
    hub.accountManager.getFreeCanGet = async () => null;
  },
  uiaccountlevelup: async () => {
    await enterHall();
    await openForm('uiaccountlevelup');
    hub.uiManager.get_loaded_ui('uiaccountlevelup')!.setData({ old_level: 5, new_level: 6 });
  },
};
