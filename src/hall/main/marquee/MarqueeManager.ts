import { ManagerHelper } from '../../../core/cache/ManagerHelper.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { hub } from '../../../hub.ts';
import { type Announcement, isKnownKind } from './announcement.ts';

declare module '../../../hub.ts' {
  interface Hub {
    marqueeManager: MarqueeManager;
  }
}

const PUSH = 12201;

/** Announcements of the server wait here until the bar has shown those before them. */
export class MarqueeManager extends ManagerHelper {
  /** The first one is on the screen while the bar runs. */
  readonly marqueeArray: Announcement[] = [];

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, push: Announcement): void {
    if (id !== PUSH || !hub.scenceManager.isInHall() || globalData.isFirstGuide || !isKnownKind(push.mtype)) return;
    this.marqueeArray.push(push);
    this.showNextMarquee();
  }

  showNextMarquee(): void {
    hub.uiManager.getUiFrm('UiMarquee', (bar) => {
      // It runs on below a screen that covers the hall.
      if (bar.node.active || bar.isCovered || !this.marqueeArray.length) return;
      bar.show();
      bar.setData();
    });
  }

  clear(): void {
    this.marqueeArray.length = 0;
  }
}
