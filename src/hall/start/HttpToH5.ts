import { AppConfig } from '../../core/config/AppConfig.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';

declare module '../../hub.ts' {
  interface Hub {
    httpToH5: HttpToH5;
  }
}

/** The account service's response. `code` 0 means success. */
interface AccountReply<Data = undefined> {
  code: number;
  data: Data;
}

/**
 * Account service that sends a code to a phone number and checks it, before the number is bound to the player's
 * account.
 */
export class HttpToH5 {
  readonly accountPrefix = 'account';
  /**
   * Origin of the account service in the first test environment. In all other environments, requests go to the page's
   * own server, or in the mini-game, which has no page, to `ACCOUNT_URL`.
   */
  url = '';

  /** False in the mini-game if the operator hasn't configured the account service. */
  get isAvailable(): boolean {
    return !env.miniGame || !!AppConfig.ACCOUNT_URL;
  }

  get_sms(tel: string): Promise<AccountReply | null> {
    return this.post('get_sms', { tel });
  }

  tel_login2(
    tel: string,
    telCode: string,
    mchId: number,
    appId: number,
  ): Promise<AccountReply<{ unionId: string }> | null> {
    return this.post('app/tel_login', { tel, telCode, mchId: `${mchId}`, appId: `${appId}` });
  }

  getUrl(version: string, prefix: string, path: string): string {
    const isFirstTestEnvironment = AppConfig.ENV === 0;
    const testOrigin = isFirstTestEnvironment ? this.url : '';
    const usualOrigin = env.miniGame ? AppConfig.ACCOUNT_URL : '';
    return `${testOrigin || usualOrigin}/${prefix}/v${version}/${path}`;
  }

  private post<Data>(path: string, form: Record<string, string>): Promise<AccountReply<Data> | null> {
    return hub.httpHelper.requestToH5(this.getUrl('1', this.accountPrefix, path), form);
  }
}
