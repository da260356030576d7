import { D } from '../../core/config/D.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { priceOf } from '../../services/shop/goodsWords.ts';
import { itemOf, type Offer } from '../../services/shop/offers.ts';
import { image, text } from '../../ui/kit/elements/basic.ts';
import { live } from '../../ui/kit/elements/rows.ts';
import { card } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { card as cardSkin, listRow } from '../../ui/kit/skins/panels.ts';
import { goodsGround, groundOf } from './goodsGround.ts';
import { showFitted } from './showFitted.ts';

const GROUND = [138, 82] as const;
const ICON = [124, 72] as const;

/** Goods to be chosen, to see more of them beside the list. */
export const offerCell = card(
  { size: [154, 150] },
  {
    'goodsName@Label': text('', { at: [0, 56], size: [140, 26], fit: 'shrink', fontSize: 20, weight: 700 }),
    'ground@Sprite': image(null, { at: [0, 1], size: GROUND }),
    'goodsIcon@Sprite': image(null, { at: [0, 1], size: [72, 72] }),
    price: live(
      { at: [0, -56], size: [10, 24], layout: { spacingX: 4 } },
      {
        'currency@Sprite': image(null, { size: [24, 24] }),
        'money@Label': text('', { fontSize: 20, weight: 700, color: INK.second }),
      },
    ),
  },
);

export function showOffer(cell: Node, { entries, dress }: Offer, isChosen: boolean): void {
  const [entry] = entries;
  const goods = D.shopGoods[entry.goods_id];
  cell.active = !!goods;
  if (!goods) return;
  const { goodsName, ground, goodsIcon, currency, money } = fieldsOf(cell, offerCell);
  const { icon, words } = priceOf(goods);
  cell.component(Sprite)!.picture = isChosen ? listRow('chosen') : cardSkin();
  goodsName.assign({
    text: dress?.dressName || dress?.dressAlias || goods.goods_name,
    color: isChosen ? '#AA500F' : INK.main,
  });
  ground.picture = goodsGround(groundOf(itemOf(entry)), GROUND);
  void showFitted(goodsIcon, goods.goods_icon, ICON);
  currency.node.active = !!icon;
  if (icon) currency.picture = pictureAt(icon);
  money.text = words;
}
