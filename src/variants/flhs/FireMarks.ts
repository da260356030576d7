import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameflhsSkill_huo: FireMarks;
  }
}

export const fireLayout = screen({ 'huoRoot@': screen({}) });

/**
 * Horizontal positions of the player's tiles. Slot 0 is the drawn tile, set apart at the right; the others are numbered
 * from right to left.
 */
const DRAWN_X = 554;
const FIRST_X = 450;
const TILE_DISTANCE = 85.4;
const slotX = (slot: number) => (slot ? FIRST_X - TILE_DISTANCE * (slot - 1) : DRAWN_X);

/** Shows flames above tiles in the player's hand. */
export class FireMarks extends formOf(fireLayout) {
  openHuo(slots: readonly number[]): void {
    (this as FireMarks).show();
    this.huoRoot.removeChildren();
    for (const slot of slots) {
      buildNode(image('art://flame-small', { at: [slotX(slot), -226], size: [54, 66] }), String(slot), this.huoRoot);
    }
  }
}
