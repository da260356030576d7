/*
 * Defines the cell for a prize in the exchange and fills it with data. `prizeCell` fixes the
 * layout, and `showPrize` looks up its fields, then sets the texts, pictures and price from the
 * award and the player's record. `awardPrice` translates the cost columns for the price button,
 * which the cell shares with the shop.
 */
import { D } from '../../../core/config/D.ts';
import type { ExchangeRecord } from '../../../core/wire/hall/exchange.ts';
import type { Node } from '../../../engine/Node.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { backgroundColorOf, goodsBackground } from '../../widgets/goodsBackground.ts';
import { priceBtn, showPrice } from '../../widgets/priceBtn.ts';
import { showFittedPicture } from '../../widgets/showFittedPicture.ts';
import { type AwardRow, remainingStockText } from './awards.ts';

const BACKGROUND_SIZE = [198, 106] as const;

/** Cell with a prize, its price and the remaining stock. */
export const prizeCell = card(
  { size: [214, 229] },
  {
    'prizeName@Label': text('', { at: [0, 94], size: [196, 30], fit: 'shrink', fontSize: 22, weight: 700 }),
    'ground@Sprite': image(null, { at: [0, 23], size: BACKGROUND_SIZE }),
    'prizeIcon@Sprite': image(null, { at: [0, 23] }),
    'stock@Label': text('', { at: [0, -42], size: [198, 24], fit: 'shrink', fontSize: 20, color: INK.second }),
    'price@': priceBtn({ at: [0, -82], size: [196, 52] }),
  },
);

/** The price of a prize, in the format that the shop's price button expects. */
export const awardPrice = ({ cost_item_id, cost_item_num }: AwardRow) => ({
  currency: cost_item_id,
  goods_price: cost_item_num,
});

/** Shows a prize in a cell. A tap anywhere on the cell opens the prize. */
export function showPrize(cell: Node, row: AwardRow, record: ExchangeRecord, onOpen: () => void): void {
  // The cell must have been built from `prizeCell`, because the fields are looked up by that
  // layout.
  const { prizeName, ground, prizeIcon, stock, price } = fieldsOf(cell, prizeCell);
  prizeName.text = row.prize_name;
  ground.picture = goodsBackground(backgroundColorOf(D.itemList[row.item_id]), BACKGROUND_SIZE);
  // Not awaited, so the texts don't wait for the picture. Its limit of 180 × 96 leaves 9 and 5
  // units of the background free on each side.
  void showFittedPicture(prizeIcon, row.prize_icon, [180, 96]);
  stock.text = remainingStockText(record);
  // With `can_ex` 0 the price is grey, but the handlers below are still set, so the prize can be
  // opened anyway.
  showPrice(price, awardPrice(row), { isGreyedOut: !record.can_ex });

  UIEventListener.Get(cell).Click(onOpen);
  // The button gets the same handler as the cell, so tapping the price opens the prize instead of
  // exchanging it at once.
  UIEventListener.Get(price).Click(onOpen);
}
