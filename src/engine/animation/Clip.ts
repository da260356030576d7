import { noteMissing } from '../assets/missingAssets.ts';
import type { Node } from '../Node.ts';
import { registerClass } from '../registry.ts';
import { Animated, type AnimationRow } from './Animated.ts';

const rows = new Map<string, AnimationRow>();

/** Registers clips by name. Their `parts` are paths of nodes below the one that plays them. */
export function registerClips(clips: Record<string, AnimationRow>): void {
  for (const [name, row] of Object.entries(clips)) rows.set(name, row);
}

/**
 * Moves its own node and those below it as defined by a named clip. When a clip ends, they stay where it has moved
 * them.
 */
@registerClass('Clip')
export class Clip extends Animated {
  protected override rowOf(name: string): AnimationRow {
    const row = rows.get(name);
    if (!row) noteMissing('clip', name);
    return row ?? {};
  }

  protected override partNode(path: string): Node | null {
    return path ? this.node.find(path) : this.node;
  }
}
