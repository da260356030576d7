/*
 * Maps window names to ways of opening them: `uiActCheapGift` uses `inCentre`, while the other
 * five entries use `openedByButton`.
 */
import { openedByButton } from '../../base/openedByButton.ts';
import { inCentre } from '../../centre/centre.shots.ts';

export const shots = {
  uiActDiscountGift: openedByButton(917, 999),
  uiActCheapbean: openedByButton(1004),
  uiActCheapGift: inCentre(1852),
  uiActCheapGift_JieRi: openedByButton(1852),
  uiActCheapGift_ZQ: openedByButton(1853, 999),
  uiActCheapGift_UserBack: openedByButton(1854, 201),
};
