import { Button } from '../../engine/widgets/Button.ts';
import { element, group, image, rich, text } from '../kit/elements/basic.ts';
import { plateTextStyle } from '../kit/elements/buttons.ts';
import { autoLayout } from '../kit/elements/rows.ts';
import { addKids, buildNode, type Element, type Kids, type NodeProps } from '../kit/layout.ts';
import { INK } from '../kit/palette.ts';
import { buttonPlate, lowerEdgeHeight } from '../kit/skins/buttons.ts';
import { badgePlate, solidColor } from '../kit/skins/parts.ts';
import { BtnBuyComp } from './BtnBuyComp.ts';

/** A button that sells goods. Set them with `setData` of its component `BtnBuyComp`. */
export function buyBtn(options: NodeProps & { fontSize?: number } = {}): Element<'BtnBuyComp' | 'UITransform'> {
  const { size = [200, 72] } = options;
  const [, height] = size;
  const fontSize = options.fontSize ?? Math.min(34, Math.max(22, Math.round(height * 0.42)));
  const caption = text('', plateTextStyle('gold', fontSize));
  const glyphIcon = (name: string) => image(`art://glyph-${name}`, { size: [fontSize, fontSize] });
  // Font size of the old price, and the gap between the two lines. Both are smaller on a low button, so that the lines
  // don't touch.
  const isLowButton = height < 60;
  const [oldPriceSize, gap] = isLowButton ? [17, 2] : [20, 3];
  const diamondIcon = (side: number) => image('art://item-diamond', { size: [side, side] });
  const parts: Kids = {
    cost: group(
      { hidden: true },
      {
        Node: autoLayout(
          { layout: { kind: 'column', spacingY: gap } },
          {
            now: priceRow(fontSize, { icon: diamondIcon(fontSize + 4), Label: numberText(fontSize, '#ffffff') }),
            orig: priceRow(oldPriceSize, { icon: diamondIcon(oldPriceSize), Label: crossedOutPrice(oldPriceSize) }),
          },
        ),
      },
    ),
    ad: priceRow(fontSize, { icon: glyphIcon('play'), Label: caption }, true),
    share: priceRow(fontSize, { icon: glyphIcon('share'), Label: caption }, true),
    free: priceRow(fontSize, { Label: caption }, true),
    tips: tipBadge(height),
  };

  return element<'BtnBuyComp'>({ ...options, size }, (node) => {
    const back = buildNode(image(buttonPlate('gold', height), { size }), 'bg', node);
    for (const part of addKids(back, parts)) if (part.name !== 'tips') part.y = lowerEdgeHeight(height) / 2 - 1;
    node.addComponent(Button);
    node.addComponent(BtnBuyComp);
  });
}

const priceRow = (height: number, kids: Kids, hidden = false) =>
  autoLayout({ size: [10, height], hidden, layout: { kind: 'row', spacingX: 5 } }, kids as never);

/** Uses the normal text font, because a 0 in the title font of other buttons looks like a Chinese character. */
const numberText = (fontSize: number, color: string) => text('', { fontSize, weight: 700, color });

function crossedOutPrice(fontSize: number): Element<'Label' | 'UITransform'> {
  const price = numberText(fontSize, '#FFF6D8');
  return element<'Label'>({}, (node) => {
    price.build(node);
    buildNode(image(solidColor('#E8392F'), { size: [10, 2] }), 'line', node);
  });
}

/** A short text directly above the button. */
function tipBadge(height: number): Element<'Sprite' | 'UITransform'> {
  const place: NodeProps = { at: [0, height / 2 + 15], size: [60, 30], hidden: true };
  return element<'Sprite'>(place, (node) => {
    image(badgePlate('red', 30, true), place).build(node);
    buildNode(rich('', { fontSize: 20, weight: 700, color: INK.cream }), 'Label', node);
  });
}
