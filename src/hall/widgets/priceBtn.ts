import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { type Priced, priceOf } from '../../services/shop/goodsTexts.ts';
import { element, image, text } from '../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { buildNode, type Element, fieldsOf, type NodeProps } from '../../ui/kit/layout.ts';
import { PLATES, type PlateColor } from '../../ui/kit/palette.ts';
import { buttonPlate, lowerEdgeHeight } from '../../ui/kit/skins/buttons.ts';
import { plain } from '../../ui/kit/skins/parts.ts';

const line = autoLayout(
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
    buildNode(line, 'line', node).y = lowerEdgeHeight(size[1]) / 2 - 1;
    const before = fieldsOf(node, line).before.node;
    buildNode(image(plain('#FF9C8A'), { size: [10, 2] }), 'through', before);
    node.addComponent(Button);
  });
}

/**
 * Shows a price. The former price `before` appears struck through next to it, and `after` follows it. `isOff` greys out
 * the button.
 */
export function showPrice(
  button: Node,
  goods: Priced,
  { isOff = false, isRoomy = false, before = 0, after = '', price = priceOf(goods, isRoomy) } = {},
): void {
  const { icon, words, before: former } = fieldsOf(button, line);
  const color = isOff ? 'off' : (COLORS[goods.currency] ?? 'jade');
  const { text: ink, outline } = PLATES[color];
  const { width, height } = transformOf(button);
  button.component(Sprite)!.picture = buttonPlate(color, height);
  icon.node.active = !!price.icon;
  if (price.icon) icon.picture = pictureAt(price.icon);
  words.assign({ text: price.words + after, color: ink, outline: outline ?? undefined, fontSize: 26 });
  former.node.active = before > 0;
  const paid = goods.currency === ShopCurrency.money ? priceOf({ ...goods, goods_price: before }).words : `${before}`;
  former.assign({ text: paid, outline: outline ?? undefined });
  const beside = transformOf(former.node).width + 6;
  transformOf(former.node.child('through')!).width = beside;
  const room = width - 30 - (price.icon ? 38 : 0) - (before > 0 ? beside : 0);
  if (transformOf(words.node).width > room) words.fontSize = Math.floor((26 * room) / transformOf(words.node).width);
}
