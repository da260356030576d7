import { ActiveType } from '../../core/constants/ActiveType.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../core/events/EventName.ts';
import { app } from '../../engine/app.ts';
import { log } from '../../engine/log.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { hub } from '../../hub.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import { UI_CONFIG } from '../../ui/forms/UI_CONFIG.ts';
import type { UiEvent, UiFrmBase } from '../../ui/forms/UiFrmBase.ts';
import { HALL_WINDOW } from '../player/OfferQueue.ts';
import { readJsonText } from '../shared/jsonText.ts';
import type { ActBtnData, ActivityWindow } from './activityTypes.ts';
import type { Envelope } from './buttonLook.ts';
import { getSpecialHide } from './flyBack.ts';
import { ACTIVITY_KINDS, windowOf } from './kinds.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    on_act_scene_all_close: [popups: { scene_id: number }];
    on_act_scene_buy: [popups: { scene_id: number }];
  }
}

/**
 * Scenes whose activity popups open without a request by the player, and the windows that these popups may cover. In
 * other scenes, popups follow something that the player has just done.
 */
const AUTOMATIC_SCENES: Record<number, readonly string[] | undefined> = {
  [SCENE_TYPE.BACK_IN_HALL]: [HALL_WINDOW, 'UiGoldMain', 'c10ttlStart'],
  [SCENE_TYPE.LATER_LOGIN]: [HALL_WINDOW],
  [SCENE_TYPE.FIRST_LOGIN]: [HALL_WINDOW],
};

/** Whether the scene's popups open without a request by the player. */
export const isAutomatic = (scene: number): boolean => scene in AUTOMATIC_SCENES;

/** The window of an activity, which can be shown with the activity's data. */
type ActivityForm = UiFrmBase & ActivityWindow & { show(view: object): void };

/** An activity's window that has loaded but isn't open yet. `view` is what it will show. */
interface LoadedPopup {
  form: ActivityForm;
  entry: ActBtnData;
  view: object;
}

/**
 * An activity's window that is open. `closed` resolves when it has closed: to true if the player bought or claimed
 * something in it.
 */
interface OpenPopup {
  entry: ActBtnData;
  closed: Promise<boolean>;
}

/** An activity that opens as a popup. `func` loads its window, or returns null if there is nothing to open. */
export interface Task {
  func: (entry: ActBtnData) => Promise<LoadedPopup | null>;
  data: ActBtnData;
}

/** Returns what is needed to open the activity as a popup, or null for an activity that doesn't open automatically. */
export function getActiveTask(data: ActBtnData): Task | null {
  const popup = ACTIVITY_KINDS[data.type]?.popup;
  return popup ? { func: popup === 'centre' ? openActMainUiByTask : loadActivityWindow, data } : null;
}

/**
 * Opens the activities in the list as popups, one after another. Resolves to true once the first one is open, or to
 * false if none could be opened. After true, a single event reports either that something was bought or that all popups
 * are closed.
 */
export async function doTask(list: Task[], scene_id: number): Promise<boolean> {
  const firstPopup = await openNext(list);
  if (firstPopup) void showInTurn(firstPopup, list, scene_id);
  return !!firstPopup;
}

/** Opens the next activity in the list that can be opened. Returns null if there is none. */
async function openNext(list: Task[]): Promise<OpenPopup | null> {
  // `clearTaskShowList` can empty the list at any time to cancel the popups that are still to be shown.
  while (list.length > 0) {
    const task = list.shift()!;
    const popup = await showTask(task).catch((error) => {
      log.error('popup of an activity', task.data.act_id, error);
      return null;
    });
    if (popup) return popup;

    if (endsPopups(task.data, false, false)) list.length = 0;
  }

  return null;
}

/** Opens the next popup each time that one has closed. Sends an event once the last one has closed. */
async function showInTurn(firstPopup: OpenPopup, list: Task[], scene_id: number): Promise<void> {
  let isLatest = () => true;
  let hasBought = false;

  for (let popup: OpenPopup | null = firstPopup; popup; popup = await openNext(list)) {
    isLatest = trackLatest(hub.activityManager, `popups of scene ${scene_id}`);

    // Claiming a daily reward doesn't count as a purchase.
    const hasClaimed = await popup.closed;
    const isDaily = ACTIVITY_KINDS[popup.entry.type]?.popup === 'daily';
    const isPurchase = hasClaimed && !isDaily;
    if (isPurchase) hasBought = true;

    if (endsPopups(popup.entry, true, isPurchase)) list.length = 0;
  }

  // After a reconnect, the popups may have opened again before the first one was closed. In that case, others can still
  // follow, and the newer call reports the end.
  if (!isLatest()) return;

  // Send only one of the events. After a purchase, `on_act_scene_all_close` would give up the hand that the player has
  // just paid for.
  const event = hasBought ? EventName.on_act_scene_buy : EventName.on_act_scene_all_close;
  eventMananger.sendEvent(event, { scene_id });
}

