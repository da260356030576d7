import { D } from '../../../core/config/D.ts';
import { userHelper } from '../../../core/records/UserHelper.ts';
import { canShare, type ShareWay, shareFor } from '../../../core/tools/shareFor.ts';
import { watchAd } from '../../../core/tools/watchAd.ts';
import { claimStateOf } from '../../../core/wire/ClaimState.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { AdSceneType } from '../../../net/commercials/AdSceneType.ts';
import { SharePointType } from '../../../net/share/SharePointType.ts';
import { PendingTopUp } from '../../../services/pay/PendingTopUp.ts';
import { rewardOf } from '../../../services/player/items.ts';
import { amountOf, namedAmountOf, type Reward } from '../../../services/player/rewards/rewards.ts';
import { PopType } from '../../../services/player/rewards/UiPropRewards.ts';
import { payDiamondsOrTopUp } from '../../../services/shop/payDiamonds.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, rich } from '../../../ui/kit/elements/basic.ts';
import { dayCell, MAKE_UP, MISSED, SIGNED, showDay } from '../../../ui/kit/elements/dayCell.ts';
import { labelledCheck } from '../../../ui/kit/elements/labelledCheck.ts';
import { milestones } from '../../../ui/kit/elements/milestones.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { tray } from '../../../ui/kit/elements/surfaces.ts';
import { PAGE_SIZE } from '../../../ui/rules/activityPage.ts';
import { activityFormOf } from '../base/ActivityForm.ts';
import { ruleBtn } from '../base/activityWindow.ts';
import type { BackgroundLook } from '../gifts/base/giftBackground.ts';
import { askForReminder } from './reminder.ts';
import {
  type DayRecord,
  type DayState,
  dayCount,
  dayRecords,
  dayStateOf,
  dayTitle,
  isClaimable,
  multiplierOffer,
  PayMethod,
  RecordType,
  type SevenDaysData,
  stepRecords,
} from './sevenDays.ts';

const day = dayCell([114, 226]);
/**
 * The y position of the days while the rewards for many days are shown below them. Without these rewards, the days are
 * centered.
 */
const DAYS_Y = 74;

export const sevenDaysPage = group(
  { size: PAGE_SIZE },
  {
    'lb_vip@RichText': rich('', { at: [-416, 222], anchor: [0, 0.5], fontSize: 24 }),
    'dingyue@Toggle': labelledCheck('每天提醒我签到', { at: [130, 222] }),
    'btn_rule@': ruleBtn({ at: [400, 222] }),
    'days_content@': autoLayout({ at: [0, DAYS_Y], layout: { spacingX: 9, room: 856 } }, {}),
    'accumulateRoot@': tray(
      { at: [0, -148], size: [856, 160] },
      { 'steps@Milestones': milestones({ at: [-30, 8], size: [700, 110] }) },
    ),
  },
);

/** The settings that differ between the windows for signing in on seven days. */
export interface Skin {
  title: string;
  /** The window's background, and the drawing that peeks over the top of its page. */
  ground: BackgroundLook;
  art: string;
  /** The text below a day of the sign-in, by the state of the day. */
  notes: Partial<Record<Exclude<DayState, 'makeUp'>, string>>;
  /** If true, missed days don't cause a red dot, even if they can still be made up. */
  ignoresMissedDays?: boolean;
  /** Shown when the player taps a day that has already been claimed. */
  claimedMessage?: string;
  /** Whether a popup always shows the claimed reward. Otherwise, `multiplierOffer` decides. */
  alwaysShowsPopup?: boolean;
  /** Whether a day with several items shows each of them, instead of a single picture. */
  listsItems?: boolean;
  /** Whether the days are labeled with plain numbers. */
  usesPlainNumbers?: boolean;
  /** The kind of invitation that a player sends from a phone to make up a missed day: a value of `share_type`. */
  phoneShare?: number;
  hostedAt?: string;
}

/** The part of a reward that is claimed (`claim_type`): the reward itself, or what a multiplier adds to it. */
const ClaimType = { REWARD: 1, MULTIPLIED: 2 } as const;
/** The `subscribe_type` of activities that offer a daily reminder. */
const OFFERS_REMINDER = 2;

const DAY_STAMPS = { claimed: SIGNED, makeUp: MAKE_UP, missed: MISSED, open: undefined, locked: undefined };
/** The advertisement and the share with which players multiply the reward of a single day. */
const DAY_MULTIPLIERS = { advert: AdSceneType.ad_13, share: { point: SharePointType.type_34 } };
/** The advertisement and the share with which players multiply an extra reward for signing in on several days. */
const STEP_MULTIPLIERS = { advert: AdSceneType.ad_14, share: { point: SharePointType.type_35 } };

