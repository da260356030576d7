/*
 * Maps window names to functions that open them; the code dialog is opened after its parent gift
 * window, with the activity's button data.
 */
import { hub } from '../../../../hub.ts';
import { openForm } from '../../../../ui/forms/showForm.ts';
import { openedByButton } from '../../base/openedByButton.ts';

const anchorGift = openedByButton(1894, 999);

export const shots = {
  uiActTofraGift: anchorGift,
  uiActTofraGiftCode: async () => {
    await anchorGift();
    await openForm('uiActTofraGiftCode', hub.activityManager.getBtnData(999, 1894)!);
  },
  uiActAirddropGift: openedByButton(1858, 999),
  uiActC10Airdrop: openedByButton(1927, 999),
};
