import { hub } from '../../../../hub.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';
import { byButton } from '../../base/byButton.ts';

const anchorGift = byButton(1894, 999);

export const shots = {
  uiActTofraGift: anchorGift,
  uiActTofraGiftCode: async () => {
    await anchorGift();
    await showForm('uiActTofraGiftCode', hub.activityManager.getBtnData(999, 1894));
  },
  uiActAirddropGift: byButton(1858, 999),
  uiActC10Airdrop: byButton(1927, 999),
};
