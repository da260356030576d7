import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { screen, title } from '../../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { commandsOf } from './pageCommands.ts';
import { LOAD_FAILED, page, pageBackground } from './pageParts.ts';
import { serviceLink } from './service.ts';

const layout = screen({
  ground: pageBackground(),
  head: title('在线客服', { edge: { top: 10 }, fontSize: 34 }),
  'webView@WebView': page(),
  'btnBack@': closeOnTap(btn('返回', { edge: { left: 24, top: 8 }, size: [120, 46], color: 'paper', hidden: true })),
  'nodeExit@': closeOnTap(roundBtn('art://glyph-close', { edge: { right: 24, top: 8 }, size: [48, 48] })),
});

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiHtml: UiHtml;
  }
}

/** Commands sent by the web page that contains the chat with customer service. */
const PageCommand = {
  HAS_OWN_BACK_BUTTON: 'changeSuccess',
  SHOW_BACK_BUTTON: 'chuangjianButton',
  CLOSE: 'onKefuClose',
};

/** The chat with customer service. It continues where the player left it when the window opens again. */
@window('hall_web://UiHtml', layout)
export class UiHtml extends formOf(layout) {
  /** Whether the page has its own button for leaving. */
  haveChangeSuccess = false;

  override init(node: Node): void {
    super.init(node);
    this.webView.lasting = true;
    this.webView.failed.on(() => {
      this.webView.url = '';
      hub.UiToast.showToast(LOAD_FAILED);
    });

    this.webView.commands.on((data) => {
      for (const name of commandsOf(data)) this.handleCommand(name);
    });
  }

  override reload(): void {
    this.webView.url ||= serviceLink();
  }

  /** Discards the chat when the account changes, because the next player must not see it. */
  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    this.webView.url = '';
    this.haveChangeSuccess = false;
    this.btnBack.active = false;
  }

  /** Handles a command of the page. The window's own back button is only needed as long as the page has none. */
  private handleCommand(command: string): void {
    if (command === PageCommand.HAS_OWN_BACK_BUTTON) {
      this.haveChangeSuccess = true;
      this.btnBack.active = false;
    }
    if (command === PageCommand.SHOW_BACK_BUTTON) this.btnBack.active = !this.haveChangeSuccess;
    if (command === PageCommand.CLOSE) this.hide();
  }
}
