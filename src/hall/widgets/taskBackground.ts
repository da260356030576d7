import type { ClaimState } from '../../core/wire/ClaimState.ts';
import type { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { listRow } from '../../ui/kit/skins/panels.ts';

/** Backgrounds of a task's row: while the task is running, while its reward can be claimed, and after that. */
const BACKGROUNDS = ['plain', 'chosen', 'read'] as const;

/** Changes the background of a task's row. */
export function showTaskBackground(row: Node, state: ClaimState): void {
  row.component(Sprite)!.picture = listRow(BACKGROUNDS[state]);
}
