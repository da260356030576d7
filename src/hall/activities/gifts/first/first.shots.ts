import { byButton } from '../../base/byButton.ts';

export const shots = {
  uiActFirstPayNew: byButton(1830, 999),
  uiActFirstPay: byButton(2830, 999),
  uiActFirstPayGift: byButton(1003),
};
