/*
 * Draws one skin as a cell of the wardrobe's list and works out the words and colors that describe
 * it. `showDress` takes the name, picture and quality from the config tables, and the ownership
 * from the `Wearable`. The status line comes from `dressStatus`, which the detail card also uses
 * as a last resort for skins without an offer.
 */
import { D } from '../../../../core/config/D.ts';
import { kOrnamentType } from '../../../../core/constants/dress.ts';
import type { Node } from '../../../../engine/Node.ts';
import { shortDressNameOf } from '../../../../services/player/items.ts';
import { badge, dot } from '../../../../ui/kit/elements/marks.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import type { Price } from '../../../../ui/shop/price.ts';
import { cellParts, showCell } from '../../../shop/offerCell.ts';
import { pictureOf } from '../../../shop/previews.ts';
import type { GroundColor } from '../../../widgets/goodsBackground.ts';
import { bestOffer, offerPrice, offersOf } from './dressOffers.ts';
import type { Wearable } from './shelves.ts';
import { timeLeftText } from './timeLeft.ts';

/**
 * The three quality badges share one place, which works because `showDress` activates at most one
 * of them.
 */
const tagStyle = { at: [46, 30], size: [50, 24] } as const;

/** Cell for a skin. A tap shows its details next to the list. */
export const dressCell = card(
  { size: [154, 150] },
  {
    ...cellParts,
    'rare@': badge('稀有', 'jade', tagStyle),
    'precious@': badge('史诗', 'violet', tagStyle),
    'heirloom@': badge('传说', 'gold', tagStyle),
    'useFlag@': badge('使用中', 'red', { at: [0, -30], size: [76, 24], round: true }),
    'redPoint@': dot({ at: [70, 68] }),
  },
);

const BACKGROUND_COLORS: readonly GroundColor[] = ['blue', 'jade', 'violet', 'gold'];

/** Quality of a skin, from 0 to 3. */
const qualityOf = (dressId: number) => Math.min(Math.max(D.itemDress[dressId]?.qualityLv ?? 0, 0), 3);
/**
 * A skin without a quality counts as 0 and gets 'blue'. A level of 5 is capped at 3 and gets
 * 'gold'.
 */
export const backgroundColorOfDress = (dressId: number): GroundColor => BACKGROUND_COLORS[qualityOf(dressId)]!;

/** Describes how long the player owns the skin, or how to get it. */
export function dressStatus({ dressId, isOwned, until, voice }: Wearable): Price {
  if (isOwned) return { words: voice ? '已拥有' : timeLeftText(until) };
  const dress = D.itemDress[dressId];
  // Checked before the offers, so a title that isn't owned shows this text even if the shop lists
  // it.
  if (dress?.dressType === kOrnamentType.USER_TITLE) return { words: '成就获取' };
  const offer = bestOffer(offersOf(dressId));
  return offer ? offerPrice(offer, dress) : { words: '未拥有' };
}

export function showDress(cell: Node, wearable: Wearable, isChosen: boolean): void {
  const { rare, precious, heirloom, useFlag, redPoint, goodsIcon } = fieldsOf(cell, dressCell);
  const { dressId, isOwned } = wearable;
  // The skin must have a row here, because its fields are read below without a check.
  const dress = D.itemDress[dressId]!;
  const quality = qualityOf(dressId);

  // The skin's own icon comes first, then that of the item that grants it. An empty string counts
  // as missing.
  showCell(cell, {
    name: shortDressNameOf(dressId),
    picture: dress.dressIcon || itemIconOf(dressId) || pictureOf(dress),
    ground: backgroundColorOfDress(dressId),
    line: dressStatus(wearable),
    isChosen,
  });

  goodsIcon.node.opacity = isOwned ? 255 : 150;
  // Quality 0 has no badge.
  rare.active = quality === 1;
  precious.active = quality === 2;
  heirloom.active = quality === 3;
  useFlag.active = wearable.isWorn;
  redPoint.active = wearable.isNew;
}

/** Returns the picture of the item that grants the skin, or undefined if the skin shop doesn't offer it. */
function itemIconOf(dressId: number): string | undefined {
  // Offers are sorted by id, so this is the one with the lowest `goods_id`, not the cheapest.
  const [offer] = offersOf(dressId);
  return offer && D.itemList[offer.goods_reward]?.itemIcon;
}
