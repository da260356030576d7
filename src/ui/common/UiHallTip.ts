import { D, rowsOf } from '../../core/config/D.ts';
import type { Node } from '../../engine/Node.ts';
import type { RichText } from '../../engine/widgets/RichText.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../audio/AudioName.ts';
import { UIEventListener } from '../click/UIEventListener.ts';
import { window } from '../forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../forms/UiFrmBase.ts';
import { dim, rich, screen, text, title } from '../kit/elements/basic.ts';
import { btn, closeBtn, lettering } from '../kit/elements/buttons.ts';
import { scroll } from '../kit/elements/lists.ts';
import { live } from '../kit/elements/rows.ts';
import { panel } from '../kit/elements/surfaces.ts';
import { INK } from '../kit/palette.ts';
import { plain } from '../kit/skins/parts.ts';

const ROOM = [540, 190] as const;
const message = { size: ROOM, fit: 'wrap', fontSize: 26 } as const;

const layout = screen({
  'background@Sprite': dim(),
  'root@': panel(
    { size: [640, 420], title: '' },
    {
      'title@Label': title('温馨提示', { at: [0, 172], spacing: 4 }),
      'message@ScrollView': scroll(
        { at: [0, 30], size: ROOM },
        {
          'lbmsg@RichText': rich('', message),
          'matchlbmsg@RichText': rich('', { ...message, align: 'left' }),
        },
      ),
      'vipLabel@Label': text('', { at: [0, -82], fontSize: 20, color: INK.warning, hidden: true }),
      'timesLabel@Label': text('', { at: [0, -82], fontSize: 22, color: INK.second, hidden: true }),
      buttons: live(
        { at: [0, -140], layout: { kind: 'row', spacingX: 28 } },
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

declare module '../forms/Forms.ts' {
  interface Forms {
    UiHallTip: UiHallTip;
  }
}

/** Told 0 by the confirm button, 1 by cancel, 2 by the corner; whoever listens also hides the dialog. */
type Answer = ((button: number) => void) | null;

/** The one question dialog: `show()` first, then texts and listeners. */
@window('ui_common://UiHallTip', layout)
export class UiHallTip extends formOf(layout) {
  private okcallback: Answer = null;
  private nocallback: Answer = null;
  private closecallback: Answer = null;
  /** Counts questions: what is found out for one must not show with the next. */
  private asked = 0;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_max;
    UIEventListener.Get(this.btnok, false, true).Click(() => this.answer(this.okcallback, 0));
    UIEventListener.Get(this.btnno, false, true).Click(() => this.answer(this.nocallback, 1));
    UIEventListener.Get(this.btnClose, false, true).Click(() => this.answer(this.closecallback, 2), AudioName.btnclose);
  }

  override reload(): void {
    this.forget();
    this.initUi();
  }

  initUi(): void {
    this.setCloseBtnShow(true);
    this.setTitle('温馨提示');
    this.setBtnText('确定', '取消');
    this.vipLabel.node.active = false;
  }

  setTitle(text?: string): void {
    if (text) this.title.text = text;
  }

  /** Unless `raw`, the text gets the dialog's colour. */
  setMessage(text?: string, raw = false, align: RichText['align'] = 'center'): void {
    if (!text) return;
    this.lbmsg.text = this.matchlbmsg.text = '';
    const field = align === 'center' ? this.lbmsg : this.matchlbmsg;
    field.align = align;
    field.text = raw ? text : `<color=#3e5692>${text}</c>`;
    const height = Math.max(ROOM[1], sizeOf(field.node).height);
    sizeOf(this.message.content!).height = height;
    field.node.y = -height / 2;
    this.message.scrollToTop();
  }

  /** A button without text is hidden; the seconds count down to the confirm button. */
  setBtnText(ok?: string, cancel?: string, seconds = 0): void {
    this.btnok.active = !!ok;
    if (ok) this.okLab.text = ok;
    this.showTimeLabel(ok ? seconds : 0);
    this.btnno.active = !!cancel;
    if (cancel) this.noLab.text = cancel;
  }

  showTimeLabel(seconds: number): void {
    const label = this.timesLabel;
    label.unscheduleAll();
    label.node.active = seconds > 0;
    if (seconds <= 0) return;
    let left = seconds;
    label.text = `倒计时：${left}`;
    label.schedule(
      () => {
        if (--left > 0) label.text = `倒计时：${left}`;
        else this.okcallback?.(0);
      },
      1,
      seconds,
    );
  }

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

  /** Says which VIP level a purchase of that many yuan would bring. */
  async showVipLabel(yuan: number): Promise<void> {
    const { asked } = this;
    const user = await hub.userManager.getMyHallUserInfo();
    if (!user || !this.isValid || asked !== this.asked) return;
    const now = D.vipGrow[user.vip_level];
    const exp = user.vip_exp + 100 * yuan;
    const reached =
      rowsOf(D.vipGrow)
        .filter((row) => row.vipValue <= exp)
        .at(-1) ?? now;
    this.vipLabel.node.active = !!reached && reached !== now;
    if (reached)
      this.vipLabel.text = `本次消费可升级至贵族${reached.vipLevel + 1}，购买礼包加送${reached.vipPowerInfo[3]}`;
  }

  showbackground(): void {
    this.background.picture = plain('#000000');
  }

  override hide(): void {
    // First: who hears of the closing may ask the next question at once.
    this.forget();
    this.showTimeLabel(0);
    super.hide(false);
  }

  getOkbtn(): Node {
    return this.btnok;
  }

  getcanclebtn(): Node {
    return this.btnno;
  }

  /** Who asked before gets no answer to a newer question. */
  private forget(): void {
    this.asked++;
    this.okcallback = this.nocallback = this.closecallback = null;
  }

  private answer(listener: Answer, button: number): void {
    if (listener) listener(button);
    else this.hide();
  }
}
