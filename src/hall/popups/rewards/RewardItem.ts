import { commonPropToast } from '../../../core/tools/bubbles.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import type { Label } from '../../../engine/widgets/Label.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import type { RewardCell } from '../../../services/player/rewards/rewards.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { numberOf, rewardCell } from '../../../ui/kit/elements/rewards.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK, QUALITIES } from '../../../ui/kit/palette.ts';
import { badgePlate } from '../../../ui/kit/skins/parts.ts';
import { placeInGrid } from '../../../ui/util/placeInGrid.ts';
import { qualityOf } from '../../widgets/itemQuality.ts';
import { showRewardIcon } from '../../widgets/rewardCells.ts';

type PlacedCell = RewardCell & { x: number; y: number };

/** Delay before the first reward appears, and between one reward and the next, in seconds. */
const FIRST_DELAY = 0.3;
const CELL_DELAY = 0.08;
/** How long an item's description is shown, in seconds. */
const TIP_SECONDS = 2;
/**
 * If the player already owns a reward, its cell shows the reward and what they get instead in turn. These are the time
 * for each of the two and the time for the fade between them, in seconds.
 */
const SHOW_SECONDS = 2;
const FADE_SECONDS = 0.2;

/** Arranges the cells in at most `rows` centered rows of equal length. Only the last row may be shorter. */
export function arrangeInRows(
  cells: readonly RewardCell[],
  rows: number,
  [columnWidth, rowHeight]: readonly [number, number],
): PlacedCell[] {
  const columns = Math.ceil(cells.length / rows);
  return cells.map((cell, index) => {
    const { column, row } = placeInGrid(index, cells.length, columns);
    return { ...cell, x: column * columnWidth, y: row * rowHeight };
  });
}

/**
 * Replaces all reward cells in `content`. They pop up one after another. If `nameWidth` is given, their names are shown
 * below them.
 */
export function showCells(content: Node, cells: readonly PlacedCell[], cellSize: number, nameWidth = 0): void {
  content.removeChildren();

  for (const [index, cell] of cells.entries()) {
    const node = makeCell(content, cell, cellSize, nameWidth);
    node.setPosition(cell.x, cell.y).setScale(0);

    const delay = FIRST_DELAY + index * CELL_DELAY;
    tween(node).delay(delay).to(0.3, { scale: 1 }, { ease: 'backOut' }).start();

    if (cell.replacement) {
      // Both cells are in the same place. At first, only the original reward is visible.
      const replacementNode = makeCell(content, cell.replacement, cellSize, nameWidth);
      replacementNode.setPosition(cell.x, cell.y);
      replacementNode.opacity = 0;
      startAlternating(node, replacementNode);
    }
  }
}

/** Shows two nodes in turn, starting with the first. */
function startAlternating(first: Node, second: Node): void {
  tween(first)
    .delay(SHOW_SECONDS)
    .play(tween(first).to(FADE_SECONDS, { opacity: 0 }), tween(second).to(FADE_SECONDS, { opacity: 255 }))
    .delay(SHOW_SECONDS)
    .play(tween(first).to(FADE_SECONDS, { opacity: 255 }), tween(second).to(FADE_SECONDS, { opacity: 0 }))
    .forever()
    .start();
}

const nameStyle = {
  anchor: [0.5, 1],
  fit: 'wrap',
  weight: 700,
  lineHeight: 1.2,
  color: INK.cream,
  outline: '#3A0E1C',
  outlineWidth: 6,
} as const;

/** An item in its square, with the quantity in the corner and the name below. */
function cellLayout(cell: RewardCell, cellSize: number, nameWidth: number) {
  const { quality = qualityOf(cell.prop_id) } = cell;
  const [, lightColor] = QUALITIES[quality];
  const lightSize = cellSize * 1.9;
  const fontSize = cellSize > 120 ? 26 : 20;

  // The middle of the cell is at (0, 0), and y increases upwards.
  const topRight = [cellSize / 2 - 16, cellSize / 2 - 28] as const;
  const belowSquare = [0, -cellSize / 2 - 8] as const;
  return group(
    { size: [cellSize, cellSize] },
    {
      light: image('art://light-glow', { size: [lightSize, lightSize], color: lightColor, glow: true }),
      'square@': rewardCell({ quality, side: cellSize }),
      'timeComp@': image(badgePlate('red', 56, false), { at: topRight, size: [30, 56] }),
      'time@Label': text('', { at: topRight, fontSize: 20, color: INK.cream, lineHeight: 1.1 }),
      name: text(nameWidth ? cell.name : '', {
        ...nameStyle,
        at: belowSquare,
        size: [nameWidth, fontSize],
        fontSize,
      }),
    },
  );
}

/** Adds a cell to `content`. Its quantity counts up, and a tap shows a description if there is one. */
function makeCell(content: Node, cell: RewardCell, cellSize: number, nameWidth: number): Node {
  const layout = cellLayout(cell, cellSize, nameWidth);
  const node = buildNode(layout, 'item', content);
  const { square, timeComp: durationBadge, time: duration } = fieldsOf(node, layout);

  void showRewardIcon(square, cell.icon);

  // Skins have a badge that says how long they last.
  hub.util_ui.setItemDressTimeStr(durationBadge, duration, cell.prop_id);
  durationBadge.active = !!duration.text;

  const quantityLabel = numberOf(square);
  quantityLabel.assign({ fontSize: cellSize * 0.21, fit: 'shrink', align: 'right' });
  transformOf(quantityLabel.node).setSize(cellSize - 16, cellSize * 0.3);
  countUp(quantityLabel, quantityText(cell));

  const { tip } = cell;
  if (tip) UIEventListener.Get(node).Click(() => showTip(node, tip));

  return node;
}

/** Returns the text with the reward's quantity, without the reward's name. */
function quantityText({ name, count }: RewardCell): string {
  return name ? count.replace(name, '').replace(/^\*/, '') : count;
}

/** Animates the first number in a text, so that it counts up from 0. */
function countUp(label: Label, fullText: string): void {
  label.text = fullText;

  const numberMatch = /\d+(?:\.(\d+))?/.exec(fullText);
  if (!numberMatch) return;

  // Meanwhile, the number has as many decimals as at the end.
  const [finalNumber, decimals = ''] = numberMatch;
  const showValue = (value: number) => {
    label.text = fullText.replace(finalNumber, value.toFixed(decimals.length));
  };

  tween(label)
    .count(0.6, 0, Number(finalNumber), showValue)
    .call(() => {
      label.text = fullText;
    })
    .start();
}

function showTip(node: Node, { title, desc, alignMode, offset }: NonNullable<RewardCell['tip']>): void {
  const closesOnTapOutside = true;
  commonPropToast(
    'ui_common://prefab/uiproptoast',
    'UiPropToast',
    { title, desc },
    node,
    alignMode,
    TIP_SECONDS,
    closesOnTapOutside,
    null,
    offset,
  );
}
