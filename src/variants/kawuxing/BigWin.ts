import { tween } from '../../engine/tween.ts';
import { uigamegoldscore } from '../../table/screens/uigamegoldscore.ts';
import { badge } from '../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { buildNode } from '../../ui/kit/layout.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamecjwfkwxbighu: BigWin;
  }
}

/** If a hand has one of these patterns, the first of them is announced as the main one. */
const MAIN_PATTERNS = [
  ...['清一色', '明四归', '明四归一', '明五归', '明六归', '暗四归', '暗四归一', '暗五归', '暗六归'],
  ...['龙七对', '双龙七对', '三龙七对', '天龙七对', '真龙七对'],
  ...['大三元', '小三元'],
];
/** Distance between the main pattern and the other patterns below it, if the main pattern is large and if it is small. */
const [LARGE_OFFSET, SMALL_OFFSET] = [148, 106];
/**
 * How long after the main pattern the first of the other patterns appears, and the time between two of them, in
 * seconds.
 */
const [FIRST_DELAY, NEXT_DELAY] = [0.3, 0.12];
const FADE_SECONDS = 0.1;
/** How long a hand with several patterns is announced, in seconds. Players need this time to read all of them. */
const SEVERAL_PATTERNS_TIME = 2;

/** Announces the main pattern of a hand, wherever it is in the list, and shows the other patterns below it. */
export class BigWin extends uigamegoldscore {
  protected override isGreat(names: string): boolean {
    return names.split(' ').some((name) => MAIN_PATTERNS.includes(name) || super.isGreat(name));
  }

  protected override async announceName(names: string, isLarge: boolean): Promise<void> {
    const patterns = names.split(' ').filter(Boolean);
    const mainPattern = patterns.find((name) => MAIN_PATTERNS.includes(name)) ?? patterns[0] ?? '';
    const otherPatterns = patterns.filter((name) => name !== mainPattern);

    this.root.removeChildren();
    this.showBelowMainPattern(otherPatterns, isLarge ? LARGE_OFFSET : SMALL_OFFSET);
    await super.announceName(mainPattern, isLarge, otherPatterns.length ? SEVERAL_PATTERNS_TIME : undefined);
  }

  /** Fades in a row of patterns, one after another. */
  private showBelowMainPattern(patterns: readonly string[], distance: number): void {
    const { x, y } = this.words.node;
    const row = buildNode(autoLayout({ at: [x, y - distance], layout: { spacingX: 12 } }, {}), 'names', this.root);
    for (const [index, pattern] of patterns.entries()) {
      const patternNode = buildNode(badge(pattern, 'gold', { scale: 1.4 }), pattern, row);
      patternNode.opacity = 0;
      tween(patternNode)
        .delay(FIRST_DELAY + index * NEXT_DELAY)
        .to(FADE_SECONDS, { opacity: 255 })
        .start();
    }
  }
}
