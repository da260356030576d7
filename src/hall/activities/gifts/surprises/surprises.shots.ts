import { byButton } from '../../base/byButton.ts';

export const shots = {
  uiActThreeDaysGift: byButton(1915, 999),
  uiActSurpriseGift: byButton(1883, 999),
};
