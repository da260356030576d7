import { FunctionType } from '../../../core/config/FunctionType.ts';
import { onOffManager } from '../../../core/config/OnOffManager.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { ClaimState } from '../../../core/wire/ClaimState.ts';
import type { HallContent } from '../../../core/wire/hallMessages.ts';
import { readyToShow } from '../../../engine/assets/preloading.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../../ui/forms/Forms.ts';
import { sceneForms } from '../../../ui/forms/sceneForms.ts';
import { leaveScreen } from '../../../ui/forms/screens.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { group } from '../../../ui/kit/elements/basic.ts';
import { showBackdrop } from '../../start/hallScene.ts';
import { showHelp } from '../../widgets/showHelp.ts';
import { EVENT_TOWN, NO_NEW_NOTICE, NoticeKind, PanelSlide } from '../rules/kinds.ts';
import { TaskRequest, UNKNOWN } from '../rules/tasks.ts';
import { FriendList } from '../service/friends.ts';
import { RedPointIndex } from '../service/TownCache.ts';
import type { TownChange, TownData } from '../service/TownData.ts';
import type { BuildingNews, TownEvent } from '../service/townPushes.ts';
import { slidePanel } from '../shared/slidePanel.ts';
import { daylightTint } from '../views/daylight.ts';
import type { TownView } from '../views/TownView.ts';
import { ownLayout } from './ownLayout.ts';
import { TownStatus } from './TownStatus.ts';

declare module '../../../core/events/Events.ts' {
  interface Events {
    on_town_enterself: [];
  }
}

const HELP_ID = 8001;
/**
 * How far the panels at each edge move to make room for the list of buildings, and how many seconds that takes. The
 * distance is also sufficient on long phones.
 */
const PANEL_SLIDE = { leftPanels: -320, rightPanels: 300, seconds: 0.2 };

/** Base class of the two screens for the player's own town: on the map, and as a separate scene for each street. */
export abstract class OwnTown extends formOf(ownLayout(group({}, {}))) {
  /** The street that is currently shown. */
  townID = 0;
  private readonly status = new TownStatus(this);
  private isRevealed = false;
  /** The push message about a completed street, kept until the next street is shown. */
  private levelupInfo: HallContent<'buildingsChanged'> | null = null;

  protected abstract get view(): TownView;
  protected abstract streetName(grade: number): string;

