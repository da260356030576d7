import type { Node } from '../../engine/Node.ts';
import { image, text } from '../../ui/kit/elements/basic.ts';
import { type ButtonOptions, btn, plateTextStyle } from '../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf, withOwnFields } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { lowerEdgeHeight } from '../../ui/kit/skins/buttons.ts';

/** A button that starts a game and shows its price in stamina. `setGameBtn` sets both texts. */
export function gameBtn({ color = 'gold', size = [230, 72], fontSize = 28, ...place }: ButtonOptions = {}) {
  const lineHeight = fontSize * 1.3;
  const line = autoLayout(
    { at: [0, lowerEdgeHeight(size[1]) / 2 - 1], size: [10, lineHeight], layout: { spacingX: 8 } },
    {
      'words@Label': text('', { ...plateTextStyle(color, fontSize), font: 'text', weight: 700 }),
      'price@': priceTag(fontSize, lineHeight),
    },
  );

  return withOwnFields(btn('', { ...place, color, size }, { line }));
}

/**
 * The price in stamina: a bolt and a number. Their background is dark, because the golden bolt couldn't be seen on the
 * button itself.
 */
function priceTag(fontSize: number, height: number) {
  const width = fontSize * 2.3;
  return darkPanel(
    { size: [width, height], radius: height / 2 },
    {
      bolt: image('art://item-energy', { at: [-width * 0.2, 0], size: [fontSize, fontSize] }),
      'cost@Label': text('', { at: [width * 0.2, 0], fontSize: fontSize * 0.86, weight: 900, color: INK.sum }),
    },
  );
}

export function setGameBtn(button: Node, name: string, cost: number): void {
  const { words, price, cost: costLabel } = fieldsOf(button, gameBtn);
  words.text = name;
  costLabel.text = `${cost}`;
  price.active = cost > 0;
}
