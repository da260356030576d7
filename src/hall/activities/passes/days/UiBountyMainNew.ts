import { userHelper } from '../../../../core/records/UserHelper.ts';
import { serverTime } from '../../../../core/tools/serverTime.ts';
import { formatTime_obj } from '../../../../core/tools/times.ts';
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import { env } from '../../../../engine/env.ts';
import type { Node } from '../../../../engine/Node.ts';
import { registerSounds } from '../../../../engine/sound/sounds.ts';
import { tween } from '../../../../engine/tween.ts';
import { hub } from '../../../../hub.ts';
import { popup } from '../../../../services/player/PopupQueue.ts';
import type { Reward } from '../../../../services/player/rewards/rewards.ts';
import type { Sale } from '../../../../services/shop/shopTypes.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';
import { group, image, rich } from '../../../../ui/kit/elements/basic.ts';
import { countDownTo } from '../../../../ui/kit/elements/countDownTo.ts';
import { labelledCheck } from '../../../../ui/kit/elements/labelledCheck.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { priceBtn, showPrice } from '../../../widgets/priceBtn.ts';
import { activityFormOf } from '../../base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../../base/activityWindow.ts';
import { soldGoods } from '../../base/soldGoods.ts';
import { askForReminder } from '../../signIn/reminder.ts';
import { dayColumn, showColumn } from './dayColumn.ts';
import {
  BagType,
  bagStates,
  type DayBags,
  type DayPassData,
  focusedDayIndex,
  hasOpenBag,
  isUnlocked,
  paidProps,
} from './dayPass.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    UiBountyMainNew: UiBountyMainNew;
  }
}

const UNLOCK_SOUND = 'audio_passes://unlock';
registerSounds({ [UNLOCK_SOUND]: 'ui-unlock' });

const COLUMN_WIDTH = 112;
const COLUMN_GAP = 6;
const COLUMN_STEP = COLUMN_WIDTH + COLUMN_GAP;
const VISIBLE_COLUMNS = 6;
/** The reminder for this pass: the id of a row in `subscribe`. */
const REMINDER_ID = 3;

const lastColumn = dayColumn(126);

const page = group(
  { size: PAGE_SIZE },
  {
    time: darkPanel(
      { at: [-220, 218], size: [420, 44], radius: 20 },
      { 'lefttime@RichText': rich('', { fontSize: 22, color: '#ffffff' }) },
    ),
    'dingyue@Toggle': labelledCheck('每天提醒我领取', { at: [120, 218] }),
    'btn_rule@': ruleBtn({ at: [400, 218] }),
    'scrollView@ListView': list({
      at: [-67, 14],
      size: [VISIBLE_COLUMNS * COLUMN_STEP - COLUMN_GAP, 344],
      item: dayColumn(COLUMN_WIDTH),
      horizontal: true,
      gap: COLUMN_GAP,
    }),
    'finalDay@': group({ at: [363, 14] }, {}),
    'btn_buy@': priceBtn({ at: [0, -208], size: [320, 70] }),
    'unlock@': group(
      { at: [0, 14], hidden: true },
      {
        light: image('art://light-glow', { size: [700, 700], glow: true, color: '#FFC766' }),
        lock: image('art://glyph-unlock', { size: [180, 180], color: '#B86412' }),
      },
    ),
  },
);

/** Gives a free bag of items for each day, and also a paid one once the player has unlocked the paid bags. */
@activityWindow('hall_passes://UiBountyMainNew', { title: '七日赏金' }, page)
export class UiBountyMainNew extends activityFormOf(page) {
  declare currDetailData: DayPassData;
  protected override readonly changesButtons = true;
  protected override readonly givesFreeCoins = true;
  /** Whether the list has been scrolled to the day with the next reward. */
  private hasScrolled = false;

