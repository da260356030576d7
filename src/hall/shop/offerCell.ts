/*
 * Defines the selectable cell of the shop's lists and fills it. `showOffer` turns an offer into a
 * name, picture, background color and price, and hides the cell if the goods aren't configured. It
 * passes them to `showCell`, which knows nothing about offers and can therefore show other content
 * with the same parts. Selection is passed in with each call and not stored here.
 */
import { D } from '../../core/config/D.ts';
import type { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { shortDressNameOf } from '../../services/player/items.ts';
import { itemOf, type Offer } from '../../services/shop/offers.ts';
import { image, text } from '../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { card } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { card as cardSkin, listRow } from '../../ui/kit/skins/panels.ts';
import { type Price, priceOf } from '../../ui/shop/price.ts';
import { backgroundColorOf, type GroundColor, goodsBackground } from '../widgets/goodsBackground.ts';
import { showFittedPicture } from '../widgets/showFittedPicture.ts';

const BACKGROUND_SIZE = [138, 82] as const;
/**
 * Leaves 7 units of the background free at the left and right, and 5 above and below.
 */
const ICON_SIZE = [124, 72] as const;

/** Shared parts of cells that can be selected. */
export const cellParts = {
  'goodsName@Label': text('', { at: [0, 56], size: [140, 26], fit: 'shrink', fontSize: 20, weight: 700 }),
  'ground@Sprite': image(null, { at: [0, 1], size: BACKGROUND_SIZE }),
  'goodsIcon@Sprite': image(null, { at: [0, 1], size: [72, 72] }),
  price: autoLayout(
    { at: [0, -56], size: [10, 24], layout: { spacingX: 4 } },
    {
      'currency@Sprite': image(null, { size: [24, 24] }),
      'money@Label': text('', { widest: 142, fontSize: 20, weight: 700, color: INK.second }),
    },
  ),
} as const;

/** Cell for goods that can be selected to see their details next to the list. */
export const offerCell = card({ size: [154, 150] }, cellParts);

interface CellLook {
  name: string;
  picture?: string;
  ground: GroundColor;
  /** The price or other text below the picture. */
  line: Price;
  isChosen: boolean;
}

/**
 * Sets every part on each call, including the colors for the unselected state, so a cell can be
 * reused for other content or another selection. The cell needs the parts from `cellParts`.
 */
export function showCell(cell: Node, { name, picture, ground: color, line, isChosen }: CellLook): void {
  const { goodsName, ground, goodsIcon, currency, money } = fieldsOf(cell, offerCell);

  cell.component(Sprite)!.picture = isChosen ? listRow('chosen') : cardSkin();
  goodsName.text = name;
  goodsName.color = isChosen ? '#AA500F' : INK.main;
  ground.picture = goodsBackground(color, BACKGROUND_SIZE);
  // Not awaited, so the name and price appear without waiting for the picture.
  void showFittedPicture(goodsIcon, picture, ICON_SIZE);

  money.text = line.words;
  // A line without an icon, such as plain text, hides the currency, so its old picture isn't
  // visible in a reused cell.
  currency.node.active = !!line.icon;
  void hub.util_ui.setStatic(currency, { url: line.icon }, null);
}

/**
 * The first entry stands for the whole offer and supplies its goods, price and background. The
 * short name of the skin takes precedence over the name of the goods.
 */
export function showOffer(cell: Node, { entries, dressId }: Offer, isChosen: boolean): void {
  const [entry] = entries;
  const goods = D.shopGoods[entry.goods_id];
  // Set in both cases, because a cell hidden for unknown goods must reappear when it is reused for
  // known ones.
  cell.active = !!goods;
  if (!goods) return;

  showCell(cell, {
    name: shortDressNameOf(dressId) || goods.goods_name,
    picture: goods.goods_icon,
    ground: backgroundColorOf(itemOf(entry)),
    line: priceOf(goods),
    isChosen,
  });
}
