import { stopTweens, tween } from '../../engine/tween.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen, title } from '../../ui/kit/elements/basic.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameStartAction: uigameStartAction;
  }
}

export const bannerLayout = screen({
  'root@': image('art://ribbon-red', { at: [0, 60] }),
  'words@Label': title('对局开始', { at: [0, 60], fontSize: 48, spacing: 8 }),
});

/** Base class of windows that announce a start, such as that of a hand, on a ribbon across the screen. */
export abstract class StartBanner extends formOf(bannerLayout) {
  /** Shows a ribbon that announces something for a moment, and calls `onEnd` after it has disappeared. */
  protected announce(onEnd: () => void): void {
    stopTweens(this.node);
    this.node.opacity = 255;

    // The ribbon unrolls from its middle.
    this.root.setScale(0, 1, 1);
    tween(this.root).to(0.25, { scaleX: 1 }, { ease: 'backOut' }).start();

    tween(this.node)
      .delay(1.1)
      .to(0.2, { opacity: 0 })
      .call(() => {
        this.hide();
        onEnd();
      })
      .start();
  }

  /** If the ribbon is hidden early, `onEnd` isn't called. */
  override onPlayHideEnd(): void {
    stopTweens(this.node);
  }
}

/** Announces the start of a hand. */
@window('ui_game_base://uigameStartAction', bannerLayout)
export class uigameStartAction extends StartBanner {
  override reload(_uids: number[] = [], onEnd: () => void = () => {}): void {
    this.announce(onEnd);
  }
}
