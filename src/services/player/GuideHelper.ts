import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { ExchangeRecord } from '../../core/state/tableRecords.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { createRequest } from '../../net/hall/hallBase.ts';
import { request } from '../../net/request.ts';
import { readJsonText } from '../shared/jsonText.ts';

declare module '../../hub.ts' {
  interface Hub {
    guidehelper: GuideHelper;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    update_Teaching: [];
  }
}

const NO_STREAMER_ERROR = 1021004;
/** Event that makes the hall show or hide the buttons for players with a promotion code. */
const TEACHING_EVENT = 'update_Teaching';

/** Fetches the promotion code that ties the player to a streamer. */
export class GuideHelper {
  /** Whether the server has already reported if the player has a promotion code. */
  initExchange = false;
  requestingExchange = false;

  wake(): Stop {
    return EventHelper.listen(this);
  }

  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    this.initExchange = false;
  }

  /** Fetches the player's promotion code. Called regularly as long as the code hasn't been fetched or has expired. */
  async requestExchangeData(): Promise<void> {
    if (this.requestingExchange) return;

    this.requestingExchange = true;
    const uid = globalData.myUid;
    const response = await request(Hall.getPromotionCode, {}, { timeout: 3 });
    this.requestingExchange = false;

    const hasAccountChanged = uid !== globalData.myUid;
    if (!response || hasAccountChanged) return;

    const record = readJsonText<ExchangeRecord>(response.data);
    const hasNoCode = response.err_id === NO_STREAMER_ERROR;
    if (!hasNoCode && !record) {
      log.debug('117046 数据错误');
      return;
    }

    this.initExchange = true;
    globalData.currExchangeData = hasNoCode ? null : record;
    if (!hasNoCode) this.requestSupplies();
    eventMananger.sendEvent(TEACHING_EVENT);
  }

  /** Requests the gifts for the promotion code. They arrive as push messages. */
  requestSupplies(): void {
    if (!globalData.exchangeCodeActived || !globalData.hasExchangeCode) return;
    hub.msgHelper.sendMsg(globalData.myUid, 0, createRequest(Hall.requestSupplies));
  }
}
