/*
 * Runs a partner's game in an embedded page below a narrow bar. Opening the window loads the
 * address given to reload, and the hall is muted once the page reports that it has loaded. The
 * page can send commands to close the window or open a payment page, while the player leaves
 * through a question in the bar. However the window closes, onDisable restores the sound and
 * unloads the game.
 */
import type { Node } from '../../../engine/Node.ts';
import { speaker } from '../../../engine/sound/speaker.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, screen, text } from '../../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { openPage } from '../../start/openPage.ts';
import { parseGameCommand, paymentUrl } from './pageCommands.ts';
import { LOAD_FAILED, page, pageBackground } from './pageParts.ts';

const layout = screen({
  ground: pageBackground(),
  'webview@WebView': page(),
  'btnExit@': closeOnTap(roundBtn('art://glyph-exit', { edge: { left: 24, top: 8 }, size: [48, 48] })),
  // The question is placed above the embedded page, because the page would cover any dialog.
  'question@': group(
    { edge: { top: 8 }, size: [700, 48], hidden: true },
    {
      text: text('你要退出游戏吗？', { at: [-200, 0], color: INK.cream }),
      'btnStay@': btn('取消', { at: [30, 0], size: [130, 46], color: 'jade' }),
      'btnLeave@': btn('退出', { at: [180, 0], size: [130, 46] }),
    },
  ),
});

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiThirdH5Game: uiThirdH5Game;
  }
}

/** Shows a partner's game in an embedded page. The hall is silent while it runs. */
@window('hall_web://uiThirdH5Game', layout)
export class uiThirdH5Game extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btnExit).Click(() => this.setQuestionVisible(true));
    UIEventListener.Get(this.btnStay).Click(() => this.setQuestionVisible(false));
    UIEventListener.Get(this.btnLeave).Click(() => this.leave(), AudioName.btnclose);
    // Muting waits for this signal, so the hall can still be heard while the page is loading.
    this.webview.loaded.on(() => {
      speaker.isMuted = true;
    });

    // A page that can't be loaded leaves nothing to play, so the window closes and the message
    // appears over the hall.
    this.webview.failed.on(() => {
      this.leave();
      hub.UiToast.showToast(LOAD_FAILED);
    });
    this.webview.commands.on((data) => this.handleCommand(data));
  }

  /**
   * Hides the question first, so that a newly loaded game doesn't start with it open. Without an
   * address, the page stays empty.
   */
  override reload(address = ''): void {
    this.setQuestionVisible(false);
    this.webview.url = address;
  }

  override onDisable(): void {
    // The speaker is shared with the hall, which would stay silent after the game without this
    // line.
    speaker.isMuted = false;
    this.webview.url = '';
  }

  /**
   * Messages that aren't commands give null and match neither name, so they are ignored.
   */
  private handleCommand(data: unknown): void {
    const command = parseGameCommand(data);
    if (command?.name === 'close_webview') this.leave();
    if (command?.name === 'pay') {
      const address = paymentUrl(command.query);
      if (address) openPage(address);
    }
  }

  private setQuestionVisible(isVisible: boolean): void {
    this.question.active = isVisible;
  }

  private leave(): void {
    hub.uiManager.closeFrm('uiThirdH5Game');
  }
}
