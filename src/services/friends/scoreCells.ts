import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { points } from './report.ts';

const WON = '#E0701A';
const LOST = '#3F8FD0';

/** Shows the scores of one hand, in hundredths of a point. Cells without a score are hidden. */
export function showCells(cells: Node, scores: readonly (number | undefined)[]): void {
  for (const [at, cell] of cells.children.entries()) {
    const score = scores[at];
    cell.active = score !== undefined;
    if (score === undefined) continue;
    const label = cell.ensureComponent(Label);
    label.text = points(score, true);
    label.color = score < 0 ? LOST : WON;
  }
}
