import { byButton } from '../../base/byButton.ts';

export const shots = {
  uiActPayBackDouble: byButton(1856, 999),
  payBackByAdvert: byButton(2856, 999),
  uiActPayBackDouble_New: byButton(1940, 999),
};
