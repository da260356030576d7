/*
 * Shows a dialog with a message, up to two buttons and a close button, and reports the player's
 * choice to listeners set from outside. Each of the three controls has its own listener, and
 * `answer` either passes the choice on or, without a listener, just hides the dialog. Listeners
 * last for one opening, because `hide` clears them. Closing also withdraws the platform's settings
 * button, which isn't part of this window's nodes.
 */
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { dim, image, screen, text, title } from '../../ui/kit/elements/basic.ts';
import { btn, closeBtn, lettering } from '../../ui/kit/elements/buttons.ts';
import { live } from '../../ui/kit/elements/rows.ts';
import { panel } from '../../ui/kit/elements/surfaces.ts';

const layout = screen({
  background: dim(),
  'root@': panel(
    { size: [640, 370], title: '' },
    {
      'title@Label': title('温馨提示', { at: [0, 147], spacing: 4 }),
      picture: image('art://glyph-location', { at: [-232, 20], size: [84, 84], color: '#CF2F2C' }),
      'lbmsg@Label': text('', { at: [50, 20], size: [440, 150], fit: 'wrap', align: 'left', fontSize: 26 }),
      buttons: live(
        { at: [0, -116], layout: { spacingX: 28 } },
        {
          'btnno@': btn(
            '',
            { color: 'jade', size: [200, 68] },
            { 'noLab@Label': text('取消', { ...lettering('jade', 30), at: [0, 3] }) },
          ),
          'btnok@': btn(
            '',
            { size: [200, 68] },
            { 'okLab@Label': text('确定', { ...lettering('gold', 30), at: [0, 3] }) },
          ),
        },
      ),
      'btnClose@': closeBtn(),
    },
  ),
});

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UigpsTip: UigpsTip;
  }
}

/** Told 0 by the confirm button, 1 by cancel, 2 by the corner; whoever listens also hides the dialog. */
type Answer = ((button: number) => void) | null;

/** Asks for the player's position. A button of the platform, which opens its settings, may lie over the first one. */
@window('hall_popups://UigpsTip', layout)
export class UigpsTip extends formOf(layout) {
  /**
   * While a listener is null, its control simply closes the dialog.
   */
  private okcallback: Answer = null;
  private nocallback: Answer = null;
  private closecallback: Answer = null;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_max;
    UIEventListener.Get(this.btnok, false, true).Click(() => this.answer(this.okcallback, 0));
    UIEventListener.Get(this.btnno, false, true).Click(() => this.answer(this.nocallback, 1));
    UIEventListener.Get(this.btnClose, false, true).Click(() => this.answer(this.closecallback, 2), AudioName.btnclose);
  }

  /**
   * Restores the standard title, buttons and close button, so callers have to make their own
   * changes afterwards. The message isn't reset here and has to be set for each use.
   */
  override reload(): void {
    this.setCloseBtnShow(true);
    this.setTitle('温馨提示');
    this.setBtnText('确定', '取消');
  }

  /**
   * An empty or missing text keeps the current title. `setMessage` treats its text in the same
   * way.
   */
  setTitle(text?: string): void {
    if (text) this.title.text = text;
  }

  setMessage(text?: string): void {
    if (text) this.lbmsg.text = text;
  }

  /** A button without text is hidden. */
  setBtnText(ok?: string, cancel?: string): void {
    // Each call decides on both buttons: `setBtnText('确定')` shows the first and hides the second,
    // even if that was visible before.
    this.btnok.active = !!ok;
    if (ok) this.okLab.text = ok;
    this.btnno.active = !!cancel;
    if (cancel) this.noLab.text = cancel;
  }

  /**
   * Replaces the former listener, and null brings back the plain closing. The same holds for the
   * two setters below.
   */
  setOkClickListener(listener: Answer): void {
    this.okcallback = listener;
  }

  setCancelClickListener(listener: Answer): void {
    this.nocallback = listener;
  }

  setCloseBtnFunc(listener: Answer): void {
    this.closecallback = listener;
  }

  setCloseBtnShow(on: boolean): void {
    this.btnClose.active = on;
  }

  /**
   * Clears the listeners so that a later use of the same dialog can't call those of an earlier
   * one. They have to be set again for each opening.
   */
  override hide(): void {
    super.hide(false);
    this.okcallback = this.nocallback = this.closecallback = null;
    hub.miniGame.hidegpssetting();
  }

  /**
   * Withdraws the platform's button here too, so that its removal doesn't depend on `hide` having
   * run first.
   */
  override unload(): void {
    super.unload();
    hub.miniGame.hidegpssetting();
  }

  getOkbtn(): Node {
    return this.btnok;
  }

  getcanclebtn(): Node {
    return this.btnno;
  }

  /**
   * A listener takes over the closing as well: if it doesn't hide the dialog, the dialog stays
   * open and can be answered again.
   */
  private answer(listener: Answer, button: number): void {
    if (listener) listener(button);
    else this.hide();
  }
}
