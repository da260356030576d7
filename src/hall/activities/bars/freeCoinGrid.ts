import { withComponent } from '../../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { scroll } from '../../../ui/kit/elements/scroll.ts';
import { type Element, fieldsOf, type Kids, type NodeProps } from '../../../ui/kit/layout.ts';
import { FreeCoinBar } from './FreeCoinBar.ts';
import { CARD_SIZE } from './freeCoinCards.ts';

const COLUMNS = 5;
/** Width kept free for the scroll bar and before the first card. */
const EDGE_SPACE = 20;

/** A scrolling grid with a card for each source of free coins. `fixedCards` are always shown and come first. */
export function freeCoinGrid(
  gridProps: NodeProps & { size: readonly [number, number] },
  fixedCards: Kids = {},
): Element<'FreeCoinBar' | 'ScrollView' | 'UITransform'> {
  const [width] = gridProps.size;
  const [cardWidth] = CARD_SIZE;

  // The cards of a row share the width that they leave free as gaps between them.
  const freeWidth = width - EDGE_SPACE - COLUMNS * cardWidth;
  const spacingX = Math.floor(freeWidth / (COLUMNS - 1));
  const layout = { kind: 'grid', spacingX, spacingY: 14, padding: [2, 8, 2, 8] } as const;
  const grid = scroll({ ...gridProps, flow: 0 }, { 'cards@': autoLayout({ size: [width, 0], layout }, fixedCards) });

  return withComponent(grid, 'FreeCoinBar', FreeCoinBar, (node) => ({ content: fieldsOf(node, grid).cards }));
}
