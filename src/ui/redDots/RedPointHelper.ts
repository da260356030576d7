import { D, rowsOf } from '../../core/config/D.ts';
import { combineStops } from '../../core/events/combineStops.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../core/events/EventName.ts';
import type { EventKey } from '../../core/events/Events.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { isPush } from '../../core/wire/pushes.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { Node } from '../../engine/Node.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import type { UiEvent } from '../forms/UiFrmBase.ts';
import { RedPointData, type RedPointRow } from './RedPointData.ts';
import { TOTAL_POINT_IDS, WITHOUT_ACTIVITIES } from './RedPointModule.ts';

declare module '../../hub.ts' {
  interface Hub {
    redPointHelper: RedPointHelper;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    on_act_redpoint_refresh: [act_id: number, count: number];
  }
}

/**
 * Events that can change the counts of the table `redPoint`. The number tells how many arguments of the event are added
 * to its name to get the key in the table, as in "on_mail_change_2".
 */
const FEATURE_EVENTS: readonly [event: EventKey, argumentCount: number][] = [
  [EventName.on_task_change, 2],
  [EventName.on_mail_change, 1],
  [EventName.on_bounty_rewardchange, 2],
  [EventName.on_bounty_taskchange, 2],
  [EventName.on_LotteryWheel_get_reward, 1],
  [EventName.on_hall_vipchange, 0],
  [EventName.on_hall_vipchange_level, 0],
  [EventName.on_c10_task_change, 0],
  [EventName.on_c10_achieve_change, 0],
];

/** Key of the red point that adds up the free coins of all activities, but not those from other sources. */
export const ACTIVITY_COINS_POINT = 'free_activities';
/** Red points that add up all free coins: for the main screen, for a lobby, and for the activity center. */
const FREE_COIN_TOTALS = [28, 29, ACTIVITY_COINS_POINT];
/**
 * Red points of single activities aren't in the configuration table. Their ids start here, above those of all its rows.
 */
const FIRST_ACTIVITY_POINT_ID = 10_000;
const FIRST_FREE_COIN_POINT_ID = 100_000;

/**
 * The red dots described in the table `redPoint`, and those of single activities. Their counts come from push messages,
 * events and the activity screens.
 */
export class RedPointHelper {
  readonly redPointMap = new Map<string, RedPointData>();
  /** The red points whose counts are in a push message, by the module of the message. */
  private readonly redPointMapIdx = new Map<number, RedPointData[]>();
  /** Hidden nodes that wait for a red point that doesn't exist yet. */
  private readonly waitBindNode = new Map<string, Set<Node>>();
  /**
   * Whether the counts of the red dots were requested for the current login. Responses to earlier requests are ignored.
   */
  private requestState: 'notRequested' | 'running' | 'answered' = 'notRequested';
  private login = 0;

  wake(): Stop {
    const stops = FEATURE_EVENTS.map(([event, argumentCount]) =>
      eventMananger.AddListener(event, (...args) => {
        // The configuration table calls an event "on_mail_change_2", for example, if its first argument is 2.
        const eventKey = [event, ...args.slice(0, argumentCount)].join('_');
        this.onFeatureEvent(eventKey);
      }),
    );

    return combineStops(EventHelper.listen(this), ...stops);
  }

  // ---- dots

  /** Makes a node show a red point. Until the point exists, the node is hidden. */
  setRedPointNode(key: string | number, node: Node): void {
    const point = this.redPointMap.get(`${key}`);
    if (point) {
      point.setNode(node);
      return;
    }

    node.active = false;
    const waitingNodes = this.waitBindNode.get(`${key}`) ?? [];
    // Leave out the nodes of windows that no longer exist, which would wait forever.
    const remainingNodes = [...waitingNodes].filter(({ isValid }) => isValid);
    this.waitBindNode.set(`${key}`, new Set([...remainingNodes, node]));
  }

