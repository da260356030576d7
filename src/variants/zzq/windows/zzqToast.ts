/*
 * Shows a line of text on a dark panel that fades in, waits, then rises while fading out and
 * closes itself. `showToast` hands the words and the time to `reload`, which starts the sequence
 * from the beginning on each call.
 */
import { stopTweens, tween } from '../../../engine/tween.ts';
import { hub } from '../../../hub.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { screen, text } from '../../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    zzqToast: zzqToast;
  }
}

const layout = screen({
  'root@': darkPanel(
    { size: [560, 64], radius: 22 },
    { 'desc@Label': text('', { fontSize: 26, weight: 700, color: INK.cream, size: [520, 40], fit: 'shrink' }) },
  ),
});

/** Short message in the middle of the market, where there is no other text. */
@window('ui_zzq://zzqToast', layout)
export class zzqToast extends formOf(layout) {
  static showToast(words: string, seconds = 1): void {
    showForm('zzqToast', words, seconds);
  }

  /** Unused so far; for messages that have to disappear early. */
  static hideToast(): void {
    hub.uiManager.HideFrm('zzqToast');
  }

  override reload(words: string, seconds = 1): void {
    const { root } = this;
    this.desc.text = words;
    // A sequence still running from an earlier message would go on to hide the form under the new
    // one. It may also have moved and faded the panel, hence the reset below.
    stopTweens(root);
    root.setPosition(0, 0);
    root.opacity = 1;
    tween(root)
      .to(0.2, { opacity: 255 })
      .delay(0.2 + seconds)
      .to(0.4, { y: 70, opacity: 0 })
      .call(() => this.hide())
      .start();
  }
}
