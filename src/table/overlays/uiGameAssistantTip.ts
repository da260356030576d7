import { D } from '../../core/config/D.ts';
import { hub } from '../../hub.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen, text } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGameAssistantTip: uiGameAssistantTip;
  }
}

const layout = screen({
  'root@': darkPanel(
    { at: [-430, -40], size: [230, 84] },
    {
      'assistant@Sprite': image(null, { at: [-70, 0], size: [68, 68] }),
      'assistantNick@Label': text('', { at: [-26, 16], anchor: [0, 0.5], fontSize: 24, weight: 700, color: INK.cream }),
      words: text('推荐打这张', { at: [-26, -16], anchor: [0, 0.5], fontSize: 22, color: INK.sum }),
    },
  ),
});

/** Tip that shows which of the player's assistants recommends a discard. */
@window('ui_game_base://uiGameAssistantTip', layout)
export class uiGameAssistantTip extends formOf(layout) {
  override reload({ assistantId }: { assistantId: number }): void {
    this.unscheduleAll();

    const row = D.assistant[assistantId];
    if (!row) {
      this.hide();
      return;
    }

    this.assistantNick.text = `${row.name}:`;
    // While another portrait loads, the last assistant's one is hidden.
    void hub.util_ui.setStatic(this.assistant, { url: row.avatar }, null);
  }

  /** Hides the tip after this number of seconds. With a negative number, it stays open. */
  setAutoHide(seconds: number): void {
    if (seconds >= 0) this.scheduleOnce(() => this.hide(), seconds);
  }
}
