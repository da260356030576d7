/*
 * Tells how to bring up the sale windows, with activity 1903 both through its button and through
 * `inCentre`.
 */
import { openedByButton } from '../../base/openedByButton.ts';
import { inCentre } from '../../centre/centre.shots.ts';

export const shots = {
  uiActHotSale: openedByButton(1903, 999),
  hotSaleInCentre: inCentre(1903),
  uiActHotSale_Panic: openedByButton(2903, 999),
  uiActRevengeGift: openedByButton(1862, 25),
};
