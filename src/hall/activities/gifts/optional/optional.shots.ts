import { hub } from '../../../../hub.ts';
import { byButton } from '../../base/byButton.ts';
import type { uiActOptionalGift } from './uiActOptionalGift.ts';

const open = byButton(1935, 999);

export const shots = {
  uiActOptionalGift: async () => {
    await open();
    const form = hub.uiManager.get_loaded_ui('uiActOptionalGift') as uiActOptionalGift | null;
    for (const item of [2, 901]) form?.show_buy_gift(item);
  },
};
