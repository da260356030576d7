import { listen_method } from '../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { dovTools } from '../../../core/tools/DovTools.ts';
import type { TargetTown } from '../../../core/wire/hall/town.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import { readyToShow } from '../../../engine/assets/preloading.ts';
import type { Vec3 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { Widget } from '../../../engine/widgets/Widget.ts';
import { hub } from '../../../hub.ts';
import { askToConfirm } from '../../../net/questions.ts';
import { itemCountText } from '../../../services/player/me.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { leaveScreen } from '../../../ui/forms/screens.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { group, setText } from '../../../ui/kit/elements/basic.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { GuideStep } from '../guide/TownGuideConfig.ts';
import { EVENT_TOWN, TownAction, TownItemID } from '../rules/kinds.ts';
import { withinStreets } from '../rules/streets.ts';
import type { FriendPage } from '../service/friends.ts';
import { blockTouchesWhile } from '../shared/hold.ts';
import { playerTag, showPlayerTag } from '../shared/playerTag.ts';
import { showRewardPopup } from '../shared/rewardSeen.ts';
import { slidePanel } from '../shared/slidePanel.ts';
import { daylightTint } from '../views/daylight.ts';
import { waitAtMost } from '../views/effects.ts';
import type { TownView } from '../views/TownView.ts';
import { AttackMode } from './AttackMode.ts';
import { CoinMode } from './CoinMode.ts';
import { historyLines } from './historyLines.ts';
import type { Mode, VisitAction, VisitedTown } from './Mode.ts';
import type { PetAction } from './pets.ts';
import { type Boxes, RaidMode } from './RaidMode.ts';
import { rollNum } from './RaidPanel.ts';
import { actionBtn, visitLayout } from './visitLayout.ts';

const { LOOK, RAID, ATTACK, VISIT } = TownAction;

const HINTS: Record<TownAction, string> = {
  [LOOK]: '',
  [RAID]: '点击宝箱投下炸弹，抢走里面的锤子',
  [ATTACK]: '选一座房子，发射导弹',
  [VISIT]: '点击金币，捞走金库里的金币',
};
/** Space to the left and right of the lines about the two players. */
const LINE_MARGIN = 28;
/** How much higher the button of the current action is placed than the others. */
const RAISED_Y = 20;
/** Time after which the window has certainly finished opening, in seconds. */
const OPENING_TIME = 1;
/** How far the list of players slides out, and how long that takes in seconds. */
const LIST_SLIDE = { distance: -320, seconds: 0.1 };

/** A visit to another player's town that is about to begin. */
interface Arrival {
  uid: number;
  town: TargetTown;
  /** What the player has come for. */
  action: TownAction;
  /** The list in which the player has found the town. If absent, the list next to the town stays as it is. */
  page?: FriendPage;
  /** The town owner's position in the list where the player found the town, from 1, or -1 if there is none. */
  rank: number;
  /** Step of the town's tutorial that is shown once the other player's town is open; 0 for none. */
  guideStep?: number;
}

/** Base class of the two screens for another player's town: on the map, and as a single street. */
export abstract class Visit extends formOf(visitLayout(group({}, {}))) implements VisitedTown {
  actType: TownAction = LOOK;
  target_uid = 0;
  townDataInfo!: TargetTown;
  private modes!: Record<VisitAction, Mode> & { [RAID]: RaidMode; [VISIT]: CoinMode };

  abstract get view(): TownView;
  abstract hasPet(action: PetAction): boolean;
  abstract playPetStrike(action: PetAction, shot: (from: Vec3) => Promise<void>): Promise<void>;
  protected abstract streetName(grade: number): string;
  /** Creates the boxes for a raid. */
  protected abstract createBoxes(onTap: (box: Node) => void): Boxes;
  /** Adjusts the view to what the player is doing now. */
  protected abstract adjustView(action: TownAction, animate: boolean): void;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_right;
    for (const { button, action } of this.actionButtons)
      UIEventListener.Get(button).Click(() => void this.onActionClick(action));
    UIEventListener.Get(this.closeBtn).Click(() => this.onCloseClick(), AudioName.btnclose);
  }

  /** Also called for Esc and a phone's back key, which work even while touches are blocked. */
  private onCloseClick(): void {
    // Otherwise the player would miss the result of a missile, for example.
    const isBlocked = this.forbid.active;
    if (!isBlocked) this.closePanel();
  }

  /** Returns to the screen from which the player came: their own town or the hall. */
  closePanel(): void {
    leaveScreen(this, EventName.on_reJoin_hall);
  }

  /** A new day brings new visits, whose number `bagChange` shows. */
  override renew(): void {
    void hub.townBaseManager.townInfo(0);
  }

  // ---- opening a town

  /** Shows another player's town. Until everything is ready, the player can't tap anything. */
  initScene(arrival: Arrival): Promise<void> {
    return blockTouchesWhile(this.forbid, () => this.arrive(arrival));
  }

  private async arrive({ uid, town: reply, action, page, rank, guideStep = 0 }: Arrival): Promise<void> {
    const isCurrent = this.trackOpening();
    const town = withinStreets(reply);
    this.prepareModes(uid, town);
    this.setUserInfo();
    this.showButtons();

    // The list next to the town changes to the one in which the player has found the town.
    if (page !== undefined) void this.targetNode.setFriendList(page, false);
    const shownList = page ?? this.targetNode.friendType;
    this.showRankInfo(shownList, rank);

    // A player who returns in the middle of a raid continues it.
    const continuesRaid = action === LOOK && !!town.tuxi_found?.length;
    const firstAction = continuesRaid ? RAID : action;
    // `enterMode` does this too, but only once the town has loaded.
    this.slideList(firstAction);

    await this.revealTown();
    if (!isCurrent()) return;

    this.scheduleOnce(() => this.hideMeadow(), OPENING_TIME);

    await this.enterMode(firstAction, { animate: false });
    // In a raid that continues, a tap on the button for raids would end it.
    const isAlreadyRaiding = this.actType === RAID && guideStep === GuideStep.RAID;
    if (guideStep && !isAlreadyRaiding) showForm('UiTownGuide', guideStep);
  }

  /** Ends what the player was doing in the previous town, and prepares the actions for this one. */
  private prepareModes(uid: number, town: TargetTown): void {
    // The window may have been closed in the middle of an action.
    this.modeOf(this.actType)?.leave();

    this.target_uid = uid;
    this.townDataInfo = town;
    this.view.markers.removeChildren();
    this.actType = LOOK;

    const attackMode = new AttackMode(this);
    attackMode.forgetMissingTarget();
    this.modes = {
      [RAID]: new RaidMode(this, this.tuxiNode, (onTap) => this.createBoxes(onTap)),
      [ATTACK]: attackMode,
      [VISIT]: new CoinMode(this),
    };
  }

  /** Draws the town in front of a meadow, and shows it once its pictures have loaded. */
  private async revealTown(): Promise<void> {
    this.meadow.active = true;
    this.meadow.tint = daylightTint();
    this.buildNode.opacity = 0;
    await this.view.draw(this.townDataInfo);
    await readyToShow(this.buildNode);
    await waitAtMost(1, tween(this.buildNode).to(0.2, { opacity: 255 }).ended());
  }

  /** Hides the meadow once the town covers it completely, because drawing it would be a waste. */
  private hideMeadow(): void {
    this.meadow.active = this.buildNode.opacity < 255;
  }

  private setUserInfo(): void {
    const { target_name: name, t_user_head: head, t_vip_level: vip_level, city_grade, hammer_num } = this.townDataInfo;
    fieldsOf(this.imghead, playerTag).nick.color = INK.cream;
    showPlayerTag(this.imghead, { name, head, vip_level });
    this.townlevel.text = this.streetName(city_grade);
    this.chuiziInfo.text = dovTools.format(hammer_num);
  }

  /** Shows what the other player has recently done to this player, or nothing if there is nothing to say. */
  private showRankInfo(page: number, rank: number): void {
    const lines = historyLines(page, rank, this.townDataInfo);
    this.history.active = lines.length > 0;

    for (const [index, node] of this.lines.children.entries()) {
      node.active = index < lines.length;
      node.ensureComponent(Label).text = lines[index] ?? '';
    }

    // Make the panel as wide as the longest line.
    const widths = this.lines.children.map((node) => transformOf(node).width);
    transformOf(this.history).width = Math.max(...widths) + 2 * LINE_MARGIN;
    this.history.ensureComponent(Widget).align();
  }

  loseHammers(count: number): void {
    const previous = this.townDataInfo.hammer_num;
    this.townDataInfo.hammer_num = Math.max(0, previous - count);
    if (count) rollNum(previous, this.townDataInfo.hammer_num, this.chuiziInfo);
  }

  /** A player was selected in the list next to the town. */
  @listen_method(EventName.on_town_change_other)
  toOtherImmdi(uid: number, rank: number): void {
    if (!this.node.active) return;
    if (uid === this.target_uid) hub.UiToast.showToast('你已经在这个玩家的小镇啦！', 1.5);
    else void blockTouchesWhile(this.forbid, () => hub.townBaseManager.enterOtherTownImmediately(this, uid, rank));
  }

  // ---- actions

  /** Starts the action whose button was tapped, if it is possible now. */
  private async onActionClick(action: VisitAction): Promise<void> {
    eventMananger.sendEvent(EventName.on_town_event, EVENT_TOWN.TOWN_CLOSE_GUIDE);

    const refusal = this.modes[action].refusal();
    if (refusal) {
      hub.UiToast.showToast(refusal, 1.5);
      return;
    }

    const isCurrent = this.trackOpening();
    const mayLeaveRaid = await this.checkTuxiBreak();
    if (!mayLeaveRaid || !isCurrent()) return;

    // A second tap on the same button ends the action.
    const nextAction = action === this.actType ? LOOK : action;
    await blockTouchesWhile(this.forbid, () => this.enterMode(nextAction, { animate: true }));
  }

  /**
   * Returns whether the player may switch to another action. Asks first if that gives up the remaining bombs of a raid.
   */
  private async checkTuxiBreak(): Promise<boolean> {
    const message = '现在切换会退出抢锤子放弃剩余的炸弹，确定退出？';
    return !this.modes[RAID].isUnderWay || askToConfirm({ message, ok: '确定', cancel: '取消' });
  }

  /** Changes from one action to another. */
  private async enterMode(action: TownAction, { animate }: { animate: boolean }): Promise<void> {
    this.modeOf(this.actType)?.leave();
    this.actType = action;

    // If the player leaves a raid, it can't be continued during this visit. Its results so far are removed.
    if (action !== RAID) this.townDataInfo.tuxi_found = undefined;

    this.slideList(action);
    this.adjustView(action, animate);
    this.showButtons();

    await this.modeOf(action)?.enter();
  }

  /** Slides the list of players out during an action, and back in when the player isn't doing anything else. */
  private slideList(action: TownAction): void {
    const distance = action === LOOK ? 0 : LIST_SLIDE.distance;
    slidePanel(this.targetNode.node, distance, LIST_SLIDE.seconds);
  }

  private modeOf(action: TownAction): Mode | null {
    return action === LOOK ? null : this.modes[action];
  }

  runAction(action: () => Promise<Prop | null>): void {
    const isCurrent = this.trackOpening();
    void blockTouchesWhile(this.forbid, async () => {
      const prize = await action();
      if (prize && isCurrent()) await this.operOver(prize, isCurrent);
    });
  }

  private async operOver(prize: Prop, isCurrent: () => boolean): Promise<void> {
    this.showButtons();
    await waitAtMost(1, this.wait(0.2));
    if (!isCurrent()) return;
    await showRewardPopup([prize]);
    if (isCurrent()) await this.enterMode(LOOK, { animate: true });
  }

  // ---- buttons for the actions

  /** Also listens to `on_town_change`, which is sent when the number of visits left today changes. */
  @listen_method([EventName.on_bag_itemChange, EventName.on_town_change])
  bagChange(): void {
    const { rest_fish_times: visitsLeft } = hub.townBaseManager.getLocalTownData(globalData.myUid);
    const countText = (item: number) => itemCountText(item, (count) => `x${count}`);
    fieldsOf(this.tuxicard, actionBtn).num.text = countText(TownItemID.TownItem_TuxiCard);
    fieldsOf(this.attcard, actionBtn).num.text = countText(TownItemID.TownItem_AttCard);
    fieldsOf(this.stealBtn, actionBtn).num.text = `x${visitsLeft}`;
  }

  private get actionButtons() {
    return [
      { button: this.tuxicard, action: RAID },
      { button: this.attcard, action: ATTACK },
      { button: this.stealBtn, action: VISIT },
    ];
  }

  private showButtons(): void {
    this.bagChange();
    for (const { button, action } of this.actionButtons) button.y = action === this.actType ? RAISED_Y : 0;

    const areCoinsTaken = this.modes[VISIT].stealCount > 0;
    const { caption, icon } = fieldsOf(this.stealBtn, actionBtn);
    setText(caption, areCoinsTaken ? '不可捞金' : '捞金币');
    icon.grey = areCoinsTaken;

    this.hint.active = this.actType !== LOOK;
    this.tip.text = HINTS[this.actType];
  }
}
