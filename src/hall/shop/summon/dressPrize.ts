import { D, rowsOf } from '../../../core/config/D.ts';
import { kOrnamentType } from '../../../core/constants/dress.ts';
import { type ItemRow, ItemType } from '../../../services/player/items.ts';
import { pictureOf } from '../previews.ts';
import { backOf, clothOf } from './largePictures.ts';

declare module '../../../core/state/dress.ts' {
  interface ItemDressRow {
    dressIcon?: string;
    dressDes?: string;
    /** Address of a large picture. */
    SpecialPreview?: string;
  }
}

/** The item that brings the dress. */
export const itemOfDress = (dressId: number): ItemRow | undefined =>
  rowsOf(D.itemList).find((item) => item.itemType === ItemType.DRESS && item.effectParameter === dressId);

/** Small, as a cell shows it. */
export const iconOf = (dressId: number): string | undefined =>
  D.itemDress[dressId]?.dressIcon || itemOfDress(dressId)?.itemIcon;

/** As large as there is one. */
export function largeIconOf(dressId: number): string | undefined {
  const dress = D.itemDress[dressId];
  if (dress?.dressType === kOrnamentType.DESKTOP) return clothOf(dress.dressPrefab);
  if (dress?.dressType === kOrnamentType.CARD_BACK) return backOf(dress.dressPrefab);
  return dress?.SpecialPreview || iconOf(dressId) || (dress && pictureOf(dress));
}

export const nameOf = (dressId: number): string =>
  D.itemDress[dressId]?.dressAlias || D.itemDress[dressId]?.dressName || itemOfDress(dressId)?.itemName || '';
