import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { formatPoints } from './report.ts';

const WIN_COLOR = '#E0701A';
const LOSS_COLOR = '#3F8FD0';

/** Shows the scores of one hand, in hundredths of a point. Cells without a score are hidden. */
export function showCells(cells: Node, scores: readonly (number | undefined)[]): void {
  for (const [index, cell] of cells.children.entries()) {
    const score = scores[index];
    cell.active = score !== undefined;
    if (score === undefined) continue;

    const label = cell.ensureComponent(Label);
    label.text = formatPoints(score, true);
    label.color = score < 0 ? LOSS_COLOR : WIN_COLOR;
  }
}
