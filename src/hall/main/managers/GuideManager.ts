import { EventHelper, listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { successOrNull } from '../../../core/tools/replies.ts';
import { retryUntilReply } from '../../../core/tools/retryUntilReply.ts';
import { Hall, type HallReply } from '../../../core/wire/hallMessages.ts';
import type { Stop } from '../../../engine/clock.ts';
import { request } from '../../../net/request.ts';

declare module '../../../hub.ts' {
  interface Hub {
    guidemanager: GuideManager;
  }
}

/** Stores which lessons of the teaching hall the player has finished. */
export class GuideManager {
  /** The numbers of the lessons that the player has finished, with the highest first. */
  finishGuideStep: number[] = [];

  wake(): Stop {
    return EventHelper.listen(this);
  }

  /**
   * Fetches which lessons the player has finished. Returns null if the request failed or another account has logged in.
   */
  async getGuideProgress(): Promise<HallReply<'getLessonProgress'> | null> {
    const uid = globalData.myUid;
    const reply = successOrNull(await retryUntilReply(() => request(Hall.getLessonProgress, { uid })));
    if (!reply || uid !== globalData.myUid) return null;
    reply.finishType = [...(reply.finishType ?? [])].sort((a, b) => b - a);
    this.finishGuideStep = reply.finishType;
    return reply;
  }

  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    this.finishGuideStep = [];
  }
}