  removeRedPointNode(key: string | number, node: Node): void {
    this.redPointMap.get(`${key}`)?.removeNode(node);
    this.waitBindNode.get(`${key}`)?.delete(node);
  }

  setActRedPointNode(actId: number, node: Node): void {
    this.setRedPointNode(`act_${actId}`, node);
  }

  /**
   * Stops showing an activity's red dot at this node. Unused so far; for windows that show another activity at the same
   * node.
   */
  setRemoveActRedPointNode(actId: number, node: Node): void {
    this.removeRedPointNode(`act_${actId}`, node);
  }

  // ---- counts

  /** Adds `change` to the count of a red point. A `change` of 0 resets the count to 0. */
  setModuleValChange(key: string | number, change: number): void {
    const point = this.redPointMap.get(`${key}`);
    if (!point) return;

    const isReset = change === 0;
    this.change(point, isReset ? -point.num : change);
  }

  setActValChange(actId: number, change: number): void {
    this.setModuleValChange(`act_${actId}`, change);
  }

  actCount(actId: number): number {
    return this.redPointMap.get(`act_${actId}`)?.num ?? 0;
  }

  /** Sets the count of an activity's red dot to `count`, while `setActValChange` adds to the previous count. */
  setActCount(actId: number, count: number): void {
    // A change of 0 resets the count.
    this.setActValChange(actId, 0);
    if (count) this.setActValChange(actId, count);
  }

  /** Changes how many times the player can claim free coins in an activity. The totals change with it. */
  setFreeCoinRedPoint(actId: number, change: number): void {
    const key = `free_${actId}`;
    this.getOrCreatePoint(ACTIVITY_COINS_POINT, { id: ACTIVITY_COINS_POINT });
    this.getOrCreatePoint(key, { id: FIRST_FREE_COIN_POINT_ID + actId, redPointIds: FREE_COIN_TOTALS });
    this.setModuleValChange(key, change);
  }

  /** Resets the counts of the free coins in all activities. */
  resetFreeCoins(): void {
    for (const point of this.redPointMap.values()) {
      if (point.redPointIds === FREE_COIN_TOTALS) this.change(point, -point.num);
    }
  }

  /**
   * Changes the count of a red point and the totals that include it. If the count would fall below 0, the totals only
   * fall by what was left, so that they keep the counts of other red points.
   */
  private change(point: RedPointData, change: number): void {
    const appliedChange = point.setChangeNum(change);
    if (!appliedChange) return;

    for (const totalId of point.redPointIds) {
      const total = this.redPointMap.get(`${totalId}`);
      if (total) this.change(total, appliedChange);
    }
  }

  /** Returns the red point with this key. A new one is also shown at all nodes that have been waiting for it. */
  private getOrCreatePoint(key: string, row: RedPointRow): RedPointData {
    const existing = this.redPointMap.get(key);
    if (existing) return existing;

    const point = new RedPointData(row);
    this.redPointMap.set(key, point);

    for (const node of this.waitBindNode.get(key) ?? []) {
      if (node.isValid) point.setNode(node);
    }
    this.waitBindNode.delete(key);

    return point;
  }

  // ---- red points from the table `redPoint`

  /** Creates the red points of the configuration table, and groups those whose counts the server sends. */
  @listen_method(EventName.on_load_bundle_ok)
  build(): void {
    this.redPointMapIdx.clear();

    for (const row of rowsOf(D.redPoint)) {
      const point = this.getOrCreatePoint(`${row.id}`, row);
      const { moduleId } = row;
      if (!moduleId) continue;

      const modulePoints = this.redPointMapIdx.get(moduleId) ?? [];
      this.redPointMapIdx.set(moduleId, [...modulePoints, point]);
    }
  }

