import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen } from '../../ui/kit/elements/basic.ts';
import { make } from '../../ui/kit/layout.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameflhsSkill_huo: FireMarks;
  }
}

export const fireLayout = screen({ 'huoRoot@': screen({}) });

/** The drawn tile stands apart; the others follow from the right edge on. */
const DRAWN = 554;
const FIRST = 450;
const STEP = 85.4;
const placeOf = (slot: number) => (slot ? FIRST - STEP * (slot - 1) : DRAWN);

/** Flames over tiles of the own hand. */
export class FireMarks extends formOf(fireLayout) {
  openHuo(slots: readonly number[]): void {
    (this as FireMarks).show();
    this.huoRoot.removeChildren();
    for (const slot of slots) {
      make(image('art://flame-small', { at: [placeOf(slot), -226], size: [54, 66] }), String(slot), this.huoRoot);
    }
  }
}
