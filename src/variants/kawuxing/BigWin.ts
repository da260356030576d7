import { uigamegoldscore } from '../../table/screens/uigamegoldscore.ts';
import { badge } from '../../ui/kit/elements/rewards.ts';
import { live } from '../../ui/kit/elements/rows.ts';
import { make } from '../../ui/kit/layout.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamecjwfkwxbighu: BigWin;
  }
}

/** Calls out the greatest name of a hand; all others stand below it. */
export class BigWin extends uigamegoldscore {
  protected override async callOut(names: string, isOwn: boolean): Promise<void> {
    const [greatest = '', ...others] = names.split(' ');
    const row = make(live({ at: [0, -70], layout: { spacingX: 12 } }, {}), 'names', this.root);
    for (const name of others) make(badge(name, 'gold', { scale: 1.4 }), name, row);
    await super.callOut(greatest, isOwn);
  }
}
