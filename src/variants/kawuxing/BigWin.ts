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

/** The names that are called out large, where a hand has one. */
const GREAT = [
  ...['清一色', '明四归', '明四归一', '明五归', '明六归', '暗四归', '暗四归一', '暗五归', '暗六归'],
  ...['龙七对', '双龙七对', '三龙七对', '天龙七对', '真龙七对'],
  // Nothing that comes with them is worth as much.
  ...['大三元', '小三元'],
];
/** So far below it stand the other names, where it is large and where it isn't. */
const [BELOW_LARGE, BELOW] = [148, 106];
/** Seconds until the other names are there, and from one to the next. */
const [FOUND, NEXT] = [0.3, 0.12];

/** Calls out the greatest name of a hand, wherever it is told; all others stand below it. */
export class BigWin extends uigamegoldscore {
  protected override async callOut(names: string, isOwn: boolean): Promise<void> {
    const all = names.split(' ').filter(Boolean);
    const greatest = all.find((name) => GREAT.includes(name)) ?? all[0] ?? '';
    const others = all.filter((name) => name !== greatest);
    this.root.removeChildren();
    const { x, y } = this.words.node;
    const row = make(
      live({ at: [x, y - (isOwn ? BELOW_LARGE : BELOW)], layout: { spacingX: 12 } }, {}),
      'names',
      this.root,
    );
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
