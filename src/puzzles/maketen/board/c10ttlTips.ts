import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { BlockInput } from '../../../engine/widgets/BlockInput.ts';
import { sizeOf } from '../../../engine/widgets/UITransform.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { night } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlTips: c10ttlTips;
  }
}

/** A line of words, or the sign that the tiles are being shuffled. */
const BANNER = 1;
const STAY = 3;
/** Its middle, from the lower edge. */
const LINE = 32;

const layout = screen({
  'background@': screen({}),
  'root@': night(
    { size: [620, 56], radius: 28, hidden: true },
    { 'desc@Label': text('', { size: [580, 44], fit: 'shrink', fontSize: 28, weight: 700, color: INK.cream }) },
  ),
  'root_1@': image('art://item-shuffle', { size: [150, 150], hidden: true }),
});

/** What is said over the tiles. */
@window('ui_c10ttl://c10ttlTips', layout)
export class c10ttlTips extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.background.addComponent(BlockInput);
  }

  override reload(
    words = '',
    seconds = 0.5,
    hidesItself = false,
    isBlocking = false,
    done: (() => void) | null = null,
    type = BANNER,
    isBelow = hidesItself,
  ): void {
    const isBanner = type === BANNER;
    this.root.active = isBanner;
    this.root_1.active = !isBanner;
    this.background.component(BlockInput)!.enabled = !isBanner || isBlocking;
    for (const part of [this.root, this.root_1]) stopTweens(part);
    if (!isBanner) {
      this.root_1.angle = 0;
      tween(this.root_1).by(0.8, { angle: -360 }, { ease: 'sineInOut' }).forever().start();
      return;
    }
    this.set_tips_desc(words);
    // While the game goes on it keeps off the tiles.
    const y = isBelow ? LINE - sizeOf(this.node).height / 2 : 0;
    this.root.y = y - 100;
    const end = () => {
      done?.();
      if (hidesItself) this.hide();
    };
    tween(this.root).to(seconds, { y }, { ease: 'sineIn' }).delay(STAY).call(end).start();
  }

  set_tips_desc(words: string): void {
    if (words) this.desc.text = words;
  }

  override onPlayHideEnd(): void {
    for (const part of [this.root, this.root_1]) stopTweens(part);
  }
}
