import { byButton } from '../../base/byButton.ts';
import { inCentre } from '../../centre/centre.shots.ts';

export const shots = {
  uiActDiscountGift: byButton(1917, 999),
  uiActCheapbean: byButton(1004),
  uiActCheapGift: inCentre(1852),
  uiActCheapGift_JieRi: byButton(1852),
  uiActCheapGift_ZQ: byButton(1853, 999),
  uiActCheapGift_UserBack: byButton(1854, 201),
};
