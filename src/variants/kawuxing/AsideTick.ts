import type { Node } from '../../engine/Node.ts';
import { storage } from '../../engine/storage.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen } from '../../ui/kit/elements/basic.ts';
import { labelledCheck } from '../../ui/kit/elements/labelledCheck.ts';
import { INK } from '../../ui/kit/palette.ts';
import { LAYS_ASIDE } from './kwxData.ts';

export const tickLayout = screen({
  'tick@Toggle': labelledCheck('自动补牌', { at: [-590, -214], edge: { left: 28 }, color: INK.cream }),
});

/** With the tick the player's dragons are laid aside without him. */
export class AsideTick extends formOf(tickLayout) {
  override init(node: Node): void {
    super.init(node);
    this.tick.setSilently(storage.get(LAYS_ASIDE) === '1');
    this.tick.changed.on((on) => storage.set(LAYS_ASIDE, on ? '1' : '0'));
  }
}
