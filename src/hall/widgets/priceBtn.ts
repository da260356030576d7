import { costsItem, ShopCurrency } from '../../core/constants/shopGoods.ts';
import { format } from '../../core/tools/numbers.ts';
import type { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { element, group, image, text } from '../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { buildNode, type Element, fieldsOf, type NodeProps, withOwnFields } from '../../ui/kit/layout.ts';
import { PLATES } from '../../ui/kit/palette.ts';
import { buttonPlate, lowerEdgeHeight } from '../../ui/kit/skins/buttons.ts';
import { solidColor } from '../../ui/kit/skins/parts.ts';
import { colorOfPrice, type PricedGoods, priceOf } from '../../ui/shop/price.ts';

const PRICE_FONT_SIZE = 26;
/** Space to the left and right of the price, and the width of the currency's icon with its gap. */
const SIDE_MARGINS = 30;
const ICON_WIDTH = 38;

const priceRow = autoLayout(
  { size: [10, 34], layout: { spacingX: 6 } },
  {
    'icon@Sprite': image(null, { size: [32, 32] }),
    'words@Label': text('', { fontSize: PRICE_FONT_SIZE, weight: 900, outlineWidth: 5, color: '#ffffff' }),
    'before@Label': text('', { fontSize: 20, weight: 700, outlineWidth: 4, color: '#FFF6D8', hidden: true }),
  },
);

/** The line through the former price. `showFormerPrice` makes it as long as the text. */
const strikeLine = group({}, { 'line@UITransform': image(solidColor('#FF9C8A'), { size: [10, 2] }) });

/** Button with the price of goods in any currency; `showPrice` fills it. */
export function priceBtn(
  place: NodeProps & { size: readonly [number, number] },
): Element<'Button' | 'Sprite' | 'UITransform'> {
  const { size } = place;
  return withOwnFields(
    element<'Button' | 'Sprite'>(place, (node) => {
      image(buttonPlate('gold', size[1]), { size }).build(node);

      // Center the price on the front of the button, which is above its raised lower edge.
      buildNode(priceRow, 'line', node).y = lowerEdgeHeight(size[1]) / 2 - 1;

      const { before: formerPrice } = fieldsOf(node, priceRow);
      buildNode(strikeLine, '', formerPrice.node);

      node.addComponent(Button);
    }),
  );
}

/**
 * Shows a price on the button. `after` is appended to it, and `formerPrice` is shown next to it, struck through. Goods
 * that players only get in an activity have no price: with `showsFullText`, the button explains where to get them.
 */
export function showPrice(
  button: Node,
  goods: PricedGoods,
  {
    isGreyedOut = false,
    showsFullText = false,
    formerPrice = 0,
    after = '',
    price = priceOf(goods, showsFullText),
  } = {},
): void {
  const { icon, words } = fieldsOf(button, priceRow);
  const { width, height } = transformOf(button);

  const color = isGreyedOut ? 'off' : colorOfPrice(goods.currency);
  const { text: textColor, outline } = PLATES[color];
  button.component(Sprite)!.picture = buttonPlate(color, height);

  icon.node.active = !!price.icon;
  void hub.util_ui.setStatic(icon, { url: price.icon }, null);

  words.assign({
    text: price.words + after,
    color: textColor,
    outline: outline ?? undefined,
    fontSize: PRICE_FONT_SIZE,
  });

  // Use a smaller font if the price is too wide for the space next to the icon and the former price.
  const formerPriceWidth = showFormerPrice(button, goods, formerPrice, outline ?? undefined);
  const iconWidth = price.icon ? ICON_WIDTH : 0;
  const maxWidth = width - SIDE_MARGINS - iconWidth - formerPriceWidth;
  const priceWidth = transformOf(words.node).width;
  if (priceWidth > maxWidth) words.fontSize = Math.floor((PRICE_FONT_SIZE * maxWidth) / priceWidth);
}

/** Shows the former price, struck through, or hides it if it is 0. Returns the width that it takes up. */
function showFormerPrice(button: Node, goods: PricedGoods, formerPrice: number, outline: string | undefined): number {
  const { before: label } = fieldsOf(button, priceRow);
  label.node.active = formerPrice > 0;
  if (!label.node.active) return 0;

  // For free goods, `priceOf` returns a text without a number.
  const isFree = goods.currency !== ShopCurrency.money && !costsItem(goods.currency);
  const formerText = isFree ? format(formerPrice) : priceOf({ ...goods, goods_price: formerPrice }).words;
  label.assign({ text: formerText, outline });

  // The line through the price is a little longer than the text.
  const width = transformOf(label.node).width + 6;
  fieldsOf(label.node, strikeLine).line.width = width;

  return width;
}
