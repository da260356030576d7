import { FunctionType } from '../../../core/config/FunctionType.ts';
import { onOffManager } from '../../../core/config/OnOffManager.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { TownPushes } from '../../../core/wire/hall/town.ts';
import { readyToShow } from '../../../engine/assets/expected.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { sceneForms } from '../../../ui/forms/sceneForms.ts';
import { leaveScreen } from '../../../ui/forms/screens.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { group } from '../../../ui/kit/elements/basic.ts';
import { showBackdrop } from '../../start/hallScene.ts';
import { showHelp } from '../../widgets/showHelp.ts';
import { EVENT_TOWN, NoticeKind } from '../rules/kinds.ts';
import { TasksAre } from '../rules/tasks.ts';
import { Seen } from '../service/TownCache.ts';
import type { TownChange, TownData } from '../service/TownData.ts';
import type { BuildingNews, StreetNews } from '../service/townPushes.ts';
import { slidePanel } from '../shared/slidePanel.ts';
import type { TownView } from '../views/TownView.ts';
import { ownLayout } from './ownLayout.ts';
import { TownStatus } from './TownStatus.ts';

const HELP = 8001;
/** How far the panels move out of the way of the build list, also on a long phone, and seconds for that. */
const OUT = { left: -320, right: 300, seconds: 0.2 };

/** The screen of the own town, whichever way it is drawn. */
export abstract class OwnTown extends formOf(ownLayout(group({}, {}))) {
  /** Street shown. */
  townID = 0;
  private readonly status = new TownStatus(this);
  private isRevealed = false;
  /** The street that is complete, until the next one is shown. */
  private levelupInfo: TownPushes[34701] | null = null;

  protected abstract get view(): TownView;
  protected abstract streetName(grade: number): string;

