import { AppConfig } from '../../../core/config/AppConfig.ts';
import { D } from '../../../core/config/D.ts';
import { showNoReply } from '../../../core/tools/errorMessages.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import { showNotOpenYet } from '../../../core/tools/showNotOpenYet.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import { Api } from '../../../core/wire/httpCalls.ts';
import { clock } from '../../../engine/clock.ts';
import type { Node } from '../../../engine/Node.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { hub } from '../../../hub.ts';
import { callApi } from '../../../net/http/callApi.ts';
import { rewardOf } from '../../../services/player/items.ts';
import { me } from '../../../services/player/me.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, heading, image, setText, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { input } from '../../../ui/kit/elements/inputs.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { rewardTray, showNamedRewards } from '../../widgets/rewardTray.ts';
import type { Page } from './Page.ts';

const GET_CODE = '获取验证码';

export const phonePage = group(
  { hidden: true },
  {
    'form@': card(
      { size: [700, 470] },
      {
        title: heading('绑定手机，找回账号更放心', { at: [0, 190], align: 'center' }),
        'telephone@EditBox': input({
          at: [0, 122],
          size: [560, 58],
          placeholder: '请输入手机号',
          kind: 'number',
          maxLength: 11,
        }),
        'code@EditBox': input({
          at: [-116, 48],
          size: [328, 58],
          placeholder: '请输入验证码',
          kind: 'number',
          purpose: 'smsCode',
          maxLength: 8,
        }),
        'btn_getCode@': btn(GET_CODE, { at: [170, 48], size: [220, 58], fontSize: 24, color: 'jade' }),
        gift: text('绑定即送', { at: [-280, -58], anchor: [0, 0.5], fontSize: 24, weight: 700, color: INK.second }),
        'rewardList@': rewardTray([56, -58], 448),
        'btn_bindPhone@': btn('立即绑定', { at: [0, -172], size: [250, 74] }),
      },
    ),
    'bound@': card(
      { size: [560, 400] },
      {
        cat: image('art://cat-happy', { at: [0, 50], size: [230, 230] }),
        words: text('已绑定手机', { at: [0, -98], color: INK.second }),
        'boundNumber@Label': text('', { at: [0, -144], fontSize: 34, weight: 900 }),
      },
    ),
  },
);

/** Time until another code can be requested, in seconds. */
const CODE_DELAY = 60;
/** Row of `globalConfig` with the id of the reward for binding a phone. */
const REWARD_ROW = 61;

export const isPhoneNumber = (tel: string) => /^\d{11}$/.test(tel);
export const maskPhone = (tel: string) => (tel.length === 11 ? `${tel.slice(0, 3)}****${tel.slice(-4)}` : '');

const nowSeconds = () => Math.floor(clock.now() / 1000);
const toast = (words: string) => hub.UiToast.showToast(words, 1);

/** Binds the account to a phone number, or shows the number that it is bound to. */
export class BindTelephone implements Page {
  /** When the last code was requested, in seconds. Kept when the window closes. */
  private requestedAt = 0;
  private readonly bindRequest = new OneAtATime();
  private readonly parts;

  constructor(
    readonly node: Node,
    /** Called when a phone number was bound. */
    private readonly bindCallback: () => void,
  ) {
    this.parts = fieldsOf(node, phonePage);
    UIEventListener.Get(this.parts.btn_getCode).Click(() => void this.requestCode());
    UIEventListener.Get(this.parts.btn_bindPhone).Click(
      () => void this.bindRequest.run(() => withWaitingOverlay(this.bind())),
    );
    this.parts.code.entered.on(() => UIEventListener.Get(this.parts.btn_bindPhone).click());
  }

  show(): void {
    const { telephone } = me();
    this.parts.form.active = !telephone;
    this.parts.bound.active = !!telephone;
    this.parts.boundNumber.text = maskPhone(telephone);
    showNamedRewards(this.parts.rewardList, rewardOf(D.globalConfig[REWARD_ROW]?.globalInt32));
    this.showCountdown();
  }

  /** The new account may also request a code immediately. */
  forget(): void {
    this.requestedAt = 0;
    this.parts.telephone.text = '';
    this.parts.code.text = '';
  }

  /** Seconds until the player can request another code. */
  private get secondsLeft(): number {
    return Math.max(0, CODE_DELAY - (nowSeconds() - this.requestedAt));
  }

  /** Shows the countdown on the button for another code, and continues every second until it ends. */
  private readonly showCountdown = (): void => {
    const { btn_getCode, code } = this.parts;
    const { secondsLeft } = this;
    setText(btn_getCode, secondsLeft ? `${GET_CODE}(${secondsLeft})` : GET_CODE);
    btn_getCode.component(Sprite)!.grey = secondsLeft > 0;
    code.unschedule(this.showCountdown);
    if (secondsLeft) code.schedule(this.showCountdown, 1);
  };

  private async requestCode(): Promise<void> {
    const phone = this.parts.telephone.text;
    if (!isPhoneNumber(phone)) return toast('请输入正确的手机号');
    if (this.secondsLeft) return;
    if (!hub.httpToH5.isAvailable) return showNotOpenYet();

    this.requestedAt = nowSeconds();
    this.showCountdown();

    const reply = await hub.httpToH5.get_sms(phone);
    if (!reply) return showNoReply();

    hub.UiToast.showToast(reply.code === 0 ? '发送成功' : '手机号输入错误');
  }

  private async bind(): Promise<void> {
    const phone = this.parts.telephone.text;
    const code = this.parts.code.text;
    if (!/^\d+$/.test(code)) return toast('请输入正确的验证码');
    if (!isPhoneNumber(phone)) return toast('请输入正确的手机号');
    if (!hub.httpToH5.isAvailable) return showNotOpenYet();

    // First prove with the code that the phone belongs to the player, then bind it to their account.
    const phoneAccount = await hub.httpToH5.tel_login2(phone, code, AppConfig.mchId, AppConfig.appId);
    if (!phoneAccount) return showNoReply();
    if (phoneAccount.code !== 0) return toast('验证码错误');

    const reply = await registerPhone(phone, phoneAccount.data.unionId);
    if (!reply) return showNoReply();
    if (reply.status !== 0) return toast('手机号不正确或该手机号已被使用,请重新尝试.');

    me().telephone = phone;
    void hub.userManager.getMyHallUserInfo(0);
    this.bindCallback();
    if (this.node.activeInTree) this.show();
  }
}

/** Asks the web service to bind the player's account to a phone number. `account` identifies the owner of the phone. */
const registerPhone = (phone: string, account: string) =>
  callApi(Api.bindPhone, { account, regType: AppConfig.PHONE_REG_TYPE, phone });
