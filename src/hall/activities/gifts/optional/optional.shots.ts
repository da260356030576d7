/*
 * Opens the gift window, then chooses items 2 and 901 for the pack that it shows.
 */
import { hub } from '../../../../hub.ts';
import { openedByButton } from '../../base/openedByButton.ts';

const open = openedByButton(1935, 999);

export const shots = {
  uiActOptionalGift: async () => {
    await open();
    const form = hub.uiManager.get_loaded_ui('uiActOptionalGift');
    for (const item of [2, 901]) form?.show_buy_gift(item);
  },
};
