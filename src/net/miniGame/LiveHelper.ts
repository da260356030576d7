import { ActiveType } from '../../core/constants/ActiveType.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { ActivityAction } from '../../core/wire/hall/activities.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { showQuestion } from '../questions.ts';

declare module '../../hub.ts' {
  interface Hub {
    liveHelper: LiveHelper;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    on_live_start: [];
    on_live_end: [];
  }
}

/** How often the length of a live stream is reported to the server. */
const REPORT_SECONDS = 60;

/**
 * The result of a report to the server: `lost` if there was no connection or no response, and `unwanted` if no activity
 * rewards streaming. A refused report counts as `received`, because there is no use in sending it again.
 */
type ReportResult = 'received' | 'lost' | 'unwanted';

/** Reports the player's live streams on the platform's video channel to the activity that rewards streaming. */
export class LiveHelper {
  /** True if the platform allows the player to stream. */
  isEnabled = false;
  /** Whether the player is streaming now. */
  isLiveing = false;
  /** The activity that rewards streaming; null until it has been found. */
  private actId: number | null = null;
  /** Whether the start of the stream still has to be reported to the server. */
  private needRetryReportLiveStart = false;
  /** How many seconds of the live stream haven't been reported yet. */
  private loopReportTime = 0;
  private stopLoop: Stop = () => {};

  wake(): Stop {
    hub.miniGame.checkGameLiveEnabled({
      success: ({ isEnabled }) => {
        this.isEnabled = isEnabled;
        if (isEnabled) this.followStreams();
      },
    });

    return () => {
      this.stopLoop();
      hub.miniGame.offGameLiveStateChange();
      EventHelper.unlisten(this);
    };
  }

  /** Opens the platform's page for streaming. */
  startLive(): void {
    if (!this.isEnabled) {
      const message = '当前无直播权限或直播设备异常,详情请咨询客服';
      showQuestion({ message, ok: '确定' }, () => {});
      return;
    }

    hub.miniGame.startGameLive({ fail: (error) => log.info('startGameLive', error) });
  }

  /** Reports each table that the player plays at during a stream. */
  @listen_method(EventName.on_game_desk_init)
  async on_game_desk_init(): Promise<void> {
    const isSeated = globalData.mySite >= 0;
    if (!isSeated || !this.isLiveing) return;

    // Read this before waiting, because it may change in the meantime.
    const { gameID } = globalData;
    await this.checkTryReportLiveStart();
    await this.report(ActivityAction.STREAM_TABLE, { game_id: gameID });
  }

  /** Notices when the player starts or ends a stream. */
  private followStreams(): void {
    hub.miniGame.onGameLiveStateChange(({ state }) => {
      if (state.startsWith('start')) this.onWxLiveStart();
      else if (state.startsWith('end')) this.onWxLiveEnd();
    });

    // The game may have been opened while the player was already streaming.
    if (hub.miniGame.getGameLiveState()?.isLive) this.onWxLiveStart();
    EventHelper.listen(this);
  }

  private onWxLiveStart(): void {
    this.isLiveing = true;
    this.needRetryReportLiveStart = false;
    this.stopLoop();
    this.stopLoop = clock.every(1000, () => this.countSecond());
    void this.reportLiveStart();
    eventMananger.sendEvent(EventName.on_live_start);
  }

  private onWxLiveEnd(): void {
    this.isLiveing = false;
    this.needRetryReportLiveStart = false;
    this.stopLoop();
    eventMananger.sendEvent(EventName.on_live_end);
  }

  /** Called every second during a stream. Seconds without a connection don't count. */
  private countSecond(): void {
    if (!isConnected()) return;

    this.loopReportTime++;
    const isMinuteOver = this.loopReportTime >= REPORT_SECONDS;
    if (isMinuteOver) {
      this.loopReportTime = 0;
      void this.reportLiveTime();
    } else if (this.needRetryReportLiveStart) {
      // The server only learns of the stream from this report, so the first minute starts now.
      this.loopReportTime = 0;
      void this.checkTryReportLiveStart();
    }
  }

  /** Reports that the player has begun to stream. If the report is lost, `countSecond` sends it again. */
  private async reportLiveStart(): Promise<void> {
    if (!this.isLiveing) return;

    const result = await this.report(ActivityAction.STREAM_BEGUN);
    this.needRetryReportLiveStart = result === 'lost';
    // There is nothing more to report during this stream.
    if (result === 'unwanted') this.stopLoop();
  }

  /** Reports the start of the stream again if the server hasn't received the first report. */
  private async checkTryReportLiveStart(): Promise<void> {
    if (!this.needRetryReportLiveStart) return;
    this.needRetryReportLiveStart = false;
    await this.reportLiveStart();
  }

  private async reportLiveTime(): Promise<void> {
    await this.checkTryReportLiveStart();
    await this.report(ActivityAction.STREAM_MINUTE);
  }

  /** Reports an action to the activity that rewards streaming. */
  private async report(action: number, extraFields?: object): Promise<ReportResult> {
    if (!isConnected()) return 'lost';

    if (this.actId === null) {
      const activities = await findLiveActivities();
      if (!activities) return 'lost';

      const [activity] = activities;
      if (!activity) return 'unwanted';
      this.actId = activity.act_id;
    }

    const response = await hub.activityService.reportActionDone(this.actId, action, extraFields);
    return response === undefined ? 'lost' : 'received';
  }
}

/** Returns the activities that reward streaming, or null if they can't be loaded. */
async function findLiveActivities(): Promise<{ act_id: number }[] | null> {
  const { ActTypeLiveReward } = ActiveType;
  const shownActivity = await hub.activityManager.getActiveInfoByScence(SCENE_TYPE.HALL, ActTypeLiveReward);
  if (shownActivity) return [shownActivity];

  // The activity manager would show an error if this fails, and the search is repeated every second.
  const response = successOrNull(await hub.activityService.getActivityCenterList());
  if (!response) return null;

  const activities = response.lists.flatMap(({ act_list }) => act_list);
  return activities.filter(({ act_type }) => act_type === ActTypeLiveReward);
}

function isConnected(): boolean {
  return globalData.loginState && globalData.netState;
}