  protected get town(): TownData {
    return hub.townBaseManager.getLocalTownData(globalData.myUid);
  }

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_right;
    const clicks: [Node, () => void][] = [
      [this.buildBtn, () => this.openBuildList()],
      [this.noticeBtn, () => void showForm('UiTownNotice')],
      [this.helpBtn, () => showHelp(HELP)],
      [this.petBtn, () => this.openSeen('UiPet', Seen.PETS, this.petRed)],
      [this.cardBtn, () => this.openMedals()],
      [this.taskBtn, () => void this.openTasks()],
    ];
    for (const [button, act] of clicks) UIEventListener.Get(button).Click(act);
    UIEventListener.Get(this.closeBtn).Click(() => leaveScreen(this, EventName.on_reJoin_hall), AudioName.btnclose);
  }

  // ---- opening and leaving

  override reload(): void {
    this.takePlace();
    const manager = hub.townBaseManager;
    manager.endWork();
    this.levelUp.putAway();
    this.slidePanels(true, 0);
    this.catchUp();
    this.setUserBase();
    void this.vault.refresh();
    manager.myFriendList = [[], [], []];
    void this.targetNode.setFriendList(0, true, () => this.friendsShown());
    this.taskBtn.active = false;
    void this.showTasks();
    void this.showNews();
    eventMananger.sendEvent(EventName.on_town_enterself);
  }

  /** Of the town drawn the other way, which may lie above. */
  private takePlace(): void {
    for (const form of sceneForms())
      if (form instanceof OwnTown && form !== this && (form.node.active || form.isCovered)) form.hide();
  }

  /** Who comes straight from a table has not seen the hall, which takes it down. */
  override onPlayShowEnd(): void {
    showBackdrop(false);
  }

  /** The players beside the town are there. */
  protected friendsShown(): void {}

  override onPlayHideEnd(): void {
    this.levelUp.putAway();
    super.onPlayHideEnd();
  }

  /** Beneath the town of somebody else it heard of no new street. */
  override uncovered(): void {
    this.catchUp();
  }

  /** After a cut everything may be different, and a new day brings new tasks. */
  override async renew(): Promise<void> {
    const still = this.opening();
    await hub.townBaseManager.townInfo(0);
    if (!still()) return;
    this.catchUp();
    void this.showTasks();
    void this.showNews();
    void this.targetNode.setFriendList(this.targetNode.friendType, true);
  }

  // ---- what stands there

  /** Shows the town as it is now. */
  private catchUp(): void {
    this.finishStreet();
    void this.initScene(this.town);
    this.vault.draw();
  }

  async initScene(town: TownData): Promise<void> {
    this.townID = town.city_grade;
    this.status.draw(town, this.streetName(town.city_grade));
    await this.view.draw(town);
    for (const { building_id } of town.building_info) {
      const plot = this.view.holder(building_id);
      if (plot) UIEventListener.Get(plot).Click(() => this.openBuildList());
    }
    if (!this.isRevealed) void this.reveal();
  }

  /** The first time the drawings are still on their way. */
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

  /** What is open to the player, and what he hasn't looked at today. */
  private setUserBase(): void {
    const { redPointRecord } = hub.townBaseManager;
    const entries = [
      [this.petBtn, this.petRed, FunctionType.town_pet, Seen.PETS],
      [this.cardBtn, this.cardRed, FunctionType.town_medal, Seen.MEDALS],
    ] as const;
    for (const [button, red, id, seen] of entries) {
      const isOpen = onOffManager.checkFunctionOpen(id);
      for (const name of ['plate', 'icon']) button.child(name)!.need(Sprite).grey = !isOpen;
      red.active = globalData.isFirstLogin_day && !redPointRecord[seen];
    }
  }

  private async showNews(): Promise<void> {
    const still = this.opening();
    const hasNews = await hub.townBaseManager.hasNews();
    if (still()) this.noticeRed.active = hasNews;
  }

  // ---- what changes meanwhile

  @listen_method(EventName.on_town_change)
  townChange(change: TownChange): void {
    if (change.uid === globalData.myUid) this.status.change(this.town, change);
  }

  @listen_method(EventName.on_town_event)
  townEvent(kind: number, news: unknown): void {
    this.hears[kind]?.(news as never);
  }

  private readonly hears: Record<number, ((news: never) => void) | undefined> = {
    [EVENT_TOWN.TOWN_BUILD_CHANGE]: ({ val, ani }: BuildingNews) => {
      void this.view.change(val, ani).then(() => ani && hub.townBaseManager.endWork());
    },
    [EVENT_TOWN.TOWN_CITY_CHANGE]: ({ val }: StreetNews) => void this.endStreet(val),
    [EVENT_TOWN.TONW_NOTICE_CHANGE]: (kind: number) => {
      this.noticeRed.active = kind > 0;
      if (kind === NoticeKind.VISITED) void this.vault.refresh();
    },
    [EVENT_TOWN.TOWN_MAINUI_CHANGE]: (on: number) => this.slidePanels(on === 1, OUT.seconds),
  };

  /** To fixed places, so that nothing is lost when the build list goes in another way than it came. */
  private slidePanels(isIn: boolean, seconds: number): void {
    const panels = [
      [this.targetNode.node, OUT.left],
      [this.vault.node, OUT.left],
      [this.btnNode, OUT.right],
    ] as const;
    for (const [panel, way] of panels) slidePanel(panel, isIn ? 0 : way, seconds);
  }

  // ---- the end of a street

  private async endStreet(push: TownPushes[34701]): Promise<void> {
    const [first] = push.building_change;
    if (!first || !this.view.holder(first.building_id)) return;
    this.levelupInfo = push;
    await this.view.change(first, true);
    hub.townBaseManager.endWork();
    if (this.levelupInfo !== push || !this.node.active) return;
    this.levelUp.celebrate(push, () => {
      void this.cloud.cover(() => {
        this.catchUp();
        // That of the next street is larger.
        void this.vault.refresh();
      });
    });
  }

  /** Also when the player left before he had seen the next street. */
  private finishStreet(): void {
    const { levelupInfo } = this;
    this.levelupInfo = null;
    // The server may have told of the new street since.
    const isAhead = levelupInfo && this.town.city_grade < levelupInfo.new_city_grade!;
    if (isAhead) hub.townBaseManager.setChangeData_LevelUp(levelupInfo);
  }

  // ---- the ways out

  protected openBuildList(): void {
    void showForm('UiTownUp');
    eventMananger.sendEvent(EventName.on_town_event, EVENT_TOWN.TOWN_CLOSE_GUIDE);
  }

  protected openMedals(): void {
    this.openSeen('UiMedal', Seen.MEDALS, this.cardRed);
    eventMananger.sendEvent(EventName.on_town_event, EVENT_TOWN.TOWN_CLOSE_GUIDE);
  }

  private openSeen(form: string, seen: number, red: Node): void {
    void showForm(form);
    red.active = false;
    hub.townBaseManager.redPointRecord[seen] = 1;
  }

  protected async showTasks(): Promise<void> {
    const still = this.opening();
    const tasks = await hub.townBaseManager.checkTownTask(0);
    if (still()) this.taskBtn.active = tasks !== TasksAre.UNKNOWN && tasks !== TasksAre.PAID;
  }

  /** Claims the reward when all are done, else shows which are open. */
  private async openTasks(): Promise<void> {
    const still = this.opening();
    const tasks = await hub.townBaseManager.checkTownTask(1);
    if (!still()) return;
    if (typeof tasks === 'object') void showForm('UiTownTask', tasks);
    // The button is gone once the reward is there: without an answer he can ask again.
    else this.taskBtn.active = tasks === TasksAre.UNKNOWN;
  }
}