  /** Shows red points in a form that was just created, at the nodes that the configuration table names. */
  @listen_method(EventName.on_uibase_event)
  bindForm(...[kind, name, form]: UiEvent): void {
    if (kind !== EventUIBase.on_ui_create) return;

    for (const point of this.redPointMap.values()) {
      const { uiName, nodeName } = point.info;
      if (uiName !== name || !nodeName) continue;

      const node: unknown = Reflect.get(form, nodeName);
      if (node instanceof Node) point.setNode(node);
      else log.warn(`red point ${point.info.id}: ${name} has no node`, nodeName);
    }
  }

  /** Changes the red points that count an event. The configuration table says by how much. */
  private onFeatureEvent(eventKey: string): void {
    for (const point of this.redPointMap.values()) {
      const change = point.info.events?.[eventKey];
      if (change !== undefined) this.change(point, change);
    }
  }

  // ---- the server's counts

  /** Applies the changed counts that the server has sent, of configured red points and of single activities. */
  @listen_method(EventName.on_deal_hallmsg)
  onPush(id: number, push: unknown): void {
    if (!isPush(Hall.redDotsChanged, id, push)) return;

    const data = readRecord(push.data);
    this.changeConfiguredPoints(push.module_id, data);

    const hasActivities = !WITHOUT_ACTIVITIES.includes(push.module_id) && Array.isArray(data.act_list);
    if (!hasActivities) return;

    // `act_list` contains the ids of the activities, and `red_num` their counts in the same order.
    for (const [index, actId] of data.act_list.entries()) {
      const count = Number(data.red_num?.[index]) || 0;
      this.countActivity(actId, count, push.module_id);
    }
  }

  /** Changes the red points whose `protoName` is the name of a value in this push message. */
  private changeConfiguredPoints(module: number, data: Record<string, any>): void {
    for (const point of this.redPointMapIdx.get(module) ?? []) {
      const { protoName } = point.info;
      if (protoName && Object.hasOwn(data, protoName)) this.change(point, Number(data[protoName]));
    }
  }

  /** Adds `count` to the red point of an activity, and to the total of its module. */
  private countActivity(actId: number, count: number, module: number): void {
    const point = this.getOrCreatePoint(`act_${actId}`, { id: FIRST_ACTIVITY_POINT_ID + actId });
    point.redPointIds = TOTAL_POINT_IDS[module] ?? point.redPointIds;
    this.change(point, count);
    eventMananger.sendEvent(EventName.on_act_redpoint_refresh, actId, count);
  }

  /** Reduces an activity's count by 1 when the player looks at the activity. */
  @listen_method(EventName.on_act_show)
  onActivityShown(actId: number): void {
    this.setActValChange(actId, -1);
    storage.set(`act_show_${actId}`, `${globalData.getServerTime()}`);
  }

  @listen_method(EventName.on_sys_login)
  onLogin(): void {
    this.resetRequestRedPoint();
    void this.requestRedPoint();
  }

  @listen_method(EventName.on_net_disconnect)
  onDisconnect(): void {
    for (const point of this.redPointMap.values()) point.resetNum();
  }

  /** Allows another request for the counts, and makes the responses to earlier ones outdated. */
  resetRequestRedPoint(): void {
    this.requestState = 'notRequested';
    this.login++;
  }

  /** Requests all counts once for each login. The server sends them as push messages, which `onPush` handles. */
  async requestRedPoint(): Promise<void> {
    if (this.requestState !== 'notRequested') return;
    this.requestState = 'running';

    const { login } = this;
    const response = await hub.request(Hall.requestRedDots, {}, { key: 0, timeout: 3 });
    const hasLoggedInAgain = login !== this.login;
    if (hasLoggedInAgain) return;

    // After a failure, the counts can be requested again.
    this.requestState = successOrNull(response) ? 'answered' : 'notRequested';
  }
}

/** Parses the data of a push message. Returns an empty record if the text isn't a record in JSON. */
function readRecord(text: string): Record<string, any> {
  try {
    const data = JSON.parse(text);
    if (typeof data === 'object' && data) return data;
  } catch {
    // The invalid text is logged below.
  }

  log.warn('red points that are no record', text);
  return {};
}
