/*
 * Defines a question dialog with a location picture and a message that callers set through
 * `setMessage`. Both ways of ending it, hiding and unloading, run the base class's step first and
 * then tell `hub.miniGame` to hide the settings button, which isn't part of this layout.
 */
import { hub } from '../../../hub.ts';
import { questionButtons, questionFormOf } from '../../../ui/common/QuestionForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { image, text, title } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';

const layout = dialog(
  { size: [640, 370], title: '', staysOpen: true },
  {
    'title@Label': title('温馨提示', { at: [0, 147], spacing: 4 }),
    picture: image('art://glyph-location', { at: [-232, 20], size: [84, 84], color: '#CF2F2C' }),
    'lbmsg@Label': text('', { at: [50, 20], size: [440, 150], fit: 'wrap', align: 'left', fontSize: 26 }),
    buttons: questionButtons(-116),
    'btnClose@': closeBtn(),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UigpsTip: UigpsTip;
  }
}

/**
 * Asks for access to the player's position. On the mini-game platform, a native button that opens the platform's
 * settings may cover the confirm button.
 */
@window('hall_popups://UigpsTip', layout)
export class UigpsTip extends questionFormOf(layout) {
  /**
   * Without a text, or with an empty one, the label keeps what it already shows.
   */
  setMessage(text?: string): void {
    if (text) this.lbmsg.text = text;
  }

  override hide(): void {
    super.hide();
    hub.miniGame.hidegpssetting();
  }

  /**
   * Repeats the cleanup of `hide`, so it doesn't depend on `hide` having run before the form is
   * unloaded.
   */
  override unload(): void {
    super.unload();
    hub.miniGame.hidegpssetting();
  }
}
