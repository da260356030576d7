import { D } from '../../core/config/D.ts';
import { OneAtATime } from '../../core/tools/OneAtATime.ts';
import { successOrShowFailure } from '../../core/tools/replies.ts';
import { env } from '../../engine/env.ts';
import type { Node } from '../../engine/Node.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import type { Toggle } from '../../engine/widgets/Toggle.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { setText } from '../../ui/kit/elements/basic.ts';
import { playCheer } from '../popups/rewards/cheer.ts';
import { arrangeInRows, showCells } from '../popups/rewards/RewardItem.ts';
import { type DayGift, giftCells, multiplierOf, Way } from './dayGifts.ts';
import { newGiftLayout } from './newGiftLayout.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiNewGift: UiNewGift;
  }
}

/** States of the gift box on the first day. */
const BoxState = { CLOSED: 1, OPENED: 2 } as const;
const TITLES = ['首日好礼', '次日好礼', '三日好礼'];
/** The server's code for a gift that is claimed without a video or anything else that multiplies it. */
const PLAIN_GIFT = 1;
const CELL_SIZE = 156;
/** Distance between the centers of two rewards, and the space that a reward's text may take up. */
const CELL_DISTANCE = 204;
const TEXT_WIDTH = CELL_DISTANCE - 12;
/** Animations of the gift box. */
const CLOSED_BOX = 'daiji';
const OPENING_BOX = 'zhankai';
/** Row of `subscribe` with the template of the platform's messages to new players. */
const TEMPLATE_ROW = 8;

/** Gift on each of a new player's first three days. Shows a closed box and then its contents. */
@window('hall_newPlayer://UiNewGift', newGiftLayout)
export class UiNewGift extends formOf(newGiftLayout) {
  /** The day whose gift is shown, counting from 1. */
  private getCount = 0;
  private readonly requests = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    // A tap on the box itself also opens it.
    for (const part of [this.openBtn, this.ani.node])
      UIEventListener.Get(part).Click(() => void this.requests.run(() => this.openBox()));

    // Each day has its own buttons. The first one claims the plain gift, and the others a larger one.

    // Day 1: the second button offers messages, which only the mini-game platform has. `offerSubscription` handles its
    // taps.
    this.addClick(this.plain1, () => claimPlainGift(1));
    this.more1.active = env.miniGame;

    // Day 2: a checkbox switches between the plain gift and a video.
    this.addClick(this.plain2, () => claimPlainGift(2));
    this.addClick(this.more2, () => this.claimWithVideo(2));
    this.connectToggle(2, this.Toggle2, this.adInfo2);

