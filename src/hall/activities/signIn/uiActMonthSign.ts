import { ActiveType } from '../../../core/constants/ActiveType.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import { canShare, type ShareWay, shareFor } from '../../../core/tools/shareFor.ts';
import { getDayxOfWeek } from '../../../core/tools/times.ts';
import { isToday } from '../../../core/tools/today.ts';
import { ClaimState } from '../../../core/wire/ClaimState.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { AdSceneType } from '../../../net/commercials/AdSceneType.ts';
import { SharePointType } from '../../../net/share/SharePointType.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { group, rich, text } from '../../../ui/kit/elements/basic.ts';
import { btn, plateTextStyle } from '../../../ui/kit/elements/buttons.ts';
import { type DayView, dayCell, MAKE_UP, MISSED, SIGNED, showDay } from '../../../ui/kit/elements/dayCell.ts';
import { labelledCheck, setCheckLabel } from '../../../ui/kit/elements/labelledCheck.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { type Milestone, milestones } from '../../../ui/kit/elements/milestones.ts';
import { tray } from '../../../ui/kit/elements/surfaces.ts';
import type { DayTone } from '../../../ui/kit/skins/days.ts';
import { PAGE_SIZE } from '../../../ui/rules/activityPage.ts';
import { enterRecommendedRoom } from '../../newPlayer/enterRoom.ts';
import { type ActivityParms, activityFormOf } from '../base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../base/activityWindow.ts';
import { amountText, iconOf } from '../base/propTexts.ts';
import {
  barProgress,
  countClaimable,
  currentDay,
  DayState,
  daysOf,
  hasRewards,
  MakeUp,
  type MonthData,
  type MonthEntry,
  Multiplier,
  stepsOf,
} from './monthDays.ts';
import { RecordType } from './sevenDays.ts';
import { watchAdUnlessExempt } from './watchAdUnlessExempt.ts';

const CELL_SIZE = [112, 84] as const;
const CELL_GAP = 8;
const DAYS_PER_WEEK = 7;
const SATURDAY = 6;

const page = group(
  { size: PAGE_SIZE },
  {
    'leji_desc@RichText': rich('', { at: [-416, 222], anchor: [0, 0.5], fontSize: 24 }),
    'adv_toggle@Toggle': labelledCheck('', { at: [166, 222] }),
    'btn_rule@': ruleBtn({ at: [400, 222] }),
    'day_scrollView@ListView': list({
      at: [-6, 58],
      size: [832, 268],
      item: dayCell(CELL_SIZE),
      column: DAYS_PER_WEEK,
      gap: CELL_GAP,
    }),
    bottom: tray(
      { at: [0, -166], size: [856, 160] },
      { 'steps@Milestones': milestones({ at: [-120, 8], size: [540, 110] }) },
    ),
    'btn_sign@': btn(
      '',
      { at: [308, -166], size: [204, 76] },
      { 'btn_sign_desc@Label': text('', { ...plateTextStyle('gold', 32), at: [0, 3] }) },
    ),
    'btn_fast_enter@': btn('快速开始', { at: [308, -166], size: [204, 76], color: 'jade' }),
  },
);

const DAY_MARKS: Record<number, Partial<DayView>> = {
  [DayState.TODAY]: { isOpen: true },
  [DayState.MAKE_UP]: { stamp: MAKE_UP },
  [DayState.NO_MAKE_UP]: { stamp: MAKE_UP },
  [DayState.SIGNED]: { stamp: SIGNED },
  [DayState.MISSED]: { stamp: MISSED },
};

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActMonthSign: uiActMonthSign;
  }
}

/** The month as a calendar, with a reward for each day and extra rewards for signing in on many days. */
@activityWindow('hall_signin://uiActMonthSign', { title: '每月签到', hostedAt: 'ui_act://uiActMonthSign' }, page)
export class uiActMonthSign extends activityFormOf(page) {
  declare currDetailData: MonthData;
  protected override readonly defaultDetails: Partial<MonthData> = { days: 0, r_type: MakeUp.ADVERT };
  /** The row of the calendar to which the list has scrolled last; null if the window has just opened. */
  private currentWeek: number | null = null;
  /** When the calendar was last drawn, by the server's clock. */
  private drawnAt = 0;

