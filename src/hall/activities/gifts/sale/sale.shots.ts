import { byButton } from '../../base/byButton.ts';
import { inCentre } from '../../centre/centre.shots.ts';

export const shots = {
  uiActHotSale: byButton(1903, 999),
  hotSaleInCentre: inCentre(1903),
  uiActHotSale_Panic: byButton(2903, 999),
  uiActRevengeGift: byButton(1862, 25),
};