    // Day 3: the same, and a third button for adding the game to the favorites, which only the mini-game platform has.
    this.addClick(this.plain3, () => claimPlainGift(3));
    this.addClick(this.more3, () => this.claimWithVideo(3));
    this.favorite3.active = env.miniGame;
    this.addClick(this.favorite3, () => this.claimWithFavorite(3));
    this.connectToggle(3, this.Toggle3, this.adInfo3);
  }

  private claimWithVideo(day: number): void {
    hub.newgiftMgr.videoGetAward(day, this.getBei(Way.VIDEO));
  }

  /** Asks the player to add the game to the platform's favorites, and claims the gift afterwards. */
  private claimWithFavorite(day: number): void {
    this.setVedioTip(true);
    hub.newgiftMgr.collectGetAward(day, this.getBei(Way.FAVORITE));
  }

  override reload({ count: day, state }: { count: number; state: number }): void {
    this.getCount = day;
    for (const part of [this.giftAniBg, this.getGiftBg, this.openBtn]) part.active = false;
    this.setVedioTip(false);

    // On the first day, the player opens the box. On the other days, it opens automatically.
    const hasLaterGift = day > 1 && !!D.guide[day];
    if (day === 1) this.showFirstDay(state);
    else if (hasLaterGift) void this.playOpening(CLOSED_BOX, OPENING_BOX);
    else this.hide();
  }

  /** Shows the closed box or, if the player has opened it before, its contents. */
  private showFirstDay(boxState: number): void {
    if (boxState === BoxState.CLOSED) void this.offerBox();
    else if (boxState === BoxState.OPENED) this.showDay();
    else this.hide();
  }

  /** Shows or hides the instructions for adding the game to the favorites. */
  setVedioTip(isVisible: boolean): void {
    this.vediotip.active = isVisible;
  }

  override onPlayHideEnd(): void {
    hub.wechatClickManager.removeEvent(this.more1);
  }

  /** The multiplier of the gift for a way of claiming it. */
  private getBei(way: number): number {
    return multiplierOf(this.gift, way);
  }

  private get gift(): DayGift {
    return D.guide[this.getCount]!;
  }

  // ---- the gift box

  /** Shows the closed box, and after a moment the button that opens it. */
  private async offerBox(): Promise<void> {
    this.giftAniBg.active = true;
    const isStillOpen = await this.playToEnd(CLOSED_BOX);
    if (!isStillOpen) return;
    this.ani.play(CLOSED_BOX, true);
    this.openBtn.active = true;
  }

  /** Opens the box, if the server agrees. */
  private async openBox(): Promise<void> {
    const canBeOpened = this.openBtn.active;
    if (!canBeOpened) return;

    const isCurrent = this.trackOpening();
    const response = successOrShowFailure(await hub.newgiftMgr.changeState());
    if (!response || !isCurrent()) return;

    this.openBtn.active = false;
    await this.playOpening(OPENING_BOX);
  }

  /** Plays the animations one after another, and then shows the contents of the box. */
  private async playOpening(...animations: string[]): Promise<void> {
    this.giftAniBg.active = true;
    for (const animation of animations) {
      const isStillOpen = await this.playToEnd(animation);
      if (!isStillOpen) return;
    }
    this.showDay();
  }

  /** Plays an animation of the gift box. Returns false if the window was closed or reopened in the meantime. */
  private async playToEnd(animation: string): Promise<boolean> {
    const isCurrent = this.trackOpening();
    await this.ani.playOnce(animation);
    return isCurrent();
  }

  // ---- the gifts in the opened box

  private showDay(): void {
    const day = this.getCount;
    this.giftAniBg.active = false;
    this.getGiftBg.active = true;

    hub.AudioHelper.Self?.playClip(AudioName.reward);
    playCheer(this.splineNode, TITLES[day - 1]);
    this.goldEffobj.play('ab_effect://effect_gold');

    // Each day has a page with its own buttons.
    this.showButtonTexts(day);
    for (const [index, page] of this.pages.entries()) page.active = index + 1 === day;
    const videoHint = `看视频领取${this.getBei(Way.VIDEO)}倍奖励`;
    this.adInfo2.text = videoHint;
    this.adInfo3.text = videoHint;

    const rewards = arrangeInRows(giftCells(this.gift), 1, [CELL_DISTANCE, 0]);
    showCells(this.content, rewards, CELL_SIZE, TEXT_WIDTH);

    if (day === 1 && env.miniGame) this.scheduleOnce(() => this.offerSubscription(), 0.2);
  }

  private showButtonTexts(day: number): void {
    for (const [index, text] of this.gift.btn_text.entries()) {
      const button = this.buttonsOf(day)[index];
      if (button) setText(button, text);
    }
  }

  /** A player who subscribes to the platform's messages gets a larger gift on the first day. */
  private offerSubscription(): void {
    const button = this.more1;
    const template = D.subscribe[TEMPLATE_ROW]?.templateID ?? '';
    const claimIfAccepted = (result: Record<string, unknown> | null | undefined) => {
      if (result?.[template] !== 'accept') return;
      hub.wechatClickManager.removeEvent(button);
      void hub.newgiftMgr.subscribeGetAward(1, this.getBei(Way.SUBSCRIPTION));
    };

    // The platform allows this request only while it handles a tap itself, so the button listens to the platform's
    // touch events instead of the game's.
    hub.wechatClickManager.addEvent(button, () => {
      hub.miniGame.requestSubscribeMessage({ tmplIds: [template] }, claimIfAccepted);
    });
  }

  // ---- buttons

  private get pages(): Node[] {
    return [this.day1, this.day2, this.day3];
  }

  private buttonsOf(day: number): Node[] {
    if (day === 1) return [this.plain1, this.more1];
    return day === 2 ? [this.plain2, this.more2] : [this.plain3, this.more3, this.favorite3];
  }

  private addClick(button: Node, action: () => unknown): void {
    UIEventListener.Get(button).Click(() => void this.requests.run(async () => action()));
  }

  /** The checkbox below the buttons switches between claiming the plain gift and watching a video for a larger one. */
  private connectToggle(day: number, toggle: Toggle, hint: Label): void {
    const [plain, more] = this.buttonsOf(day);
    const updateButtons = (isVideoChosen: boolean) => {
      plain!.active = !isVideoChosen;
      more!.active = isVideoChosen;
    };

    toggle.node.active = hint.node.active = env.miniGame;
    toggle.changed.on(updateButtons);
    updateButtons(toggle.isChecked);
  }
}

const claimPlainGift = (day: number): Promise<void> => hub.newgiftMgr.getAwardPack(day, 1, PLAIN_GIFT);
