import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { successOrNull } from '../../../core/tools/replies.ts';
import type { BuildingChange } from '../../../core/wire/hall/town.ts';
import type { HallContent } from '../../../core/wire/hallMessages.ts';
import type { PushHandlers } from '../../../core/wire/pushes.ts';
import { EVENT_TOWN, TownChangeType } from '../rules/kinds.ts';
import { isImprovement } from '../rules/streets.ts';
import type { TownBaseManager } from './TownBaseManager.ts';
import { townService } from './townService.ts';

declare module '../../../core/events/Events.ts' {
  interface Events {
    on_town_event: TownEvent;
    on_town_notice: [change: 'update'];
  }
}

/** A changed building, sent with `TOWN_BUILD_CHANGE`. `ani` is false if the building was damaged or destroyed. */
export interface BuildingNews {
  val: BuildingChange;
  ani: boolean;
}

/** The push message about a completed street, sent with `TOWN_CITY_CHANGE`. */
interface StreetNews {
  val: HallContent<'buildingsChanged'>;
  ani: true;
}

/** The arguments of `on_town_event`: what happened, and details that depend on it. */
export type TownEvent =
  | [kind: typeof EVENT_TOWN.TOWN_BUILD_CHANGE, change: BuildingNews]
  | [kind: typeof EVENT_TOWN.TOWN_CITY_CHANGE, change: StreetNews]
  | [kind: typeof EVENT_TOWN.TONW_NOTICE_CHANGE, noticeKind: number]
  | [kind: typeof EVENT_TOWN.TOWN_MAINUI_CHANGE, slidesBackIn: 0 | 1]
  | [kind: typeof EVENT_TOWN.TOWN_CLOSE_GUIDE]
  | [kind: typeof EVENT_TOWN.TOWN_CLOSE_FRIENDGUIDE];

const MAX_NOTICES = 10;

const sendTownEvent = (...event: TownEvent) => eventMananger.sendEvent(EventName.on_town_event, ...event);
const ownTown = (manager: TownBaseManager) => manager.getLocalTownData(globalData.myUid);

export const townPushHandlers = (manager: TownBaseManager): PushHandlers => ({
  buildingsChanged: (push) => {
    manager.setChangeData(push);

    const isStreetCompleted = push.change_type === TownChangeType.STREET_COMPLETED;
    for (const change of push.building_change) {
      const isImproved = isImprovement(change);
      if (isStreetCompleted && isImproved) {
        // This event also announces the change of the building.
        sendTownEvent(EVENT_TOWN.TOWN_CITY_CHANGE, { val: push, ani: true });
        return;
      }

      sendTownEvent(EVENT_TOWN.TOWN_BUILD_CHANGE, { val: change, ani: isImproved });
    }
  },
  townNoticeAdded: (push) => {
    if (manager.isReqNotice) void addNotice(manager, push);
    sendTownEvent(EVENT_TOWN.TONW_NOTICE_CHANGE, push.op_type);
  },
  defenceCardsChanged: ({ num }) => {
    ownTown(manager).defense_card = num;
  },
  townStarsChanged: ({ new_user_star }) => {
    ownTown(manager).user_star = new_user_star;
  },
});

/** Adds a notice to the list. Fetches the other player's town first, because the push message has no name or level. */
async function addNotice(manager: TownBaseManager, push: HallContent<'townNoticeAdded'>): Promise<void> {
  const visitor = successOrNull(await townService.getTargetTownInfo(push.op_uid));
  if (!visitor) {
    // Without this, the notice would be missing until the next login. Now the list is fetched again when it opens.
    manager.isReqNotice = false;
    return;
  }

  const notice = {
    ...push,
    op_name: visitor.target_name,
    op_head: visitor.t_user_head,
    op_head_frame: visitor.t_head_frame,
    op_city_grade: visitor.city_grade,
    op_account_level: visitor.t_account_lv,
    op_vip_level: visitor.t_vip_level,
  };

  manager.noticeLst = [notice, ...manager.noticeLst].slice(0, MAX_NOTICES);
  eventMananger.sendEvent(EventName.on_town_notice, 'update');
}