/**
 * Opens the activity's popup. If it opens automatically, it waits until the player is in the hall and no other window is
 * in front. Otherwise, it doesn't open if a hand has begun in the meantime.
 */
async function showTask({ func: loadPopup, data }: Task): Promise<OpenPopup | null> {
  const allowedWindows = AUTOMATIC_SCENES[data.scene_id];
  if (allowedWindows) {
    const prepareOffer = async () => {
      const popup = await loadPopup(data);
      return popup && (() => openPopup(popup));
    };
    return hub.userManager.queueOffer(prepareOffer, allowedWindows);
  }

  const isHidden = hub.activityManager.trackHiding();
  const popup = await loadPopup(data);
  return isHidden() || !popup ? null : openPopup(popup);
}

/** Returns whether the popups that would follow this one are canceled. */
function endsPopups({ type, doNext }: ActBtnData, isShown: boolean, isPurchase: boolean): boolean {
  const popup = ACTIVITY_KINDS[type]?.popup;
  if (doNext || popup === 'series') return false;
  if (isPurchase) return true;
  return popup === 'last' ? isShown : popup === 'centre';
}

/** Loads the activity's details and its own window. Returns null if the activity has ended or can't be opened yet. */
async function loadActivityWindow(entry: ActBtnData): Promise<LoadedPopup | null> {
  const kind = ACTIVITY_KINDS[entry.type];
  const detail = await hub.activityService.getActiveDetail(entry.act_id, kind?.detail?.() ?? {});
  if (!detail) return null;

  const activityData = readJsonText(detail.act_data) ?? {};
  // A red envelope can only be opened after a number of hands.
  const needsMoreHands = kind?.countsHands && (activityData as Envelope).remain_count! > 0;
  if (needsMoreHands) return null;

  return loadWindow(windowOf(entry.type, activityData), { ...entry, detail_data: detail });
}

/** Like `loadActivityWindow`, for an activity that needs a particular window or extra request fields. */
export async function openActUiByTask(
  name: WindowName,
  entry: ActBtnData,
  extra: object = {},
): Promise<LoadedPopup | null> {
  const detail_data = await hub.activityService.getActiveDetail(entry.act_id, extra);
  return detail_data ? loadWindow(name, { ...entry, detail_data }) : null;
}

/** Loads the activity center, which will open on the page of this activity. */
export async function openActMainUiByTask(entry: ActBtnData): Promise<LoadedPopup | null> {
  const lists = await hub.activityManager.getActivityCenterList();
  if (!lists) return null;

  lists.default_actid = entry.act_id;
  const listedActivities = [...lists.acitve_list, ...lists.welfare_list, ...lists.notice_list];
  const isListed = listedActivities.some(({ act_id }) => act_id === entry.act_id);
  if (isListed) return loadWindow('UiActMain', entry, lists);

  // A picture that isn't in the activity center can be shown in a window of its own.
  const isPicture = entry.type === ActiveType.ActTypePicture;
  return isPicture ? openActUiByTask('uiActSinglePicture', entry) : null;
}

/** Loads the window with this name. Returns null if it doesn't exist or can't be loaded. */
async function loadWindow(
  name: WindowName | undefined,
  entry: ActBtnData,
  view: object = entry,
): Promise<LoadedPopup | null> {
  if (!name || !UI_CONFIG[name]) return null;

  const form = (await hub.uiManager.getUiFrmPromise(name)) as ActivityForm | null;
  return form && { form, entry, view };
}

/** Opens a window that has loaded. Returns null if it closes at once. */
export function openPopup({ form, entry, view }: LoadedPopup): OpenPopup | null {
  form.isGotReward = false;
  form.ShushuData = entry.shushuActData ?? null;
  form.hideTarget = getSpecialHide(entry);
  form.show(view);

  const isOpen = form.isValid && form.node.active;
  return isOpen ? { entry, closed: whenClosed(form) } : null;
}

/**
 * Resolves when the activity's window has closed. The callback alone isn't enough: it never runs if another popup
 * reuses the window, or if the window is removed with its scene.
 */
function whenClosed(form: ActivityForm): Promise<boolean> {
  return new Promise((resolve) => {
    const onClosed = () => {
      stopListening();
      resolve(!!form.isGotReward);
    };

    const stopListening = combineStops(
      app.sceneChanged.on(() => {
        if (!form.isValid) onClosed();
      }),
      eventMananger.AddListener(EventName.on_uibase_event, (...[kind, window]: UiEvent) => {
        if (kind === EventUIBase.on_ui_close && window === form.node.name) onClosed();
      }),
    );
    form.onHideCallBack = onClosed;
  });
}
