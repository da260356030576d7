import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { LoginMethod } from '../../net/login/channels.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { text } from '../../ui/kit/elements/basic.ts';
import { btn, closeBtn, lettering } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { input } from '../../ui/kit/elements/inputs.ts';
import { codeFault, phoneFault } from './phoneRules.ts';

const layout = dialog(
  { size: [640, 420], title: '手机登录', stays: true },
  {
    'editPhone@EditBox': input({
      at: [0, 70],
      size: [520, 58],
      placeholder: '请输入手机号',
      kind: 'number',
      maxLength: 13,
    }),
    'editCode@EditBox': input({
      at: [-90, -10],
      size: [340, 58],
      placeholder: '请输入验证码',
      kind: 'number',
      maxLength: 8,
    }),
    'btnSend@': btn('获取验证码', { color: 'jade', at: [175, -10], size: [170, 58], fontSize: 24 }),
    'btnTick@': btn(
      '',
      { color: 'off', at: [175, -10], size: [170, 58] },
      {
        'tickLabel@Label': text('', { ...lettering('off', 22), at: [0, 2] }),
      },
    ),
    'btnOK@': btn('登录', { at: [0, -120], size: [240, 72] }),
    'btnClose@': closeBtn(),
  },
);

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiPhoneLogin: uiPhoneLogin;
  }
}

const WAIT = 60;
const toast = (words: string) => hub.UiToast.showToast(words, 1.5);

/** Signs in with a mobile number and the code sent to it. */
@window('hall_start://uiPhoneLogin', layout)
export class uiPhoneLogin extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btnSend).Click(() => this.sendCode());
    UIEventListener.Get(this.btnOK).Click(() => this.login());
  }

  override reload(): void {
    this.editPhone.text = this.editCode.text = '';
    this.stopCutTime();
  }

  @listen_method(EventName.on_tcp_login_success)
  stopCutTime(): void {
    this.tickLabel.unscheduleAll();
    this.btnSend.active = true;
    this.btnTick.active = false;
    this.tick(WAIT);
  }

  /** Counts on the server's time, so that a pause doesn't lengthen it. */
  startCutTime(seconds: number): void {
    const end = globalData.getServerTime() / 1000 + seconds;
    this.btnSend.active = false;
    this.btnTick.active = true;
    this.tick(seconds);
    this.tickLabel.unscheduleAll();
    this.tickLabel.schedule(() => {
      const left = end - globalData.getServerTime() / 1000;
      if (left < 0) this.stopCutTime();
      else this.tick(Math.floor(left));
    }, 1);
  }

  private tick(seconds: number): void {
    this.tickLabel.text = `倒计时(${seconds})`;
  }

  private sendCode(): void {
    const tel = this.editPhone.text;
    const fault = phoneFault(tel);
    if (fault) {
      toast(fault);
      return;
    }
    const sent = () => {
      toast('验证码发送成功');
      this.startCutTime(WAIT);
    };
    hub.loginService.requestSMS(tel, sent, () => toast('验证码发送失败'));
  }

  private login(): void {
    const [tel, telCode] = [this.editPhone.text, this.editCode.text];
    const fault = phoneFault(tel) || codeFault(telCode);
    if (fault) {
      toast(fault);
      return;
    }
    hub.uiManager.HideFrm('UiPreload');
    hub.uiManager.HideFrm('uiPhoneLogin');
    hub.loginService.call_login({ tel, telCode, loginMethod: LoginMethod.PHONE });
  }
}
