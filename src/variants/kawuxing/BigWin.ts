import { tween } from '../../engine/tween.ts';
import { uigamegoldscore } from '../../table/screens/uigamegoldscore.ts';
import { badge } from '../../ui/kit/elements/rewards.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { buildNode } from '../../ui/kit/layout.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamecjwfkwxbighu: BigWin;
  }
}

/** If a hand has one of these patterns, it is announced as the main one. */
const MAIN_PATTERNS = [
  ...['清一色', '明四归', '明四归一', '明五归', '明六归', '暗四归', '暗四归一', '暗五归', '暗六归'],
  ...['龙七对', '双龙七对', '三龙七对', '天龙七对', '真龙七对'],
  // These are always worth more than any pattern that can be combined with them.
  ...['大三元', '小三元'],
];
/** Distance from the main pattern to the others below it, if it is shown large and if it isn't. */
const [LARGE_OFFSET, SMALL_OFFSET] = [148, 106];
/** Seconds until the first of the other patterns appears, and from each to the next. */
const [FIRST_DELAY, NEXT_DELAY] = [0.3, 0.12];

/** Announces the most valuable pattern of a hand, wherever it is in the list, and shows all others below it. */
export class BigWin extends uigamegoldscore {
  protected override async announceName(names: string, isOwn: boolean): Promise<void> {
    const patterns = names.split(' ').filter(Boolean);
    const mainPattern = patterns.find((name) => MAIN_PATTERNS.includes(name)) ?? patterns[0] ?? '';
    const others = patterns.filter((name) => name !== mainPattern);
    this.root.removeChildren();
    const { x, y } = this.words.node;
    const row = buildNode(
      autoLayout({ at: [x, y - (isOwn ? LARGE_OFFSET : SMALL_OFFSET)], layout: { spacingX: 12 } }, {}),
      'names',
      this.root,
    );
    for (const [index, name] of others.entries()) {
      const node = buildNode(badge(name, 'gold', { scale: 1.4 }), name, row);
      node.opacity = 0;
      tween(node)
        .delay(FIRST_DELAY + index * NEXT_DELAY)
        .to(0.1, { opacity: 255 })
        .start();
    }
    await super.announceName(mainPattern, isOwn);
  }
}