/** Seven days with a reward for each, and extra rewards for signing in on many of them. */
export abstract class SevenSignIn extends activityFormOf(sevenDaysPage) {
  declare currDetailData: SevenDaysData;
  protected override readonly changesButtons = true;
  protected override readonly givesFreeCoins = true;
  protected abstract readonly skin: Skin;
  private readonly payment = new PendingTopUp('signIn');

  override init(node: Node): void {
    super.init(node);
    this.steps.tapped.on((index) => {
      const record = stepRecords(this.currDetailData, D.rewardConfig)[index]!;
      void this.onRewardClick(record);
    });
  }

  protected override draw(data: SevenDaysData): void {
    const { vip_add = 0, accumulate_sign_in_day: signedDays } = data;
    this.lb_vip.text = vip_add > 0 ? `贵族奖励加成<color=#C2352A>+${vip_add}%</color>` : '';
    this.drawReminder(data);

    const days = this.daysOf(data);
    repeat(this.days_content, day, days, (cell, record) => this.drawDay(cell, record));

    const steps = stepRecords(data, D.rewardConfig);
    this.days_content.y = steps.length ? DAYS_Y : 0;
    this.drawSteps(steps, dayCount(data), signedDays);

    // Corrects the red dot's number. Each claim reduces it by one, even the claim of a missed day, which isn't included
    // in that number.
    const claimableCount = [...days, ...steps].filter((record) => dayStateOf(record) === 'open').length;
    if (claimableCount) this.setRedDotCount(claimableCount);
  }

  /**
   * Shows the extra rewards for signing in on several days along a bar. Its full length stands for all days of the
   * activity.
   */
  private drawSteps(steps: DayRecord[], totalDays: number, signedDays: number): void {
    this.accumulateRoot.active = steps.length > 0;

    const stepViews = steps.map((record) => {
      const { day } = record;
      const dayState = dayStateOf(record);
      // Missed rewards look like locked ones, because the bar only knows three states.
      const state = claimStateOf({ isReached: dayState === 'open', isClaimed: dayState === 'claimed' });
      return { at: day / totalDays, title: dayTitle(day), ...rewardView(record), count: '', state };
    });
    this.steps.show(stepViews, signedDays / totalDays);
  }

  protected override keepsRedDot(data: SevenDaysData): boolean {
    const records = [...this.daysOf(data), ...stepRecords(data, D.rewardConfig)];
    const isOpen = (record: DayRecord) => dayStateOf(record) === 'open';
    return records.some(this.skin.ignoresMissedDays ? isOpen : isClaimable);
  }

  /** A missed day is lost if it can only be made up by sharing, and sharing isn't possible. */
  private daysOf(data: SevenDaysData): DayRecord[] {
    const isLost = data.countersign_type === PayMethod.SHARE && !canShare(this.makeUpShare);
    const shownData = isLost ? { ...data, countersign_type: PayMethod.NONE } : data;
    return dayRecords(shownData, D.rewardConfig);
  }

  private get makeUpShare(): ShareWay {
    return { point: SharePointType.type_36, type: this.skin.phoneShare };
  }

  /** Shows the box for a daily reminder, which only the mini-game platform can send. */
  private drawReminder({ subscribe_type }: SevenDaysData): void {
    const isOffered = env.miniGame && subscribe_type === OFFERS_REMINDER && !userHelper.isSubScribeSevenSignIn();
    this.dingyue.node.active = isOffered;
    this.dingyue.setSilently(isOffered);
  }

  /** The texts below a missed day that can be made up. They say what the player has to do for it, by `PayMethod`. */
  private get makeUpNotes(): Record<number, string | undefined> {
    return {
      [PayMethod.ADVERT]: '看广告补签',
      [PayMethod.SHARE]: '分享补签',
      [PayMethod.DIAMONDS]: `${this.currDetailData.jewel_num}钻石补签`,
    };
  }

  private drawDay(cell: Node, record: DayRecord): void {
    const { day, select: isToday, buqian_state: makeUpMethod } = record;
    const { notes, listsItems, usesPlainNumbers } = this.skin;
    const state = dayStateOf(record);
    const { icon, words } = rewardView(record);
    const items = listsItems ? severalItemsOf(record) : [];

    showDay(cell, {
      title: usesPlainNumbers ? `${day}` : dayTitle(day),
      icon,
      items,
      // Below the list, only the reward's own name is shown, if it has one.
      words: items.length > 0 ? record.desc : words,
      note: state === 'makeUp' ? this.makeUpNotes[makeUpMethod] : notes[state],
      tone: isToday ? 'today' : 'plain',
      stamp: DAY_STAMPS[state],
      isOpen: state === 'open',
    });
    UIEventListener.Get(cell).Click(() => void this.onRewardClick(record));
  }

