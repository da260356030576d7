import { ActBtnEntrance, entrancePrefab } from '../../core/constants/ActBtnEntrance.ts';
import { ActiveType } from '../../core/constants/ActiveType.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { isPush } from '../../core/wire/pushes.ts';
import { Component } from '../../engine/Component.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import { buildNode, type Element } from '../../ui/kit/layout.ts';
import { readJsonText } from '../shared/jsonText.ts';
import { ActivityButton } from './ActivityButton.ts';
import type { ActBtnData, ActivityData, ButtonsChange } from './activityTypes.ts';
import { type Envelope, showHands, updateButton } from './buttonLook.ts';
import { ACTIVITY_KINDS } from './kinds.ts';
import { checkAndShowActUi, openActivity } from './opening.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    ActivityBtnEnter: ActivityBtnEnter;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    on_qsl_iconshow: [isShown: boolean, entry: ActBtnData];
  }
}

/** Minimum time between two updates of the buttons in a bar, in milliseconds. Updates in between are delayed. */
const MIN_INTERVAL = 500;
const SMALL_BUTTONS: number[] = [SCENE_TYPE.HALL_TOP_RIGHT, SCENE_TYPE.COIN_LOBBY];

/**
 * A bar with buttons for the available activities of a screen, in the server's order.
 * `ActivityManager.checkStaticActive` updates its buttons.
 */
@registerClass('ActivityBtnEnter')
export class ActivityBtnEnter extends Component {
  /**
   * The screen for which the bar shows activities, as a value of `SCENE_TYPE`. Usually set in the layout that contains
   * the bar.
   */
  scene_type: number = SCENE_TYPE.NONE;
  /**
   * The node that contains the activity buttons: the bar itself unless the layout sets another one. They come after its
   * original children, which stay unchanged.
   */
  declare content: Node;
  staticChildCount = 0;
  lastRefreshTime = 0;
  /** The activities last received for the bar of activity buttons, by activity ID. */
  private entries: ReadonlyMap<number, ActBtnData> = new Map();
  /** Drops the list that is to be shown after a delay, if any. */
  private stopWaiting: Stop = () => {};

  override onLoad(): void {
    this.content ??= this.node;
    this.staticChildCount = this.content.children.length;
    eventMananger.AddListener(EventName.on_actbtn_visible_change, this.on_actbtn_visible_change, this);
    eventMananger.AddListener(EventName.on_deal_hallmsg, this.on_deal_hallmsg, this);
  }

  override onDestroy(): void {
    this.stopWaiting();
    eventMananger.RemoveListener(EventName.on_actbtn_visible_change, this.on_actbtn_visible_change, this);
    eventMananger.RemoveListener(EventName.on_deal_hallmsg, this.on_deal_hallmsg, this);
  }

  /**
   * If several lists arrive in quick succession, shows the first at once and only the latest of the others, after a
   * delay.
   */
  on_actbtn_visible_change({ scene_id, dataMap }: ButtonsChange): void {
    if (scene_id !== this.scene_type) return;

    const showList = () => {
      this.lastRefreshTime = clock.now();
      void this.refresh(dataMap);
    };

    // If the device's clock was set back, the last update seems to be in the future.
    const delay = Math.min(MIN_INTERVAL, this.lastRefreshTime + MIN_INTERVAL - clock.now());
    this.stopWaiting();
    if (delay <= 0) showList();
    else this.stopWaiting = clock.after(delay, showList);
  }

  /** Shows the buttons for these activities. Resolves when all buttons have loaded. */
  protected async refresh(entries: ReadonlyMap<number, ActBtnData>): Promise<void> {
    const isCurrent = trackLatest(this);
    this.entries = entries;

    // Hide only the buttons of activities that are no longer listed. The others stay while new buttons load, so that
    // code that counts the visible buttons doesn't see them disappear.
    for (const button of this.buttons) {
      const isListed = entries.has(Number(button.name));
      if (!isListed) button.active = false;
    }

    // The buttons load in any order. Each one is stored at its activity's index in the list, so that its place among
    // those that have already loaded is known.
    const loadedButtons: Node[] = [];
    const loadButton = async (entry: ActBtnData, order: number) => {
      const button = await this.getActBtn(entry);
      if (!button || !isCurrent()) return;

      loadedButtons[order] = button;
      button.index = this.staticChildCount + Object.values(loadedButtons).indexOf(button);
      this.placeButton(button, order);
      this.setActivityBtnShow(entry, button);
    };

    const activities = [...entries.values()];
    await Promise.all(activities.map((entry, order) => loadButton(entry, order).catch((error) => log.error(error))));
  }

  protected get buttons(): Node[] {
    return this.content.children.slice(this.staticChildCount);
  }

