/*
 * Builds the phone login dialog and turns its two inputs into one login request. The login button
 * and Enter both lead to `login`, which reads the fields once and either shows their fault or
 * closes the form and calls the login service.
 */
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { LoginMethod } from '../../net/login/channels.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { btn, closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { phoneFields } from '../widgets/PhoneFields.ts';

const layout = dialog(
  { size: [640, 420], title: '手机登录', staysOpen: true },
  {
    'phone@PhoneFields': phoneFields({ at: [0, 30] }),
    'btnOK@': btn('登录', { at: [0, -120], size: [240, 72] }),
    'btnClose@': closeBtn(),
  },
);

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiPhoneLogin: uiPhoneLogin;
  }
}

/** Signs in with a mobile number and the code sent to it. */
@window('hall_start://uiPhoneLogin', layout)
export class uiPhoneLogin extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    // Looks up `hub.loginService` at each send, so the service may be set or replaced after
    // `init`.
    this.phone.send = (...args) => hub.loginService.requestSMS(...args);
    UIEventListener.Get(this.btnOK).Click(() => this.login());
    this.phone.entered.on(() => UIEventListener.Get(this.btnOK).click());
  }

  override reload(): void {
    this.phone.clear();
  }

  private login(): void {
    const { tel, code: telCode, fault } = this.phone;
    // Returning here keeps the form open with its input, so the player can correct it.
    if (fault) {
      hub.UiToast.showToast(fault, 1.5);
      return;
    }

    hub.uiManager.HideFrm('UiPreload');
    hub.uiManager.HideFrm('uiPhoneLogin');
    hub.loginService.call_login({ tel, telCode, loginMethod: LoginMethod.PHONE });
  }
}
