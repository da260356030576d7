import { AppConfig } from '../../../core/config/AppConfig.ts';
import { EventHelper, listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { Stop } from '../../../engine/clock.ts';
import { env } from '../../../engine/env.ts';
import { log } from '../../../engine/log.ts';
import { hub } from '../../../hub.ts';
import { platform } from '../../../net/miniGame/platform.ts';

/**
 * Where the client reports which players start to play or pay, and the advertiser's account there. Both are set when
 * the client is built.
 */
export const adReports = {
  /**
   * Address on the operator's server, without a final slash. The server adds the `access_token` to the query and
   * forwards the request to the advertising platform, because everybody can read what is in the client.
   */
  url: import.meta.env?.VITE_AD_REPORTS ?? '',
  accountId: import.meta.env?.VITE_AD_REPORTS_ACCOUNT ?? '',
};

interface Conversion {
  stype: string;
  money?: number;
}

/** The advertising platform's names for our conversions. */
const ACTIONS = new Map([
  ['create', 'CREATE_ROLE'],
  ['pay', 'PURCHASE'],
]);
const LIVE_ENV = 2;

/** Reports to the advertising platform which players start to play and which pay, so that campaigns can be measured. */
export class AdDeveloperHelper {
  wake(): Stop {
    return EventHelper.listen(this);
  }

  @listen_method(EventName.on_message_for_ad_developer)
  on_message_come({ stype, money }: Conversion): void {
    const action_type = ACTIONS.get(stype);
    const isReporting = AppConfig.ENV === LIVE_ENV && env.miniGame && adReports.url !== '';
    if (!action_type || !isReporting) return;

    // What the player has done
    const now = globalData.getServerTime();
    const action_time = Math.floor(now / 1000);
    const { wechat_app_id, user_action_set_id } = AppConfig;
    const user_id = { wechat_app_id, wechat_openid: hub.loginService.getOpenId() };
    const amount = stype === 'pay' ? { action_param: { value: money } } : {};
    const action = { action_time, user_id, action_type, ...amount };

    // The platform requires a `nonce`, a text that is different for each request.
    const nonce = `${now}${globalData.myUid}`;
    platform()!.request({
      url: `${adReports.url}/user_actions/add?timestamp=${action_time}&nonce=${nonce}`,
      method: 'POST',
      dataType: 'json',
      data: JSON.stringify({ account_id: adReports.accountId, user_action_set_id, actions: [action] }),
      success: () => {},
      fail: (error) => log.debug('user_actions', error),
    });
  }
}
