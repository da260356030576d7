import { ManagerHelper } from '../../../core/cache/ManagerHelper.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { Announcement } from '../../../core/wire/hall/users.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { isPush } from '../../../core/wire/pushes.ts';
import { hub } from '../../../hub.ts';
import { isKnownKind } from './announcement.ts';

declare module '../../../hub.ts' {
  interface Hub {
    marqueeManager: MarqueeManager;
  }
}

/** Queues announcements that arrive while the player is in the hall, until the news bar has shown the earlier ones. */
export class MarqueeManager extends ManagerHelper {
  /** The queue of announcements. While the news bar is running, it shows the first one. */
  readonly marqueeArray: Announcement[] = [];

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, push: unknown): void {
    if (!isPush(Hall.announcementReceived, id, push)) return;
    const isBarAllowed = hub.scenceManager.isInHall() && !globalData.isFirstGuide;
    if (!isBarAllowed || !isKnownKind(push.mtype)) return;
    this.marqueeArray.push(push);
    this.showNextMarquee();
  }

  /** Shows the first announcement of the queue in the news bar, unless another one is still running. */
  showNextMarquee(): void {
    hub.uiManager.getUiFrm('UiMarquee', (bar) => {
      // The bar also keeps running while a window covers it.
      const isRunning = bar.node.active || bar.isCovered;
      if (isRunning || !this.marqueeArray.length) return;
      bar.show();
      bar.setData();
    });
  }

  clear(): void {
    this.marqueeArray.length = 0;
  }
}
