import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { type PricedGoods, priceOf } from '../../services/shop/goodsTexts.ts';
import { element, image, text } from '../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { buildNode, type Element, fieldsOf, type NodeProps } from '../../ui/kit/layout.ts';
import { PLATES, type PlateColor } from '../../ui/kit/palette.ts';
import { buttonPlate, lowerEdgeHeight } from '../../ui/kit/skins/buttons.ts';
import { solidColor } from '../../ui/kit/skins/parts.ts';

const priceRow = autoLayout(
  { size: [10, 34], layout: { spacingX: 6 } },
  {
    'icon@Sprite': image(null, { size: [32, 32] }),
    'words@Label': text('', { fontSize: 26, weight: 900, outlineWidth: 5, color: '#ffffff' }),
    'before@Label': text('', { fontSize: 20, weight: 700, outlineWidth: 4, color: '#FFF6D8', hidden: true }),
  },
);

const COLORS: Record<number, PlateColor | undefined> = {
  [ShopCurrency.diamond]: 'blue',
  [ShopCurrency.money]: 'gold',
  [ShopCurrency.activity]: 'paper',
};

/** Button with the price of goods in any currency; `showPrice` fills it. */
export function priceBtn(
  place: NodeProps & { size: readonly [number, number] },
): Element<'Button' | 'Sprite' | 'UITransform'> {
  const { size } = place;
  return element<'Button' | 'Sprite'>(place, (node) => {
    image(buttonPlate('gold', size[1]), { size }).build(node);
    buildNode(priceRow, 'line', node).y = lowerEdgeHeight(size[1]) / 2 - 1;
    const before = fieldsOf(node, priceRow).before.node;
    buildNode(image(solidColor('#FF9C8A'), { size: [10, 2] }), 'through', before);
    node.addComponent(Button);
  });
}

/**
 * Shows a price. `after` is appended to it, and the former price `before` appears next to it, struck through. `isOff`
 * greys out the button.
 */
export function showPrice(
  button: Node,
  goods: PricedGoods,
  { isOff = false, isRoomy = false, before = 0, after = '', price = priceOf(goods, isRoomy) } = {},
): void {
  const { icon, words, before: former } = fieldsOf(button, priceRow);
  const color = isOff ? 'off' : (COLORS[goods.currency] ?? 'jade');
  const { text: textColor, outline } = PLATES[color];
  const { width, height } = transformOf(button);
  button.component(Sprite)!.picture = buttonPlate(color, height);
  icon.node.active = !!price.icon;
  if (price.icon) icon.picture = pictureAt(price.icon);
  words.assign({ text: price.words + after, color: textColor, outline: outline ?? undefined, fontSize: 26 });
  former.node.active = before > 0;
  const formerText =
    goods.currency === ShopCurrency.money ? priceOf({ ...goods, goods_price: before }).words : `${before}`;
  former.assign({ text: formerText, outline: outline ?? undefined });
  const formerWidth = transformOf(former.node).width + 6;
  transformOf(former.node.child('through')!).width = formerWidth;
  const maxWidth = width - 30 - (price.icon ? 38 : 0) - (before > 0 ? formerWidth : 0);
  if (transformOf(words.node).width > maxWidth)
    words.fontSize = Math.floor((26 * maxWidth) / transformOf(words.node).width);
}
