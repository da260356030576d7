import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { codeError, phoneError } from '../../core/tools/phoneRules.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import { Component } from '../../engine/Component.ts';
import { registerClass } from '../../engine/registry.ts';
import { Signal } from '../../engine/Signal.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { group, text, withComponent } from '../../ui/kit/elements/basic.ts';
import { btn, plateTextStyle } from '../../ui/kit/elements/buttons.ts';
import { input } from '../../ui/kit/elements/inputs.ts';
import { type FieldsOf, fieldsOf, type NodeProps } from '../../ui/kit/layout.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    PhoneFields: PhoneFields;
  }
}

/** Requests a verification code for the phone number, and reports whether it was sent. */
type Send = (tel: string, onSent: () => void, onFailed: () => void) => void;

const RESEND_SECONDS = 60;
const toast = (message: string) => hub.UiToast.showToast(message, 1.5);

const fields = group(
  {},
  {
    'editPhone@EditBox': input({
      at: [0, 40],
      size: [520, 58],
      placeholder: '请输入手机号',
      kind: 'number',
      maxLength: 13,
    }),
    'editCode@EditBox': input({
      at: [-90, -40],
      size: [340, 58],
      placeholder: '请输入验证码',
      kind: 'number',
      purpose: 'smsCode',
      maxLength: 8,
    }),
    'btnSend@': btn('获取验证码', { color: 'jade', at: [175, -40], size: [170, 58], fontSize: 24 }),
    'btnTick@': btn(
      '',
      { color: 'off', at: [175, -40], size: [170, 58] },
      { 'tickLabel@Label': text('', { ...plateTextStyle('off', 22), at: [0, 2] }) },
    ),
  },
);

/** Fields for a phone number and the code sent to it. The player can request a code once a minute. */
@registerClass('PhoneFields')
export class PhoneFields extends Component {
  /** Emitted when the player presses Enter in the field for the code. */
  readonly entered = new Signal();
  send: Send = () => {};
  private parts!: FieldsOf<typeof fields>;
  /**
   * True while a code is being requested. On a slow connection, a second tap would request another code and make the
   * first one invalid.
   */
  private isSending = false;

  override onLoad(): void {
    this.parts = fieldsOf(this.node, fields);
    EventHelper.listen(this);
    UIEventListener.Get(this.parts.btnSend).Click(() => this.sendCode());
    this.parts.editCode.entered.on(() => this.entered.emit());
    this.stopCutTime();
  }

  override onDestroy(): void {
    EventHelper.unlisten(this);
  }

  get tel(): string {
    return this.parts.editPhone.text;
  }

  get code(): string {
    return this.parts.editCode.text;
  }

  /** Error message for the number or the code; empty if both are valid. */
  get fault(): string {
    return phoneError(this.tel) || codeError(this.code);
  }

  clear(): void {
    this.isSending = false;
    this.parts.editPhone.text = '';
    this.parts.editCode.text = '';
    this.stopCutTime();
  }

  /** Ends the countdown, so that the player can request another code. */
  @listen_method(EventName.on_tcp_login_success)
  stopCutTime(): void {
    const { tickLabel, btnSend, btnTick } = this.parts;
    tickLabel.unscheduleAll();
    btnSend.active = true;
    btnTick.active = false;
  }

  /** Shows a countdown instead of the button. It uses server time, so that a pause of the app doesn't extend it. */
  startCutTime(seconds: number): void {
    const { tickLabel, btnSend, btnTick } = this.parts;
    const endTime = serverTime.now() / 1000 + seconds;

    btnSend.active = false;
    btnTick.active = true;

    const showSecondsLeft = () => {
      // Updates come slightly early or late. Rounded down, the time left would then skip numbers.
      const secondsLeft = Math.round(endTime - serverTime.now() / 1000);
      if (secondsLeft < 0) this.stopCutTime();
      else tickLabel.text = `倒计时(${secondsLeft})`;
    };

    tickLabel.unscheduleAll();
    tickLabel.schedule(showSecondsLeft, 1);
    showSecondsLeft();
  }

  private sendCode(): void {
    if (this.isSending) return;

    const fault = phoneError(this.tel);
    if (fault) {
      toast(fault);
      return;
    }

    const onSent = () => {
      this.isSending = false;
      toast('验证码发送成功');
      this.startCutTime(RESEND_SECONDS);
    };

    const onFailed = () => {
      this.isSending = false;
      toast('验证码发送失败');
    };

    this.isSending = true;
    this.send(this.tel, onSent, onFailed);
  }
}

/** Creates the fields, which together are 520 wide and 138 high. */
export const phoneFields = (place: NodeProps) => withComponent({ ...fields, place }, 'PhoneFields', PhoneFields);