  private get data(): DayPassData {
    return this.currDetailData;
  }

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_buy).Click(() => this.showOffer());
  }

  override reload(parms: this['parms']): void {
    this.unlock.active = this.hasScrolled = false;
    this.dingyue.setSilently(true);
    super.reload(parms);
  }

  protected override draw(data: DayPassData): void {
    const goods = soldGoods(data.shop_id);
    if (!goods) {
      this.leave();
      return;
    }

    this.drawDays(data);
    this.btn_buy.active = !data.shop_buy_status;
    showPrice(this.btn_buy, goods, { after: '解锁' });
    this.setRedDotCount(hasOpenBag(data) ? 1 : 0);
    this.updateReminderBox();
    countDownTo(this, this.lefttime, data.cycle_end_time, { write: timeLeftText });
  }

  /** Shows the last day next to the scrolling list of the other days, so that the last day is always visible. */
  private drawDays(data: DayPassData): void {
    const days = data.gift_bag_list;
    const earlierDays = days.slice(0, -1);
    this.scrollView.show('days', earlierDays, (cell, bags, index) => this.drawDay(cell, index + 1, bags));

    // A list with the last day, or an empty one if there are no days.
    const lastDay = days.slice(-1);
    repeat(this.finalDay, lastColumn, lastDay, (cell, bags) => this.drawDay(cell, days.length, bags));

    // The list keeps its position when it is drawn again after a claim.
    if (this.hasScrolled) return;
    this.hasScrolled = true;
    this.scrollView.scrollView!.scrollTo({ x: COLUMN_STEP * focusedDayIndex(data) });
  }

  protected override keepsRedDot(data: DayPassData): boolean {
    return hasOpenBag(data);
  }

  /** Shows the box for a daily reminder, unless the player has agreed to one today. */
  private updateReminderBox(): void {
    this.dingyue.node.active = env.miniGame && !userHelper.isSubScribeBounty();
  }

  // ---- bags

  private drawDay(cell: Node, day: number, bags: DayBags): void {
    const hasUnlockedBags = isUnlocked(this.data);
    const { free, paid } = bagStates(bags);
    const showTooEarly = () => hub.UiToast.showToast(`第${day}天才能可领取奖励哦`);

    const tapFree = () => {
      if (free === ClaimState.NOT_YET) showTooEarly();
      else if (free === ClaimState.CLAIMABLE) void this.claimBag(day, BagType.FREE, bags.free_shop_id);
    };

    const tapPaid = () => {
      const isOpen = paid === ClaimState.CLAIMABLE;
      if (paid === ClaimState.NOT_YET) showTooEarly();
      else if (isOpen && hasUnlockedBags) void this.claimBag(day, BagType.PAID, bags.senior_shop_id);
      else if (isOpen) this.showOffer();
    };

    showColumn(cell, { day, bags, isUnlocked: hasUnlockedBags, tapFree, tapPaid });
  }

  async claimBag(day: number, bagType: number, bagId: number): Promise<void> {
    if (this.checkOver()) return;

    // If the box for a daily reminder is checked, the platform first asks the player to allow it.
    const wantsReminder = this.dingyue.node.active && this.dingyue.isChecked;
    const hasAgreed = wantsReminder && (await askForReminder(REMINDER_ID));
    if (hasAgreed) this.updateReminderBox();

    // The window may have closed while the player was asked.
    if (!this.isRunning) return;

    const reply = await this.claim({ cycle_day_index: day, gift_bag_type: bagType, gift_bag_id: bagId });
    // The contents of a paid bag arrive with a push message.
    if (reply && bagType === BagType.FREE) this.showReward(reply.reward ?? []);
  }

  /** Shows the contents of a free bag. If the paid bags are still locked, the popup also offers to unlock them. */
  private showReward(props: Reward[]): void {
    if (isUnlocked(this.data) || !props.length) {
      hub.UiPropRewards.showProp({ props });
      return;
    }

    const offer = { props, props_all: paidProps(this.data), goods: this.data.shop_id, buy: () => this.buy() };
    hub.userManager.queuePopups(() => popup('UiBountyRewards', (form) => form.show(offer)));
  }

  /** Returns whether the pass has ended, and tells the player if so. */
  private checkOver(): boolean {
    const isOver = serverTime.now() / 1000 > this.data.cycle_end_time;
    if (isOver) hub.UiToast.showToast('本期活动已结束');
    return isOver;
  }

  // ---- unlocking the paid bags

  private showOffer(): void {
    const offer = { data: this.data, buy: () => this.buy() };
    showForm('UiBountyBuyNew', offer);
  }

  private buy(): void {
    if (!this.isRunning || isUnlocked(this.data) || this.checkOver()) return;
    void hub.shopManager.buy(this.data.shop_id, { activity: this.activity });
  }

  protected override onBought({ goods }: Sale): void {
    if (this.isRunning && goods.includes(this.data.shop_id)) this.queueUnlockAnimation();
  }

  /** Plays the unlocking animation after all popups have closed, or at once if there are none. */
  private queueUnlockAnimation(): void {
    this.isGotReward = true;
    const isCurrent = this.trackOpening();
    hub.userManager.showNextFun(() => {
      if (isCurrent()) void this.playUnlockAnimation(isCurrent);
    });
  }

  /** Shows an open lock for a moment. Then the list is drawn again and scrolls to the next reward. */
  private async playUnlockAnimation(isCurrent: () => boolean): Promise<void> {
    const { unlock } = this;
    hub.AudioHelper.Self?.playClip(UNLOCK_SOUND);
    unlock.active = true;
    unlock.opacity = 255;
    unlock.setScale(0.3);
    tween(unlock).to(0.4, { scale: 1 }, { ease: 'backOut' }).delay(0.4).to(0.3, { opacity: 0 }).start();
    await this.wait(1.1);
    if (!isCurrent()) return;

    this.hasScrolled = false;
    unlock.active = false;
    await this.refresh();
  }
}

function timeLeftText(seconds: number): string {
  const { d, h, m } = formatTime_obj(seconds);
  const rest = d ? `<color=#FFE56C>${d}</c>天${h}小时${m}分钟` : `<color=#FFE56C>${h}小时${m}分钟</c>`;
  return seconds > 0 ? `距离活动结束: ${rest}` : '活动已结束';
}