  private readonly tapHandlers: Record<number, (day: MonthEntry) => void> = {
    [DayState.LATER]: () => hub.UiToast.showToast('未到领取时间'),
    [DayState.TODAY]: (day) => this.claimMultiplied(RecordType.DAY, day),
    [DayState.MAKE_UP]: (day) => this.makeUp(day),
    [DayState.NO_MAKE_UP]: () => hub.UiToast.showToast('补签次数不足'),
  };

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_sign).Click(() => this.signIn());

    UIEventListener.Get(this.btn_fast_enter).Click(() => {
      hub.activityManager.clearTaskShowList();
      void enterRecommendedRoom();
    });

    this.adv_toggle.changed.on(() => this.setSignDesc());
    this.steps.tapped.on((index) => this.onStepClick(index));
  }

  override reload(parms: ActivityParms): void {
    this.currentWeek = null;
    super.reload(parms);
  }

  protected override draw(data: MonthData): void {
    this.drawnAt = serverTime.now();

    const days = daysOf(data);
    this.leji_desc.text = `您已累计签到：<color=#C2352A>${data.days}</color>天`;

    setCheckLabel(this.adv_toggle, `${this.multiplierName}领取${data.ad_times}倍`);
    this.adv_toggle.node.active = !!data.times_type;

    // Once the player has signed in today, a button that starts a game replaces the one for signing in.
    const isOpen = days.some(({ status }) => status === DayState.TODAY);
    this.btn_sign.active = isOpen;
    this.btn_fast_enter.active = !isOpen;
    this.setSignDesc();

    this.drawDays(days);
    this.drawSteps(data);

    // Corrects the red dot's number. Each claim reduces it by one, even the claim of a missed day, which isn't included
    // in that number.
    const claimableCount = countClaimable(data);
    if (claimableCount) this.setRedDotCount(claimableCount);
  }

  protected override keepsRedDot(data: MonthData): boolean {
    return hasRewards(data);
  }

  private get multiplierName(): string {
    return this.currDetailData.times_type === Multiplier.SHARE ? '分享' : '视频';
  }

  private get isMultiplied(): boolean {
    return this.adv_toggle.node.active && this.adv_toggle.isChecked;
  }

  private setSignDesc(): void {
    this.btn_sign_desc.text = this.isMultiplied ? `${this.multiplierName}领取` : '立即签到';
  }

  private drawDays(days: MonthEntry[]): void {
    const view = this.day_scrollView;
    const today = currentDay(days);
    view.show('days', days, (cell, day) => this.drawDay(cell, day, dayTone(day, today)));

    // Scrolls to the current week, but only when the window opens or another week begins.
    const week = Math.floor((today - 1) / DAYS_PER_WEEK);
    if (week === this.currentWeek) return;
    this.currentWeek = week;
    // Waits for the next frame, because only then does the list know its length.
    this.scheduleOnce(() => view.scrollView!.scrollTo({ y: week * (CELL_SIZE[1] + CELL_GAP) }, 0.5));
  }

  private drawDay(cell: Node, day: MonthEntry, tone: DayTone): void {
    const { number, status, prop: [reward] = [] } = day;
    const icon = iconOf(reward?.prop_id ?? 0);
    const words = reward ? amountText(reward) : '';
    showDay(cell, { title: `${number}`, icon, words, tone, ...DAY_MARKS[status] });
    UIEventListener.Get(cell).Click(() => this.tapHandlers[status]?.(day));
  }

  private drawSteps(data: MonthData): void {
    const steps = stepsOf(data);
    const stepViews = steps.map(
      ({ number, status, prop: [reward] = [] }, index): Milestone => ({
        at: (index + 1) / steps.length,
        title: `${number}天`,
        icon: iconOf(reward?.prop_id ?? 0),
        count: reward ? amountText(reward) : '',
        state: status,
      }),
    );
    this.steps.show(stepViews, barProgress(data.days, steps));
  }

  private signIn(): void {
    const today = daysOf(this.currDetailData).find(({ status }) => status === DayState.TODAY);
    if (today) this.claimMultiplied(RecordType.DAY, today);
  }

  /** Called when the player taps an extra reward for signing in on many days. */
  private onStepClick(index: number): void {
    const step = stepsOf(this.currDetailData)[index]!;
    if (step.status === ClaimState.NOT_YET) hub.UiToast.showToast('未到领取时间');
    if (step.status === ClaimState.CLAIMABLE) this.claimMultiplied(RecordType.STEP, step);
  }

  /** Claims a reward. If the box is ticked, the player gets a multiple of it for an advertisement or a share. */
  private claimMultiplied(kind: number, entry: MonthEntry): void {
    const { drawnAt } = this;
    const multiplier = this.isMultiplied ? this.currDetailData.times_type : Multiplier.NONE;
    const claimReward = () => {
      // An advertisement may run past midnight. The day is then a missed one, and claiming its reward would make it up,
      // for which the player would pay.
      const isMissedByNow = kind === RecordType.DAY && !isToday(drawnAt);
      if (!isMissedByNow) this.claimEntry(kind, entry, multiplier);
    };

    if (multiplier === Multiplier.ADVERT) void watchAdUnlessExempt(this, AdSceneType.ad_6, claimReward);
    else if (multiplier === Multiplier.SHARE) this.share(claimReward);
    else claimReward();
  }

  /** Claims the reward of a missed day after the player has watched an advertisement, shared, or agreed to its price. */
  private makeUp(day: MonthEntry): void {
    const { r_type: makeUpMethod } = this.currDetailData;
    const { cost } = this;
    const claimDay = () => this.claimEntry(RecordType.DAY, day);

    if (makeUpMethod === MakeUp.ADVERT) void watchAdUnlessExempt(this, AdSceneType.ad_7, claimDay);
    else if (makeUpMethod === MakeUp.SHARE) this.share(claimDay);
    else if (cost) askWhetherToPay(cost, claimDay);
    else claimDay();
  }

  /** The item that it costs to make up a missed day; undefined if that isn't paid for with an item. */
  private get cost(): Prop | undefined {
    const { r_type, retroactive_award: [cost] = [] } = this.currDetailData;
    return r_type === MakeUp.ITEM ? cost : undefined;
  }

  /** Calls `callback` after the player has shared, or at once where sharing isn't possible. */
  private share(callback: () => void): void {
    const { act_id } = this.parms;
    const way: ShareWay = {
      point: SharePointType.type_20,
      activity: { act_id, act_type: ActiveType.ActTypeMonthSign },
    };

    if (canShare(way)) shareFor(this, way, callback);
    else callback();
  }

  /** Claims a reward. `kind` is a value of `RecordType`, and `multiplier` a value of `Multiplier`. */
  private claimEntry(kind: number, { number }: MonthEntry, multiplier: number = Multiplier.NONE): void {
    // If making up a missed day costs an item, a claim isn't sent again after a reconnect. If midnight has passed by
    // then, it would be a claim of a missed day, and the player would have to pay.
    const spends = kind !== RecordType.STEP && !!this.cost;
    void this.claim({ month_sign_type: kind, month_sign_number: number, advert: multiplier }, { spends });
  }
}

function askWhetherToPay(cost: Prop, onAgreed: () => void): void {
  showForm('uiActBuqian', { ...cost, okCallBack: onAgreed });
}

function dayTone({ number }: MonthEntry, today: number): DayTone {
  if (number === today) return 'today';
  const now = new Date(serverTime.now());
  const date = new Date(now.getFullYear(), now.getMonth(), number);
  const isWeekend = getDayxOfWeek(date.getTime()) >= SATURDAY;
  return isWeekend ? 'weekend' : 'plain';
}
