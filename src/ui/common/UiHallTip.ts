import { countDown } from '../../engine/countDown.ts';
import type { RichText } from '../../engine/widgets/RichText.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { window } from '../forms/UI_CONFIG.ts';
import { dim, rich, screen, text } from '../kit/elements/basic.ts';
import { closeBtn } from '../kit/elements/buttons.ts';
import { changingTitle } from '../kit/elements/dialog.ts';
import { scroll } from '../kit/elements/scroll.ts';
import { panel } from '../kit/elements/surfaces.ts';
import { INK } from '../kit/palette.ts';
import { solidColor } from '../kit/skins/parts.ts';
import { Answer, questionButtons, questionFormOf } from './QuestionForm.ts';

const MESSAGE_SIZE = [540, 178] as const;
const message = { size: MESSAGE_SIZE, fit: 'wrap', fontSize: 26 } as const;

export const hallTipLayout = screen({
  'background@Sprite': dim(),
  'root@': panel(
    { size: [640, 420], title: '' },
    {
      'title@Label': changingTitle(420),
      'message@ScrollView': scroll(
        { at: [0, 24], size: MESSAGE_SIZE },
        {
          'lbmsg@RichText': rich('', message),
          'matchlbmsg@RichText': rich('', { ...message, align: 'left' }),
        },
      ),
      'vipLabel@Label': text('', { at: [0, -82], fontSize: 20, color: INK.warning, hidden: true }),
      'timesLabel@Label': text('', { at: [0, -82], fontSize: 22, color: INK.second, hidden: true }),
      buttons: questionButtons(-140),
      'btnClose@': closeBtn(),
    },
  ),
});

declare module '../forms/Forms.ts' {
  interface Forms {
    UiHallTip: UiHallTip;
  }
}

/** The general question dialog. Call `show()` first, then set the texts and listeners. */
@window('ui_common://UiHallTip', hallTipLayout)
export class UiHallTip extends questionFormOf(hallTipLayout) {
  protected readonly messageColor: string = '#3e5692';

  override initUi(): void {
    super.initUi();
    this.vipLabel.node.active = false;
  }

  /** Shows a text in the dialog's color. If `raw` is set, only the text's own tags determine its colors. */
  setMessage(text?: string, raw = false, align: RichText['align'] = 'center'): void {
    if (!text) return;

    // There is one label for centered texts, and one for all others.
    this.lbmsg.text = '';
    this.matchlbmsg.text = '';
    const label = align === 'center' ? this.lbmsg : this.matchlbmsg;
    label.align = align;
    label.text = raw ? text : `<color=${this.messageColor}>${text}</c>`;

    // A short text is placed in the middle. A long one can be scrolled.
    const [, visibleHeight] = MESSAGE_SIZE;
    const contentHeight = Math.max(visibleHeight, transformOf(label.node).height);
    transformOf(this.message.content!).height = contentHeight;
    label.node.y = -contentHeight / 2;
    this.message.scrollToTop();
  }

  /** If `seconds` is given, a countdown starts. When it ends, the confirm button's listener is called. */
  override setBtnText(ok?: string, cancel?: string, seconds = 0): void {
    super.setBtnText(ok, cancel);
    this.showTimeLabel(ok ? seconds : 0);
  }

  /** Starts a countdown, after which the question is confirmed. With 0, only ends a previous one. */
  showTimeLabel(seconds: number): void {
    const label = this.timesLabel;
    label.unscheduleAll();
    label.node.active = seconds > 0;
    if (seconds <= 0) return;

    const showSeconds = (secondsLeft: number) => {
      label.text = `倒计时：${secondsLeft}`;
    };
    countDown(label, seconds, showSeconds, () => this.okcallback?.(Answer.OK));
  }

  /**
   * Shows which VIP level the player would reach with a purchase of this many yuan. Shows nothing if the level would
   * stay the same.
   */
  async showVipLabel(yuan: number): Promise<void> {
    const isCurrent = this.trackOpening();
    const text = await hub.vipManager.getUpgradeText(yuan);
    if (!isCurrent()) return;
    this.vipLabel.text = text;
    this.vipLabel.node.active = !!text;
  }

  showbackground(): void {
    this.background.picture = solidColor('#000000');
  }

  protected override dropCallbacks(): void {
    super.dropCallbacks();
    this.showTimeLabel(0);
  }
}
