import { AppConfig } from '../../core/config/AppConfig.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { report } from '../../core/events/report.ts';
import { registerAnimations } from '../../engine/animation/figures.ts';
import { app } from '../../engine/app.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { ChannelType, LoginMethod } from '../../net/login/channels.ts';
import type { LoginParams } from '../../net/login/ILoginStrategy.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { skeleton } from '../../ui/kit/elements/figures.ts';
import { check } from '../../ui/kit/elements/inputs.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import type { NodeProps } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { showHelp } from '../widgets/showHelp.ts';
import { ageMark } from './ageMark.ts';
import { showBackdrop } from './hallScene.ts';

const startButtonStyle = { size: [340, 102], fontSize: 54 } as const;
const otherButtonStyle = { size: [250, 84], fontSize: 34 } as const;
const linkStyle = { color: INK.sum, fontSize: 22, weight: 700 } as const;
const smallTextStyle = { color: '#EBD9D2', fontSize: 20, outline: '#1C0D2B', outlineWidth: 3 } as const;

/** A text link with a touch area large enough for a finger. */
const linkButton = (label: string, place: NodeProps) =>
  group({ size: [label.length * 22, 82], ...place }, { text: text(label, linkStyle) });

registerAnimations({ 'art://cat-happy': { animations: { animation: { seconds: 3 } } } });

const layout = screen({
  stage: image('art://stage-drum', { at: [480, -278], scale: 0.66 }),
  'spine_mid@Skeleton': skeleton('art://cat-happy', { at: [480, -118], scale: 0.67 }),
  ribbon: image('art://ribbon-red', { at: [0, -10], scale: 0.66 }),
  motto: text('好友相聚·牌桌常新', { color: INK.cream, fontSize: 21, weight: 700, at: [0, -8] }),
  'logo@': image('art://word-title', { at: [0, 88], scale: 0.98 }),
  emblem: image('art://mark-emblem', { at: [0, 238], scale: 0.86 }),
  'logo_dov@': image('art://mark-emblem', { hidden: true }),
  'btn_layout@': autoLayout(
    { at: [0, -130], layout: { kind: 'row', spacingX: 24 } },
    {
      'btn_start@': btn('开始游戏', startButtonStyle),
      'btn_account@': btn('一键登录', otherButtonStyle),
      'btn_phone@': btn('手机登录', otherButtonStyle),
      'btn_wechat@': btn('微信登录', { ...otherButtonStyle, color: 'jade' }),
      'btn_qq@': btn('QQ登录', { ...otherButtonStyle, color: 'blue' }),
      'btn_guest@': btn('游客登录', { ...otherButtonStyle, color: 'paper' }),
      'btn_apple@': btn('Apple登录', { ...otherButtonStyle, color: 'paper' }),
    },
  ),
  // Large enough for a finger on a phone, where everything is half this size.
  'Toggle_gou@Toggle': check({ at: [-274, -222], size: [68, 68], scale: 1.2 }),
  'agree@': group(
    { at: [-160, -222], size: [154, 82] },
    { text: text('我已阅读并同意', { color: INK.cream, fontSize: 22 }) },
  ),
  'btn_yonghu@': linkButton('《用户协议》', { at: [-18, -222] }),
  'btn_yinsi@': linkButton('《隐私政策》', { at: [110, -222] }),
  'btn_mianze@': linkButton('《免责条款》', { at: [238, -222] }),
  // Text from the publisher of the app package. There is room for two lines without covering the age badge in the
  // corner or the figure above.
  'ver@Label': text('', { ...smallTextStyle, at: [0, -328], size: [1010, 56], fit: 'shrink' }),
  'vivoTips@': text('请使用渠道账号登录', { ...smallTextStyle, at: [0, -258] }),
  '_16old@': ageMark({ edge: { left: 24, bottom: 24 } }),
});

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiLoginMain: uiLoginMain;
  }
}

const { VARNOK, DOUYIN, HUAWEI, VIVO, OPPO, QIHOO, DOUYU, YYB, APPLE } = ChannelType;
const CHANNELS_WITH_LOGIN: string[] = [DOUYIN, HUAWEI, VIVO, OPPO, QIHOO, DOUYU];
const DEFAULT_NOTICE = '适度娱乐，合理安排时间；注意自我保护，谨防受骗上当\n本游戏仅供休闲娱乐，禁止任何形式的赌博';
const AGREEMENT_REMINDER = '请先勾选同意下方的用户协议、隐私政策和免责条款！';

/**
 * Rows of the table `helpInfo` with the documents that the login screen opens. Some depend on the channel through which
 * the app package is published.
 */
const USER_AGREEMENT = 2005;
const DISCLAIMER = 2004;
const PRIVACY_POLICY = 2006;
const PRIVACY_POLICY_BY_CHANNEL: Partial<Record<number, number>> = {
  201: 2003,
  202: 2003,
  203: 2007,
  207: 2008,
  209: 2007,
};
const AGE_NOTICE = 3007;
const AGE_NOTICE_BY_CHANNEL: Partial<Record<number, number>> = { 203: 3013, 209: 3013 };

/**
 * ID of the app package in which players sign in with a single tap, because the mobile carrier confirms their phone
 * number.
 */
const ONE_TAP_PACKAGE = 202;

/**
 * `LOGIN_CHOSEN` is the type of the message that the native shell sends when the player has chosen there how to sign
 * in. `ShellLogin` lists the possible choices.
 */
const LOGIN_CHOSEN = '2014';
const ShellLogin = { PHONE: '0', APPLE: '1', GUEST: '2' } as const;

