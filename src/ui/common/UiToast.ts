import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { BlockInput } from '../../engine/widgets/BlockInput.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { showForm } from '../forms/showForm.ts';
import { window } from '../forms/UI_CONFIG.ts';
import { formOf } from '../forms/UiFrmBase.ts';
import { screen, text } from '../kit/elements/basic.ts';
import { darkPanel } from '../kit/elements/surfaces.ts';
import { INK } from '../kit/palette.ts';

/** Maximum width of a line. Longer texts are wrapped. */
const MAX_WIDTH = 840;
/** Height at which toasts appear while a popup shows rewards in the middle of the screen. */
const BELOW_POPUP_Y = -326;
/** How far a toast drifts up while it fades out. */
const DRIFT = 100;

const layout = screen({
  'mask@': screen({}, { hidden: true }),
  'root@': darkPanel(
    { size: [400, 58], radius: 28 },
    {
      'desc@Label': text('', { color: INK.cream }),
    },
  ),
});

declare module '../forms/Forms.ts' {
  interface Forms {
    UiToast: UiToast;
  }
}
declare module '../../hub.ts' {
  interface Hub {
    UiToast: typeof UiToast;
  }
}

/** Shows a short text in the middle of the screen that drifts up and fades out. */
@window('ui_common://UiToast', layout)
export class UiToast extends formOf(layout) {
  /** `done` is only called if the toast was shown to its end. */
  static showToast(text: string, seconds = 1, done: (() => void) | null = null): void {
    showForm('UiToast', text, seconds, done);
  }

  static hideToast(): void {
    hub.uiManager.HideFrm('UiToast');
  }

  override init(node: Node): void {
    super.init(node);
    this.mask.addComponent(BlockInput);
  }

  override reload(text: string, seconds = 1, done: (() => void) | null = null): void {
    stopTweens(this.root);
    this.unscheduleAll();
    this.showText(text);
    this.root.opacity = 1;
    this.mask.active = false;

    // A toast below a popup stays in place, because it would drift over the popup's buttons.
    const isBelowPopup = isPopupShown();
    this.root.setPosition(0, isBelowPopup ? BELOW_POPUP_Y : 0);
    void this.fadeInAndOut(seconds, isBelowPopup ? 0 : DRIFT, done);
  }

  /** Shows the text, in several lines if it is long, and resizes the panel around it. */
  private showText(text: string): void {
    // The label gets the size of the text.
    this.desc.assign({ text, fit: 'free' });

    const label = transformOf(this.desc.node);
    if (label.width > MAX_WIDTH) {
      // The label keeps the maximum width, and gets the height of the wrapped text.
      label.width = MAX_WIDTH;
      this.desc.fit = 'wrap';
    }

    transformOf(this.root).setSize(Math.max(240, label.width + 72), label.height + 24);
  }

  /** Sets whether touches are blocked while the toast is shown. */
  showMask(isBlocking = false): void {
    this.mask.active = isBlocking;
  }

  /**
   * Shows the toast for this many seconds, then lets it drift up and fade out. If the toast is hidden or replaced early,
   * `waitForSeconds` never resolves, so `done` isn't called.
   */
  private async fadeInAndOut(seconds: number, drift: number, done: (() => void) | null): Promise<void> {
    const isCurrent = this.trackOpening();

    tween(this.root).to(0.2, { opacity: 255 }).start();
    await this.waitForSeconds(0.2);

    await this.waitForSeconds(seconds);

    tween(this.root).by(0.4, { y: drift, opacity: -255 }).start();
    await this.waitForSeconds(0.4);

    done?.();
    // Stays open if `done` has shown the next toast.
    if (isCurrent()) this.hide();
  }
}

/** True if a popup from the queue is shown or about to open. Before the login there is no queue. */
const isPopupShown = () => !!hub.userManager?.funcList.length;
