import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { parseRemoteJson } from '../../core/tools/remoteJson.ts';
import type { ActivityDetail } from '../../core/wire/hall/activities.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import type { ActBtnData } from '../../services/activity/activityTypes.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    on_act_show: [act_id: number];
  }
}

/** The activity whose page is shown. */
export type PageData = Pick<ActBtnData, 'act_id' | 'detail_data'>;

/** The space that the activity center has for a page. */
export const PAGE_SIZE = [860, 500] as const;

/**
 * Reports that the player sees the activity, and returns its details: null if it has ended, undefined if the request
 * failed.
 */
export async function loadActivityDetail(page: PageData): Promise<ActivityDetail | null | undefined> {
  eventMananger.sendEvent(EventName.on_act_show, page.act_id);
  // The details are only requested if an earlier call hasn't already stored them.
  page.detail_data ??= await hub.activityService.getActiveDetail(page.act_id);
  return page.detail_data;
}

/** Returns the activity's own fields; an empty object if they can't be read. */
export function parseActivityData<Fields extends object>({
  act_data,
}: Pick<ActivityDetail, 'act_data'>): Partial<Fields> {
  try {
    return parseRemoteJson(act_data) ?? {};
  } catch (error) {
    log.warn('activity data', error);
    return {};
  }
}
