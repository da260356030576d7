import { D } from '../../../../core/config/D.ts';
import type { Node } from '../../../../engine/Node.ts';
import { image, rich, setText, text } from '../../../../ui/kit/elements/basic.ts';
import { stamp } from '../../../../ui/kit/elements/stamp.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import type { BtnBuyComp } from '../../../../ui/shop/BtnBuyComp.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { discountFlag } from '../../../widgets/discountFlag.ts';
import { packContents, showContent } from './content.ts';
import { type BackgroundColor, plaque } from './giftBackground.ts';

const lineStyle = (width: number) => ({ size: [width - 16, 28], fit: 'shrink', fontSize: 20 }) as const;

/**
 * A card for goods that are shown next to others: name, contents in the middle, two lines of text, and the buy button
 * below.
 */
export const packCard = (
  color: BackgroundColor,
  [width, height]: readonly [number, number] = [244, 344],
  middle = 42,
) =>
  card(
    { size: [width, height] },
    {
      plaque: image(plaque([width - 20, 44], color), { at: [0, height / 2 - 28] }),
      'giftName@Label': text('', {
        at: [0, height / 2 - 27],
        size: [width - 40, 40],
        fit: 'shrink',
        fontSize: 24,
        weight: 700,
        color: '#ffffff',
      }),
      'rewards@': packContents({ at: [0, middle], size: [width - 30, height - 188] }),
      'bonus@RichText': rich('', { at: [0, 126 - height / 2], ...lineStyle(width), weight: 700 }),
      'note@RichText': rich('', { at: [0, 96 - height / 2], ...lineStyle(width) }),
      'stamp@': stamp('已售罄', { at: [0, middle - 12], side: 110 }),
      'discountComp@DiscountComp': discountFlag({ at: [-width / 2 - 8, height / 2 - 63], scale: 0.72 }),
      'btn_buy@BtnBuyComp': buyBtn({ at: [0, 44 - height / 2], size: [width - 32, 72], fontSize: 26 }),
    },
  );
const cardTemplate = packCard('ruby');

/** A wide row with the same contents as `packCard`, for goods that are listed one below another. */
export const packRow = (color: BackgroundColor, [width, height]: readonly [number, number]) =>
  card(
    { size: [width, height] },
    {
      plaque: image(plaque([150, 38], color), { at: [92 - width / 2, 14] }),
      'giftName@Label': text('', {
        at: [92 - width / 2, 15],
        size: [130, 36],
        fit: 'shrink',
        fontSize: 22,
        weight: 700,
        color: '#ffffff',
      }),
      'rewards@': packContents({ at: [-34, 0], size: [width - 418, height - 24] }),
      'bonus@RichText': rich('', { at: [92 - width / 2, -20], fontSize: 20 }),
      'note@RichText': rich('', { at: [width / 2 - 118, 14 - height / 2], fontSize: 18 }),
      'stamp@': stamp('已售罄', { at: [width / 2 - 118, 2], side: Math.min(96, height - 10) }),
      'discountComp@DiscountComp': discountFlag({ at: [-width / 2 - 8, height / 2 - 14], scale: 0.7 }),
      'btn_buy@BtnBuyComp': buyBtn({ at: [width / 2 - 118, 8], size: [200, 64], fontSize: 26 }),
    },
  );

interface PackView {
  bonus?: string;
  note?: string;
  /** Text of the stamp on a card whose goods can't be bought now. The caller has to hide the buy button. */
  done?: string;
}

/** Shows goods on a `packCard` or `packRow`. Returns its buy button, which the caller still has to set up. */
export function showPack(node: Node, goodsId: number, { bonus = '', note = '', done = '' }: PackView = {}): BtnBuyComp {
  const parts = fieldsOf(node, cardTemplate);
  const goods = D.shopGoods[goodsId];

  parts.giftName.text = goods?.goods_name ?? '';
  parts.bonus.text = bonus;
  parts.note.text = note;
  parts.stamp.active = !!done;
  setText(parts.stamp, done);
  parts.rewards.opacity = done ? 140 : 255;
  parts.discountComp.setData(goods ?? { discount: '' });
  void showContent(parts.rewards, goodsId);

  return parts.btn_buy;
}