  private async onRewardClick(record: DayRecord): Promise<void> {
    const wantsReminder = this.dingyue.node.active && this.dingyue.isChecked;
    if (wantsReminder && isClaimable(record)) {
      const hasAgreed = await askForReminder();
      // Hides the box for the reminder, which is no longer needed.
      if (hasAgreed) this.drawReminder(this.currDetailData);
    }

    if (this.isRunning) this.claimOrExplain(record);
  }

  private claimOrExplain(record: DayRecord): void {
    const { claimedMessage } = this.skin;
    const state = dayStateOf(record);
    if (state === 'locked') hub.UiToast.showToast('奖励未解锁');
    if (state === 'claimed' && claimedMessage) hub.UiToast.showToast(claimedMessage);
    if (state === 'open') void this.getReward(record);
    if (state === 'makeUp') this.makeUpDay(record);
  }

  private makeUpDay(record: DayRecord): void {
    const { buqian_state: makeUpMethod } = record;
    const claimReward = () => void this.getReward(record);
    if (makeUpMethod === PayMethod.DIAMONDS) void this.payForMissedDay(record);
    else if (makeUpMethod === PayMethod.ADVERT) watchAd(AdSceneType.ad_16, claimReward, { owner: this });
    else shareFor(this, this.makeUpShare, claimReward);
  }

  private async payForMissedDay(record: DayRecord): Promise<void> {
    const { jewel_num: costNum } = this.currDetailData;
    const words = { desc: '补签', desc2: '充值成功后,自动为您补签' };
    const hasDiamonds = await payDiamondsOrTopUp(this.payment, { costNum, ...words });
    // The server takes the diamonds when the reward is claimed.
    if (hasDiamonds) await this.getReward(record);
  }

  /** Claims a reward. Some rewards are then shown in a popup. `claim_type` is a value of `ClaimType`. */
  private async getReward(record: DayRecord, claim_type: number = ClaimType.REWARD): Promise<void> {
    const { type, index, shop_id, buqian_state: makeUpMethod } = record;
    const fields = { seven_reward_type: type, new_day_index: index, gift_bag_id: shop_id, claim_type };
    // Where a missed day costs diamonds, a claim isn't sent again after a reconnect. If midnight has passed by then, it
    // would be a claim of a missed day, and the player would have to pay.
    const spends = makeUpMethod === PayMethod.DIAMONDS;
    const reply = await this.claim(fields, { spends });
    if (!reply) return;

    // A reward can be multiplied only once, so the popup doesn't offer it again.
    const offer = claim_type === ClaimType.REWARD ? this.offerAfterClaim(record) : 'plain';
    if (offer) this.showReward(record, reply.reward_new ?? [], offer);
  }

  /** Returns what the popup offers after a reward was claimed, or null if no popup opens. */
  private offerAfterClaim(record: DayRecord): 'plain' | 'ad' | 'share' | null {
    const defaultOffer = this.skin.alwaysShowsPopup ? 'plain' : null;
    return multiplierOffer(record) ?? defaultOffer;
  }

  /** Opens a popup with the reward, and with a button that multiplies it if that is offered. */
  private showReward(record: DayRecord, props: Reward[], offer: 'plain' | 'ad' | 'share'): void {
    const { type, fanbei_rate: factor } = record;
    const { advert, share: shareOptions } = type === RecordType.DAY ? DAY_MULTIPLIERS : STEP_MULTIPLIERS;

    let popType: PopType = PopType.normal;
    if (offer === 'ad') popType = PopType.ad;
    if (offer === 'share' && canShare(shareOptions)) popType = PopType.share;

    const claimMultiplied = () => void this.getReward(record, ClaimType.MULTIPLIED);
    const popup = {
      props,
      adCallback: () => watchAd(advert, claimMultiplied, { owner: this }),
      shareCallback: () => shareFor(this, shareOptions, claimMultiplied),
    };

    const isReplaced = props.some(({ replacement }) => replacement);
    // The popup's button names only what is added to the reward that the player already has.
    hub.UiPropRewards.showProp(popup, popType, isReplaced, factor - 1);
  }
}

/** Some rewards have no name or picture of their own, so those of their items are used. */
function rewardView({ shop_id, desc, respath }: DayRecord) {
  const props = rewardOf(shop_id);
  return {
    words: desc || props.map(namedAmountOf).join(' '),
    icon: respath || D.itemList[props[0]?.prop_id ?? 0]?.itemIcon,
  };
}

/** Returns the pictures and amounts of the reward's items, or an empty list if it is a single item. */
function severalItemsOf({ shop_id }: DayRecord) {
  const props = rewardOf(shop_id);
  if (props.length < 2) return [];
  return props.map((prop) => ({ icon: D.itemList[prop.prop_id]?.itemIcon, amount: `x${amountOf(prop)}` }));
}
