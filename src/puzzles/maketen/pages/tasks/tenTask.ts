import type { Prop } from '../../../../core/wire/Prop.ts';
import type { Node } from '../../../../engine/Node.ts';
import { showTaskButtons, taskButtons } from '../../../../hall/activities/tasks/taskItem.ts';
import type { ListedTask } from '../../../../hall/activities/tasks/taskOrder.ts';
import { showTaskBackground } from '../../../../hall/widgets/taskBackground.ts';
import { group, image, leftAligned, text } from '../../../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { showGifts } from '../../../shared/showGifts.ts';
import './tables.ts';

/** Horizontal position of a task's name. Some tasks have no points in front of it. */
const NAME_X = { nextToPoints: -328, withoutPoints: -384 };

export const tenTask = rowCard(
  { size: [820, 84] },
  {
    'logo@': group(
      { at: [-370, 0] },
      {
        star: image('art://item-exp-star', { at: [0, 8], size: [50, 50] }),
        'num@Label': text('', { at: [0, -26], font: 'text', fontSize: 20, weight: 900, color: INK.warning }),
      },
    ),
    'name@Label': text('', { ...leftAligned(400, 34), font: 'text', fontSize: 24, weight: 700 }),
    'gifts@': autoLayout({ at: [160, 0], layout: { spacingX: 8 } }, {}),
    ...taskButtons(318),
  },
);

/** Returns the rewards that a row of a configuration table lists. Items without a count are left out. */
export const propsOfRow = ({ itemId = [], itemCount = [] }: { itemId?: number[]; itemCount?: number[] }): Prop[] =>
  itemId
    .map((prop_id, index) => ({ prop_id, prop_num: itemCount[index] ?? 0 }))
    .filter(({ prop_num }) => prop_num !== 0);

/** Shows a task in a row of the list. Its buttons call `actions`. */
export function showTenTask(node: Node, task: ListedTask, actions: { claim: () => void; goTo: () => void }): void {
  const { row, progress } = task;
  const parts = fieldsOf(node, tenTask);

  showTaskBackground(node, task.status);
  parts.name.text = `${row.taskDes}(${progress}/${row.Parameter1})`;
  parts.logo.active = !!row.taskValue;
  parts.num.text = `+${row.taskValue}`;
  parts.name.node.x = row.taskValue ? NAME_X.nextToPoints : NAME_X.withoutPoints;
  showGifts(parts.gifts, propsOfRow(row), 70);
  showTaskButtons(parts, task, actions);
}
