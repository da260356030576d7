import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { BlockInput } from '../../../engine/widgets/BlockInput.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlTips: c10ttlTips;
  }
}

interface MessageOptions {
  /** Whether the message closes automatically. */
  isShort?: boolean;
  /**
   * Whether the message is shown below the tiles, so that it doesn't cover a running game. By default, only short
   * messages are.
   */
  isBelow?: boolean;
  /** Called when the message has been shown long enough to be read. */
  done?: () => void;
}

/** How long a message takes to appear, and how long it then stays at least, in seconds. */
const [RISE_SECONDS, STAY_SECONDS] = [0.3, 3];
/** How far a message moves up while it appears. */
const RISE_DISTANCE = 100;
/** Distance from the lower edge of the screen to the center of the message. */
const BOTTOM_MARGIN = 32;

const layout = screen({
  'background@': screen({}),
  'root@': darkPanel(
    { size: [620, 56], radius: 28, hidden: true },
    { 'desc@Label': text('', { size: [580, 44], fit: 'shrink', fontSize: 28, weight: 700, color: INK.cream }) },
  ),
  'root_1@': image('art://item-shuffle', { size: [150, 150], hidden: true }),
});

/** Shows messages over or below the tiles. */
@window('ui_c10ttl://c10ttlTips', layout)
export class c10ttlTips extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.background.addComponent(BlockInput);
  }

  /** Shows a message. If it is empty, shows that the tiles are being shuffled and blocks taps on them. */
  override reload(message = '', options: MessageOptions = {}): void {
    const { root: messagePanel, root_1: shuffleIcon } = this;
    stopTweens(messagePanel);
    stopTweens(shuffleIcon);

    const isShuffling = !message;
    messagePanel.active = !isShuffling;
    shuffleIcon.active = isShuffling;
    this.background.component(BlockInput)!.enabled = isShuffling;

    if (isShuffling) this.animateShuffling();
    else this.showMessage(message, options);
  }

  private animateShuffling(): void {
    this.root_1.angle = 0;
    tween(this.root_1).by(0.8, { angle: -360 }, { ease: 'sineInOut' }).forever().start();
  }

  private showMessage(message: string, { isShort = false, isBelow = isShort, done: onRead }: MessageOptions): void {
    this.set_tips_desc(message);

    // The message rises to the middle of the screen, which is at 0, or to the lower edge.
    const lowerEdge = -transformOf(this.node).height / 2;
    const finalY = isBelow ? lowerEdge + BOTTOM_MARGIN : 0;
    this.root.y = finalY - RISE_DISTANCE;
    tween(this.root)
      .to(RISE_SECONDS, { y: finalY }, { ease: 'sineIn' })
      .delay(STAY_SECONDS)
      .call(() => {
        onRead?.();
        if (isShort) this.hide();
      })
      .start();
  }

  set_tips_desc(message: string): void {
    if (message) this.desc.text = message;
  }

  override onPlayHideEnd(): void {
    for (const part of [this.root, this.root_1]) stopTweens(part);
  }
}
