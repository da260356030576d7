import { tween } from '../../engine/tween.ts';
import { uigamegoldscore } from '../../table/screens/uigamegoldscore.ts';
import { badge } from '../../ui/kit/elements/rewards.ts';
import { live } from '../../ui/kit/elements/rows.ts';
import { make } from '../../ui/kit/layout.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamecjwfkwxbighu: BigWin;
  }
}

/** Seconds until the other names are there, and from one to the next. */
const [FOUND, NEXT] = [0.3, 0.12];

/** Calls out the greatest name of a hand; all others stand below it. */
export class BigWin extends uigamegoldscore {
  protected override async callOut(names: string, isOwn: boolean): Promise<void> {
    const [greatest = '', ...others] = names.split(' ').filter(Boolean);
    this.root.removeChildren();
    const row = make(live({ at: [0, -70], layout: { spacingX: 12 } }, {}), 'names', this.root);
    for (const [at, name] of others.entries()) {
      const node = make(badge(name, 'gold', { scale: 1.4 }), name, row);
      node.opacity = 0;
      tween(node)
        .delay(FOUND + at * NEXT)
        .to(0.1, { opacity: 255 })
        .start();
    }
    await super.callOut(greatest, isOwn);
  }
}
