import { clamp } from '../../engine/math.ts';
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
  const fontSize = options.fontSize ?? clamp(Math.round(height * 0.42), 22, 34);
  const caption = text('', plateTextStyle('gold', fontSize));

  // On a low button, the old price is smaller and closer to the current one, so that both lines fit.
  const isLowButton = height < 60;
  const oldPriceSize = isLowButton ? 17 : 20;
  const lineGap = isLowButton ? 2 : 3;

  const glyphIcon = (name: string) => image(`art://glyph-${name}`, { size: [fontSize, fontSize] });
  const currencyIcon = (side: number) => image(null, { size: [side, side] });

  // `BtnBuyComp` finds the parts by these names, and shows only those that suit the goods.
  const parts: Kids = {
    cost: group(
      { hidden: true },
      {
        Node: autoLayout(
          { layout: { kind: 'column', spacingY: lineGap } },
          {
            now: priceRow(fontSize, { icon: currencyIcon(fontSize + 4), Label: numberText(fontSize, '#ffffff') }),
            orig: priceRow(oldPriceSize, { icon: currencyIcon(oldPriceSize), Label: crossedOutPrice(oldPriceSize) }),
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

    // The middle of the button's face is above its raised lower edge. Only the tip isn't on the face.
    const centerY = lowerEdgeHeight(height) / 2 - 1;
    for (const part of addKids(back, parts)) {
      if (part.name !== 'tips') part.y = centerY;
    }

    node.addComponent(Button);
    node.addComponent(BtnBuyComp);
  });
}

/** An icon and a text side by side. */
const priceRow = (height: number, kids: Kids, hidden = false) =>
  autoLayout({ size: [10, height], hidden, layout: { kind: 'row', spacingX: 5 } }, kids);

/** Uses the normal text font, because a 0 in the title font of other buttons looks like a Chinese character. */
const numberText = (fontSize: number, color: string) => text('', { fontSize, weight: 700, color });

/** A price with a red line through it. `BtnBuyComp` gives the line the width of the text. */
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
