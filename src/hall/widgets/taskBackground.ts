import type { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { listRow } from '../../ui/kit/skins/panels.ts';

/** Backgrounds of a task's row: while the task is running, while its reward can be claimed, and after that. */
const BACKGROUNDS = ['plain', 'chosen', 'read'] as const;

/** Changes the background of a task's row. `state` is a `TaskStatus` or a `Grade`, which have the same values. */
export function showTaskBackground(row: Node, state: number): void {
  row.component(Sprite)!.picture = listRow(BACKGROUNDS[state]!);
}
