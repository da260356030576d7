import { AppConfig } from '../../core/config/AppConfig.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { report } from '../../core/events/report.ts';
import { hub } from '../../hub.ts';
import { SUCCESS } from '../shell/ShellCalls.ts';
import { ChannelType, LoginMethod } from './channels.ts';
import { ABORT, ILoginStrategy, type LoginParams } from './ILoginStrategy.ts';
import type { Credentials } from './loginFields.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    on_login_jiyan_error: [];
  }
}

/** Codes with which the native app reports that a login has failed. */
const LoginCode = { APP_NOT_INSTALLED: '2', CANCELLED: '-100' } as const;
/** Codes of a one-tap login that failed because the mobile carrier couldn't confirm the phone number. */
const NUMBER_NOT_CONFIRMED: readonly string[] = ['1', '5'];
/**
 * Command that lets the native app sign the player in with their account at the channel. The fields of the response
 * differ from channel to channel.
 */
const CHANNEL_LOGIN = '2008';

/** Signs players in as guests, by phone number, or with one tap by this phone's own number. */
class VarnockLoginStrategy extends ILoginStrategy {
  constructor() {
    super(ChannelType.VARNOK);
  }

  protected async prepare(params: LoginParams): Promise<Credentials> {
    const method = this.getLoginMethod();
    if (method === LoginMethod.PHONE_JIYAN) return oneTapLogin();
    if (method !== LoginMethod.GUEST) return params;

    // Guests are identified by their device.
    const { oaid } = await hub.GSdkHelper.getAndroidInfo();
    return { ...params, account: oaid || AppConfig.deviceId };
  }
}

export class AppleLoginStrategy extends ILoginStrategy {
  constructor() {
    super(ChannelType.APPLE);
  }

  protected async prepare(params: LoginParams): Promise<Credentials> {
    const method = this.getLoginMethod();
    if (method === LoginMethod.PHONE_JIYAN) return oneTapLogin();
    if (method === LoginMethod.GUEST) return { ...params, account: AppConfig.deviceId };
    if (method === LoginMethod.APPLE) return credentialsOrAbort(await hub.GSdkHelper.sdkAppleLogin());
    if (method === LoginMethod.WECHAT) return credentialsOrAbort(await hub.GSdkHelper.sdkWeChatLogin());
    // For phone numbers, the login screen has already asked for everything.
    return params;
  }
}

/**
 * For channels (such as app stores) that identify the player with their own accounts, through the native app around the
 * client.
 */
class ShellLoginStrategy extends ILoginStrategy {
  protected async prepare(): Promise<Credentials | null> {
    const response = await requestLogin();
    return response.code === SUCCESS ? response : null;
  }
}

class VivoLoginStrategy extends ShellLoginStrategy {
  protected override async prepare(): Promise<Credentials | null> {
    const response = await super.prepare();
    if (!response) return null;
    // Some native apps call this field `openId`, others `openID`.
    const openId = response.openId ?? response.openID;
    this.setOpenId(openId);
    return { ...response, openId };
  }

  override switchAccount(): void {
    super.switchAccount();
    hub.GSdkHelper.quitGame();
  }
}

class YYBLoginStrategy extends ILoginStrategy {
  protected async prepare(): Promise<Credentials | null> {
    const type = String(this.getLoginMethod());
    const response = await requestLogin({ type });
    if (response.code === SUCCESS) return response;
    if (response.code !== LoginCode.APP_NOT_INSTALLED) return null;

    const name = type === String(LoginMethod.QQ) ? 'QQ' : '微信';
    hub.UiToast.showToast(`您没有安装${name},无法使用${name}登录!`);

    return ABORT;
  }

  override switchAccount(): void {
    super.switchAccount();
    hub.GSdkHelper.changeYybLogin();
  }
}

class DouyinLoginStrategy extends ILoginStrategy {
  protected async prepare(): Promise<Credentials> {
    const response = await hub.GSdkHelper.sdkQdCommonLogin();
    const isSuccess = response.code === SUCCESS;
    report(isSuccess ? 'authorization_suc' : 'authorization_fail');
    return isSuccess ? response : ABORT;
  }
}

class DouYuLoginStrategy extends ILoginStrategy {
  protected async prepare(): Promise<Credentials | null> {
    const response = await requestLogin();
    if (response.code === SUCCESS) return response;
    return response.code === LoginCode.CANCELLED ? ABORT : null;
  }

  override switchAccount(): void {
    super.switchAccount();
    hub.GSdkHelper.quitGame();
  }
}

/** The login strategy for each channel of the native app. On iOS, `AppleLoginStrategy` is always used instead. */
export const SHELL_STRATEGIES: Record<string, new (channel: ChannelType) => ILoginStrategy> = {
  [ChannelType.VARNOK]: VarnockLoginStrategy,
  [ChannelType.DOUYIN]: DouyinLoginStrategy,
  [ChannelType.HUAWEI]: ShellLoginStrategy,
  [ChannelType.VIVO]: VivoLoginStrategy,
  [ChannelType.OPPO]: ShellLoginStrategy,
  [ChannelType.YYB]: YYBLoginStrategy,
  [ChannelType.QIHOO]: ShellLoginStrategy,
  [ChannelType.DOUYU]: DouYuLoginStrategy,
};

/** Lets the native app sign the player in. Returns the data of its response, together with the response code. */
function requestLogin(request: object = {}): Promise<Credentials> {
  return new Promise((resolve) => {
    hub.GSdkHelper.CallSDK(CHANNEL_LOGIN, request, ({ code, data }) => resolve({ ...data, code }));
  });
}

function credentialsOrAbort(response: Credentials): Credentials {
  return response.code === SUCCESS ? response : ABORT;
}

/** Signs the player in with this phone's own number, which the mobile carrier confirms. */
async function oneTapLogin(): Promise<Credentials> {
  const response = await hub.GSdkHelper.sdkJiYanLogin({ authType: '1' });
  if (response.code === SUCCESS) return response;
  // The login screen then asks for the phone number.
  if (NUMBER_NOT_CONFIRMED.includes(response.code)) eventMananger.sendEvent(EventName.on_login_jiyan_error);
  return ABORT;
}
