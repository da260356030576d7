import { md5 } from 'js-md5';
import { AppConfig } from '../../../core/config/AppConfig.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { Base64Util } from '../../../core/text/Base64Util.ts';
import { env } from '../../../engine/env.ts';
import { log } from '../../../engine/log.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import type { Form } from '../../../net/http/HttpHelper.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { screen } from '../../../ui/kit/elements/basic.ts';
import { roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { openPage } from '../../start/openPage.ts';
import { commandsOf } from './pageCommands.ts';
import { LOAD_FAILED, page, pageBackground } from './pageParts.ts';

declare module '../../../core/events/Events.ts' {
  interface Events {
    closeUnregister: [];
  }
}

const layout = screen({
  ground: pageBackground(),
  'webview@WebView': page(),
  'btnClose@': closeOnTap(roundBtn('art://glyph-close', { edge: { right: 24, top: 8 }, size: [48, 48] })),
});

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiwebview: uiwebview;
  }
}

/** Values of `platform` in the address of an account page: whether the page is opened in a browser or in the app. */
const Platform = { BROWSER: '1', APP: '2' };

/** Returns the address of a page of the account service, signed for the current player. */
function signedAddress(address: string, fields: Form = {}): string {
  const allFields: Form = {
    ...fields,
    user_id: `${globalData.myUid}`,
    platform: env.browser ? Platform.BROWSER : Platform.APP,
  };
  return hub.httpHelper.getUrl(address, { ...allFields, sign: signatureOf(allFields) });
}

/**
 * Signs the fields in the address of an account page. Fewer characters are escaped here than for requests to the HTTP
 * API.
 */
function signatureOf(fields: Form): string {
  const names = Object.keys(fields).sort();
  const values = names.map((name) => encodeURIComponent(`${fields[name]}`).toLowerCase());
  return md5(Base64Util.base64_encode(values.join('') + AppConfig.HTTPKEY)).toUpperCase();
}

/** Shows a page of the account service, which can close the window or report that the account is being canceled. */
@window('hall_web://uiwebview', layout)
export class uiwebview extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.webview.failed.on(() => {
      this.webview.url = '';
      hub.UiToast.showToast(LOAD_FAILED);
    });

    this.webview.commands.on((data) => {
      for (const name of commandsOf(data)) this.handleCommand(name);
    });
  }

  override reload(address?: string, fields?: Form): void {
    if (!address) {
      this.hide();
      return;
    }

    const pageAddress = signedAddress(address, fields);
    if (env.miniGame) {
      // A mini-game can't show web pages, so the player gets the address for a browser instead.
      openPage(pageAddress);
      this.hide();
      return;
    }

    this.webview.url = pageAddress;
  }

  /** Unloads the page, because another player may be the next to open the window. */
  override onDisable(): void {
    this.webview.url = '';
  }

  private handleCommand(command: string): void {
    if (command === 'closeUnregister') {
      eventMananger.sendEvent(EventName.closeUnregister);
      this.hide();
      return;
    }

    if (command === 'close') this.hide();
    else log.debug('unknown command of a page', command);
  }
}
