import { EventHelper, listen_method } from '../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../../core/events/EventName.ts';
import { report } from '../../../core/events/report.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { Api } from '../../../core/wire/httpCalls.ts';
import type { Stop } from '../../../engine/clock.ts';
import { log } from '../../../engine/log.ts';
import { callApi } from '../../../net/http/callApi.ts';

declare module '../../../core/events/Events.ts' {
  interface Events {
    on_custom_report: [event: string, data?: object];
  }
}

/** Events that are reported when a player does something for the first time. */
const REPORT_TYPE = { Creat_Role: 'Creat_Role' } as const;

/** Reports player behavior to the operator. Nothing waits for the response. */
export class ReportHelper {
  /** The player who has signed in for the first time since the start. `isFirstLogin` is false after a reconnect. */
  private newPlayer = 0;

  wake(): Stop {
    return EventHelper.listen(this);
  }

  @listen_method(EventName.on_custom_report)
  async report(event: string, data?: object): Promise<void> {
    const form = {
      behavior_event: String(event),
      user_id: String(globalData.myUid),
      // The server expects a JSON string that contains JSON.
      ...(data && { data: JSON.stringify(JSON.stringify(data)) }),
    };

    const reply = await callApi(Api.reportBehavior, form);
    log.debug(reply?.status === 0 ? '上报成功' : '上报失败');
  }

  @listen_method(EventName.on_tcp_login_success)
  on_tcp_login_success(): void {
    if (globalData.isFirstLogin) this.newPlayer = globalData.myUid;
  }

  /** New players are counted from the first result they see, because only then have they really played. */
  @listen_method(GmeventName.g_result_ui_show)
  reportNewPlayer(): void {
    const isNewPlayer = this.newPlayer === globalData.myUid;
    if (!isNewPlayer || globalData.isSendCreateMessgae) return;

    globalData.store({ isSendCreateMessgae: true });
    // Signing in to another account clears the flag above, and the player may return to this one afterwards.
    this.newPlayer = 0;
    eventMananger.sendEvent(EventName.on_message_for_ad_developer, { stype: 'create' });
    report('c_create_role');
    eventMananger.sendEvent(EventName.on_custom_report, REPORT_TYPE.Creat_Role);
  }
}