  /**
   * Overridden by bars that position their buttons themselves. `_order` is the activity's index in the server's list.
   */
  protected placeButton(_button: Node, _order: number): void {}

  protected buttonOf(actId: number): Node | null {
    return this.buttons.find(({ name }) => name === String(actId)) ?? null;
  }

  /**
   * Returns the activity's button, and creates it if necessary. Returns null if this type of activity has no button, or
   * if the activity was no longer listed when the button had loaded.
   */
  async getActBtn(entry: ActBtnData): Promise<Node | null> {
    const { act_id, type } = entry;
    const existingButton = this.buttonOf(act_id);
    if (existingButton) return existingButton;

    const address = this.getPrefabName(this.scene_type, type);
    const prefab = address && (await hub.assetHelper.load_res(address, 'prefab'));
    if (!prefab || !this.isValid || !this.entries.has(act_id)) return null;

    // A newer list may have created the button while the prefab was loading.
    return this.buttonOf(act_id) ?? this.createActBtn(entry, prefab);
  }

  getPrefabName(scene: number, type: number): string | undefined {
    return SMALL_BUTTONS.includes(scene) ? entrancePrefab(type, 'small') : ActBtnEntrance[type]?.normal;
  }

  /** Creates the activity's button from its layout, and adds it to the bar. */
  createActBtn({ act_id }: ActBtnData, prefab: Element<any, any>): Node {
    const button = buildNode(prefab, String(act_id), this.content);
    button.setPosition(0, 0);
    UIEventListener.Get(button).Click(() => void this.onClickActivityBtn(button));

    hub.redPointHelper.setActRedPointNode(act_id, button.component(ActivityButton)!.redDot);
    return button;
  }

  /** Shows or hides the activity's button, and updates its text. */
  setActivityBtnShow(entry: ActBtnData, button: Node): void {
    const { type, canshow, canGet } = entry;
    const isRevengeGift = type === ActiveType.ActTypeRevengeGift;
    const hasNothingToClaim = !canGet && ACTIVITY_KINDS[type]?.needsClaim;
    const isAvailable = canshow && !hasNothingToClaim;

    // While the story guides a new player, only the revenge gift is offered.
    button.active = isRevengeGift || (isAvailable && !hub.storyGuideHelper.isGuideIng);
    if (type === ActiveType.ActTypeQsl) eventMananger.sendEvent(EventName.on_qsl_iconshow, button.active, entry);

    // Comes before the countdown on the button, because only the first request for the gift's details says that it is
    // new.
    if (isRevengeGift) void this.openFirstRevengeGift(entry);
    void updateButton(entry, button);
  }

  /** Opens the town's revenge gift automatically the first time that there is one. */
  private async openFirstRevengeGift(entry: ActBtnData): Promise<void> {
    const detail_data = await hub.activityService.getActiveDetail(entry.act_id);
    const isFirstGift =
      readJsonText<ActivityData[typeof ActiveType.ActTypeRevengeGift]>(detail_data?.act_data)?.is_first_trigger === 1;
    if (!isFirstGift) return;

    const townEntry = hub.activityManager.getBtnData(SCENE_TYPE.TOWN, entry.act_id);
    if (!townEntry) return;

    townEntry.detail_data = detail_data;
    await checkAndShowActUi('uiActRevengeGift', townEntry);
  }

  /** Updates the number of hands that are left until the red envelope can be opened. */
  on_deal_hallmsg(id: number, message: unknown): void {
    if (!isPush(Hall.handEnvelopeChanged, id, message)) return;
    const button = this.buttonOf(message.act_id);
    const data = readJsonText<Envelope>(message.act_data);
    if (!button || !data) return;

    const handsLeft = data.remain_count ?? 0;
    const entry = this.entries.get(message.act_id);
    showHands(button, handsLeft);
    // Other screens show the number, too.
    if (entry) eventMananger.sendEvent(EventName.on_game_hongbao_change, [handsLeft, entry]);
  }

  async onClickActivityBtn(button: Node): Promise<void> {
    const entry = this.entries.get(Number(button.name));
    if (!entry) return;
    const isOpen = await openActivity(entry, (window, fields) => this.open(entry, window, fields));
    if (!isOpen && entry.type === ActiveType.ActTypeQuickToRoom && button.isValid) button.active = false;
  }

  protected open(entry: ActBtnData, window: WindowName, fields: object): Promise<boolean> {
    return checkAndShowActUi(window, entry, fields);
  }

  /** Returns the activity's button, or null if it is hidden or doesn't exist. */
  getActBtnNode(type: number, actId: number): Node | null {
    const button = this.entries.get(actId)?.type === type ? this.buttonOf(actId) : null;
    return button?.active ? button : null;
  }
}