  protected get town(): TownData {
    return hub.townBaseManager.getLocalTownData(globalData.myUid);
  }

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_right;
    this.mist.tint = daylightTint();
    UIEventListener.Get(this.buildBtn).Click(() => this.openBuildList());
    UIEventListener.Get(this.noticeBtn).Click(() => showForm('UiTownNotice'));
    UIEventListener.Get(this.helpBtn).Click(() => showHelp(HELP_ID));
    UIEventListener.Get(this.petBtn).Click(() => this.openSeen('UiPet', RedPointIndex.PETS, this.petRed));
    UIEventListener.Get(this.cardBtn).Click(() => this.openMedals());
    UIEventListener.Get(this.taskBtn).Click(() => void this.openTasks());
    UIEventListener.Get(this.closeBtn).Click(() => leaveScreen(this, EventName.on_reJoin_hall), AudioName.btnclose);
  }

  // ---- opening and leaving

  override reload(): void {
    this.hideOtherScreen();

    // End what was in progress when the town was closed.
    const manager = hub.townBaseManager;
    manager.endWork();
    this.levelUp.hideCelebration();
    this.slidePanels(PanelSlide.IN, 0);

    this.showCurrentState();
    this.setUserBase();
    void this.vault.refresh();

    // Empty lists of players are fetched again.
    manager.myFriendList = [[], [], []];
    void this.targetNode.setFriendList(FriendList.WINNERS, true, () => this.friendsShown());

    // The button for the tasks is hidden until their state is known.
    this.taskBtn.active = false;
    void this.showTasks();
    void this.showNews();

    eventMananger.sendEvent(EventName.on_town_enterself);
  }

  /** Hides the other screen for the player's own town, which would appear again when this one closes. */
  private hideOtherScreen(): void {
    for (const form of sceneForms()) {
      const isOtherScreen = form instanceof OwnTown && form !== this;
      if (isOtherScreen && (form.node.active || form.isCovered)) form.hide();
    }
  }

  /** Players can come here straight from a table. In that case, the hall hasn't hidden the backdrop yet. */
  override onPlayShowEnd(): void {
    showBackdrop(false);
  }

  /** Called once the list of other players is shown next to the town. */
  protected friendsShown(): void {}

  override onPlayHideEnd(): void {
    this.levelUp.hideCelebration();
    super.onPlayHideEnd();
  }

  /** The next street may have opened while another player's town covered this screen. */
  override onUncovered(): void {
    this.showCurrentState();
  }

  /** After a reconnect everything may be different, and a new day brings new tasks. */
  override async renew(): Promise<void> {
    const isCurrent = this.trackOpening();
    await hub.townBaseManager.townInfo(0);
    if (!isCurrent()) return;

    this.showCurrentState();
    void this.showTasks();
    void this.showNews();
    void this.targetNode.setFriendList(this.targetNode.friendType, true);
    void hub.activityManager.checkStaticActive(this.actbtn.scene_type);
  }

  // ---- contents

  private showCurrentState(): void {
    this.finishStreet();
    void this.initScene(this.town);
    this.vault.draw();
  }

  /** Draws the town with its current street. */
  async initScene(town: TownData): Promise<void> {
    this.townID = town.city_grade;
    this.status.draw(town, this.streetName(town.city_grade));
    await this.view.draw(town);

    // A tap on any building opens the list of buildings.
    for (const { building_id } of town.building_info) {
      const plot = this.view.holder(building_id);
      if (plot) UIEventListener.Get(plot).Click(() => this.openBuildList());
    }

    if (!this.isRevealed) void this.reveal();
  }

  /** When the town opens for the first time, mist covers it until its drawings have loaded. */
  private async reveal(): Promise<void> {
    this.isRevealed = true;
    await readyToShow(this.buildNode);
    if (!this.isValid) return;

    const { mist } = this;
    tween(mist)
      .to(0.3, { opacity: 0 })
      .call(() => mist.destroy())
      .start();
  }

  /** Greys out locked features. On the first login of a day, marks those that the player hasn't opened yet. */
  private setUserBase(): void {
    const { redPointRecord } = hub.townBaseManager;
    greyOutIfLocked(this.petFace, FunctionType.town_pet);
    greyOutIfLocked(this.cardFace, FunctionType.town_medal);
    this.petRed.active = globalData.isFirstLogin_day && !redPointRecord[RedPointIndex.PETS];
    this.cardRed.active = globalData.isFirstLogin_day && !redPointRecord[RedPointIndex.MEDALS];
  }

  private async showNews(): Promise<void> {
    const isCurrent = this.trackOpening();
    const hasNews = await hub.townBaseManager.hasNews();
    if (isCurrent()) this.noticeRed.active = hasNews;
  }

  // ---- events

  @listen_method(EventName.on_town_change)
  townChange(change: TownChange): void {
    if (change.uid === globalData.myUid) this.status.change(this.town, change);
  }

  @listen_method(EventName.on_town_event)
  townEvent(...[kind, details]: TownEvent): void {
    switch (kind) {
      case EVENT_TOWN.TOWN_BUILD_CHANGE:
        void this.showBuildingChange(details);
        break;
      case EVENT_TOWN.TOWN_CITY_CHANGE:
        void this.celebrateStreet(details.val);
        break;
      case EVENT_TOWN.TONW_NOTICE_CHANGE:
        this.noticeRed.active = details !== NO_NEW_NOTICE;
        if (details === NoticeKind.VISITED) void this.vault.refresh();
        break;
      case EVENT_TOWN.TOWN_MAINUI_CHANGE:
        this.slidePanels(details, PANEL_SLIDE.seconds);
    }
  }

  private async showBuildingChange({ val: change, ani: isBuilt }: BuildingNews): Promise<void> {
    await this.view.change(change, { isBuilt });
    if (isBuilt) hub.townBaseManager.endWork();
  }

  /** Moves the panels aside for the list of buildings, or back to their normal positions. */
  private slidePanels(direction: 0 | 1, seconds: number): void {
    const isOut = direction === PanelSlide.OUT;
    const leftDistance = isOut ? PANEL_SLIDE.leftPanels : 0;
    const rightDistance = isOut ? PANEL_SLIDE.rightPanels : 0;
    slidePanel(this.targetNode.node, leftDistance, seconds);
    slidePanel(this.vault.node, leftDistance, seconds);
    slidePanel(this.btnNode, rightDistance, seconds);
  }

  // ---- completing a street

  /** Shows the last building of a completed street, then celebrates the street, and then opens the next one. */
  private async celebrateStreet(push: HallContent<'buildingsChanged'>): Promise<void> {
    const [change] = push.building_change;
    const isVisible = !!change && !!this.view.holder(change.building_id);
    if (!isVisible) return;

    // Kept for `finishStreet`, which starts the next street even if the player leaves before the celebration ends.
    this.levelupInfo = push;
    await this.view.change(change, { isBuilt: true });
    hub.townBaseManager.endWork();

    // The player may have left the town in the meantime, or the next street may already be shown.
    const isStillCurrent = this.levelupInfo === push && this.node.active;
    if (isStillCurrent) this.levelUp.celebrate(push, () => this.openNextStreet());
  }

  /** Shows the next street as soon as clouds cover the old one. */
  private openNextStreet(): void {
    void this.cloud.cover(() => {
      this.showCurrentState();
      // Fetch the vault again, because it is larger in the next street.
      void this.vault.refresh();
    });
  }

  /** Moves on to the next street, even if the player left before seeing it. */
  private finishStreet(): void {
    const { levelupInfo } = this;
    this.levelupInfo = null;
    if (!levelupInfo) return;
    // If the town was fetched again in the meantime, it is already in the new street.
    const isInOldStreet = this.town.city_grade < levelupInfo.new_city_grade!;
    if (isInOldStreet) hub.townBaseManager.setChangeData_LevelUp(levelupInfo);
  }

  // ---- opening other windows

  protected openBuildList(): void {
    showForm('UiTownUp');
    eventMananger.sendEvent(EventName.on_town_event, EVENT_TOWN.TOWN_CLOSE_GUIDE);
  }

  protected openMedals(): void {
    this.openSeen('UiMedal', RedPointIndex.MEDALS, this.cardRed);
    eventMananger.sendEvent(EventName.on_town_event, EVENT_TOWN.TOWN_CLOSE_GUIDE);
  }

  private openSeen(form: WindowName, redPointIndex: number, red: Node): void {
    showForm(form);
    red.active = false;
    hub.townBaseManager.redPointRecord[redPointIndex] = 1;
  }

  protected async showTasks(): Promise<void> {
    const isCurrent = this.trackOpening();
    const tasks = await hub.townBaseManager.checkTownTask(TaskRequest.FETCH);
    if (isCurrent()) this.taskBtn.active = tasks !== UNKNOWN && tasks !== ClaimState.CLAIMED;
  }

  /** Claims the reward if all tasks are done; otherwise opens the list of tasks. */
  private async openTasks(): Promise<void> {
    const isCurrent = this.trackOpening();
    const tasks = await hub.townBaseManager.checkTownTask(TaskRequest.CLAIM_REWARD);
    if (!isCurrent()) return;

    // As long as some tasks are open, `tasks` isn't a status, but an object with the times when they were last done.
    const hasOpenTasks = typeof tasks === 'object';
    if (hasOpenTasks) {
      showForm('UiTownTask', tasks);
      return;
    }

    // Hide the button once the reward has been paid. If the request failed, the button stays so that the player can try
    // again.
    const hasFailed = tasks === UNKNOWN;
    this.taskBtn.active = hasFailed;
  }
}

function greyOutIfLocked(face: Node, feature: number): void {
  const isLocked = !onOffManager.checkFunctionOpen(feature);
  for (const sprite of face.componentsBelow(Sprite)) sprite.grey = isLocked;
}