/** The login screen: the ways to sign in, and the agreements that the player accepts. */
@window('hall_start://uiLoginMain', layout)
export class uiLoginMain extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.logo.active = true;
    this.logo_dov.active = false;
    this.listenToButtons();
    this.vivoTips.active = AppConfig.channelName === VIVO;
    this.ver.text = AppConfig.LOGIN_LINES[AppConfig.channelId] ?? DEFAULT_NOTICE;
    this.stopOnDestroy(app.shown.on(() => this.spine_mid.play('animation', true)));
  }

  private listenToButtons(): void {
    this.addLogin(this.btn_start, { loginMethod: LoginMethod.CHANNEL });
    this.addLogin(this.btn_wechat, { loginMethod: LoginMethod.WECHAT });
    this.addLogin(this.btn_qq, { loginMethod: LoginMethod.QQ });
    this.addLogin(this.btn_apple, { loginMethod: LoginMethod.APPLE });
    this.addLogin(this.btn_guest, { loginMethod: LoginMethod.GUEST });
    this.addLogin(this.btn_account, { loginMethod: LoginMethod.PHONE_JIYAN, hideLoading: true });
    UIEventListener.Get(this.btn_phone).Click(() => this.runIfAgreed(openPhoneLogin));

    UIEventListener.Get(this.btn_yonghu).Click(() => showHelp(USER_AGREEMENT));
    UIEventListener.Get(this.btn_mianze).Click(() => showHelp(DISCLAIMER));
    UIEventListener.Get(this.btn_yinsi).Click(() => {
      showHelp(PRIVACY_POLICY_BY_CHANNEL[AppConfig.channelId] ?? PRIVACY_POLICY);
    });
    UIEventListener.Get(this._16old).Click(() => {
      showHelp(AGE_NOTICE_BY_CHANNEL[AppConfig.channelId] ?? AGE_NOTICE);
    });

    // A tap on the text next to the checkbox also changes the checkbox.
    UIEventListener.forQuickTaps(this.agree).Click(() => {
      this.Toggle_gou.isChecked = !this.Toggle_gou.isChecked;
    });
    this.Toggle_gou.changed.on((isAgreed: boolean) => {
      if (storage.get('haveloggedin') === 'true') storage.set('toggle_gou', `${isAgreed}`);
      if (isAgreed) report('c_privacy_check');
    });
  }

  private addLogin(button: Node, params: LoginParams): void {
    UIEventListener.Get(button).Click(() => this.runIfAgreed(() => this.login(params)));
  }

  override reload(): void {
    showBackdrop(true);

    const visibleButtons = loginButtonsOf(AppConfig.channelName);
    if (env.native && AppConfig.channelName === YYB) hub.GSdkHelper.changeYybLogin();
    for (const button of this.btn_layout.children) {
      const name = button.name.replace('@', '');
      button.active = visibleButtons.includes(name);
    }

    hub.AudioHelper.Self?.playBGM('jijia_bgm');
    this.spine_mid.play('animation', true);
    // The choice is stored, so that players don't have to tick the box for the agreements every time.
    this.Toggle_gou.isChecked = storage.get('toggle_gou') === 'true';
  }

  getToggleIsCheck(): boolean {
    return this.Toggle_gou.isChecked;
  }

  @listen_method(EventName.on_tcp_login_success)
  on_tcp_login_success(): void {
    storage.set('toggle_gou', 'true');
    storage.set('haveloggedin', 'true');
  }

  @listen_method(EventName.on_sys_login)
  on_sys_login(): void {
    this.hide();
  }

  /**
   * On the Apple channel, the player chooses how to sign in within the native shell. This method doesn't check whether
   * they have accepted the agreements.
   */
  @listen_method(EventName.on_platform_msg)
  on_platform_msg({ type, code, data }: { type: string; code: string; data?: { login?: string } }): void {
    const hasChosen = type === LOGIN_CHOSEN && code === '0';
    if (!hasChosen) return;
    if (data?.login === ShellLogin.PHONE) openPhoneLogin();
    else if (data?.login === ShellLogin.APPLE) this.login({ loginMethod: LoginMethod.APPLE, hideLoading: true });
    else if (data?.login === ShellLogin.GUEST) this.login({ loginMethod: LoginMethod.GUEST });
    else log.debug('no such login', data?.login);
  }

  @listen_method(EventName.on_login_jiyan_error)
  on_login_jiyan_error(): void {
    this.runIfAgreed(openPhoneLogin);
  }

  /** Runs the login if the player has accepted the agreements; otherwise asks them to do so. */
  private runIfAgreed(login: () => void): void {
    if (this.getToggleIsCheck()) login();
    else hub.UiToast.showToast(AGREEMENT_REMINDER);
  }

  private login(params: LoginParams): void {
    hub.loginService.call_login({ qdname: AppConfig.channelName, ...params });
  }
}

/** Returns the names of the buttons with which players of this channel sign in. */
function loginButtonsOf(channel: string): string[] {
  // Outside the native shell and on these channels, there is only one way to sign in.
  if (!env.native || CHANNELS_WITH_LOGIN.includes(channel)) return ['btn_start'];

  if (channel === VARNOK) return [AppConfig.ApkID === ONE_TAP_PACKAGE ? 'btn_account' : 'btn_phone'];
  if (channel === APPLE) return ['btn_account'];
  if (channel === YYB) return ['btn_wechat', 'btn_qq'];
  return [];
}

function openPhoneLogin(): void {
  showForm('uiPhoneLogin');
}
