import { D } from '../../../core/config/D.ts';
import { kOrnamentType } from '../../../core/constants/dress.ts';
import { itemOfDress } from '../../../services/player/items.ts';
import { pictureOf } from '../previews.ts';
import { backAddress, clothAddress } from './largePictures.ts';

/** Address of a skin's small picture, used in cells. */
export const dressIconOf = (dressId: number): string | undefined =>
  D.itemDress[dressId]?.dressIcon || itemOfDress(dressId)?.itemIcon;

/** Address of the largest available picture of a skin. */
export function largeIconOf(dressId: number): string | undefined {
  const dress = D.itemDress[dressId];
  if (dress?.dressType === kOrnamentType.DESKTOP) return clothAddress(dress.dressPrefab);
  if (dress?.dressType === kOrnamentType.CARD_BACK) return backAddress(dress.dressPrefab);
  return dress?.SpecialPreview || dressIconOf(dressId) || (dress && pictureOf(dress));
}
