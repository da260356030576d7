import { D } from '../../../../core/config/D.ts';
import { ShowType } from '../../../../core/constants/miniGames.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { userHelper } from '../../../../core/records/UserHelper.ts';
import { serverTime } from '../../../../core/tools/serverTime.ts';
import { canShare, type ShareWay } from '../../../../core/tools/shareFor.ts';
import { inOneLine } from '../../../../core/tools/texts.ts';
import { timeDurationDay } from '../../../../core/tools/times.ts';
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import { env } from '../../../../engine/env.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { AdSceneType } from '../../../../net/commercials/AdSceneType.ts';
import { SharePointType, share_type } from '../../../../net/share/SharePointType.ts';
import { rewardOf } from '../../../../services/player/items.ts';
import { readJsonText } from '../../../../services/shared/jsonText.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { element, group, heading, image, leftAligned, rich, setText, text } from '../../../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../../../ui/kit/elements/buttons.ts';
import { countDownTo } from '../../../../ui/kit/elements/countDownTo.ts';
import { labelledCheck } from '../../../../ui/kit/elements/labelledCheck.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { badge, dot } from '../../../../ui/kit/elements/marks.ts';
import { rewardCell } from '../../../../ui/kit/elements/rewards.ts';
import { panel, rowCard, tray } from '../../../../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { prizeWheel } from '../../../widgets/prizeWheel.ts';
import { showReward } from '../../../widgets/rewardCells.ts';
import type { ClaimReply } from '../../base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../../base/activityWindow.ts';
import { requestMessages } from '../../signIn/reminder.ts';
import { miniGameFormOf, type Price } from '../frame/MiniGame.ts';
import { showPrizeWithOffer } from '../frame/wonWithOffer.ts';
import { ClaimType, claimableCount, type LotteryData, nextSpinType, Offer, stepState, TotalKind } from './lottery.ts';
import { prizeCell, wheelPrizes } from './prizes.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    UiActLotteryWheel: UiActLotteryWheel;
  }
}
declare module '../../../../core/events/Events.ts' {
  interface Events {
    on_LotteryWheel_get_reward: [mode: number];
  }
}

const CELL_COUNT = 8;
const WHEEL_SIZE = 470;
/** The id of the row in `subscribe` for the reminder that the next free spin is available. */
const REMINDER_ID = 6;

/** A lock at the edge of each cell of the wheel. */
const locks = element({}, (node) => {
  const radius = WHEEL_SIZE * 0.45;
  for (let index = 0; index < CELL_COUNT; index++) {
    const angle = ((index + 0.5) * 2 * Math.PI) / CELL_COUNT;
    const position = [Math.sin(angle) * radius, Math.cos(angle) * radius] as const;
    buildNode(image('art://glyph-lock', { at: position, size: [26, 26], color: '#7C0F18' }), `${index}`, node);
  }
});

const stepLayout = rowCard(
  { size: [336, 74] },
  {
    'cell@': rewardCell({ at: [-126, 0], side: 60 }),
    'name@Label': text('', { at: [-86, 14], ...leftAligned(160, 28), weight: 700 }),
    'needs@RichText': rich('', { at: [-86, -15], anchor: [0, 0.5], fontSize: 18, color: INK.second }),
    'tick@': image('art://glyph-check', { at: [132, 0], size: [40, 40], color: '#128562' }),
    'point@': dot({ at: [158, 26] }),
  },
);

const button = { at: [252, -176], size: [300, 88] } as const;

const page = group(
  { size: PAGE_SIZE },
  {
    'wheel@PrizeWheel': prizeWheel({
      at: [-184, 4],
      sectors: CELL_COUNT,
      side: WHEEL_SIZE,
      tick: 'ui_act://static/rouletteroll',
    }),
    'locks@': { ...locks, place: { at: [-184, 4] } },
    'left@Label': text('', { at: [224, 226], fontSize: 22, weight: 700, color: INK.second }),
    'totals@': tray(
      { at: [252, 55], size: [364, 290] },
      {
        'total_count@RichText': rich('', { at: [0, 121], fontSize: 22 }),
        'steps@ListView': list({ at: [-6, -20], size: [336, 238], item: stepLayout, gap: 8, bar: false }),
      },
    ),
    'cat@': image('art://cat-cheering', { at: [252, 55], size: [275, 290] }),
    'dingyue@Toggle': labelledCheck('订阅提醒，解锁全部奖品', { at: [132, -111], on: true }),
    'btn_free@': btn('免费抽奖', button, {
      'vip@': badge('', 'red', { at: [112, 42], size: [92, 32], round: true }),
    }),
    'vipNote@Label': text('', { at: [252, -236], fontSize: 18, color: INK.second }),
    'btn_ad@': btn('看广告抽奖', { ...button, color: 'jade', icon: 'art://glyph-play' }),
    'btn_share@': btn('分享抽奖', { ...button, color: 'jade', icon: 'art://glyph-share' }),
    'none@Label': heading('次数不足，请明日再来', { at: button.at, align: 'center' }),
    'btn_rule@': ruleBtn({ at: [404, 226] }),
    'rules@': panel(
      { size: PAGE_SIZE, hidden: true },
      {
        'picture@Sprite': image(null, { size: [820, 460] }),
        'rules_close@': roundBtn('art://glyph-back', { at: [-384, 204], size: [52, 52] }),
      },
    ),
  },
);

const withCount = (caption: string, count: number) => `${caption}<color=#C2352A>${count}</color>`;

/** A wheel with a free spin every day, and extra rewards for many spins. */
@activityWindow('hall_wheels://UiActLotteryWheel', { title: '每日转盘' }, page)
export class UiActLotteryWheel extends miniGameFormOf(page) {
  declare currDetailData: LotteryData;
  protected override readonly defaultDetails: Partial<LotteryData> = { free_rem_num: 0 };
  protected override readonly givesFreeCoins: boolean = true;
  /**
   * The row of `rewardConfig` whose prizes the wheel shows. They are only drawn again if they change, because that
   * moves the pointer back to its start.
   */
  private shownPrizes = 0;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_free).Click(() => void this.spinFree());
    UIEventListener.Get(this.btn_ad).Click(() => this.payThen({ advert: AdSceneType.ad_10 }, () => void this.spin()));
    UIEventListener.Get(this.btn_share).Click(() => this.payThen({ share: this.shareWay }, () => void this.spin()));
    UIEventListener.Get(this.rules_close).Click(() => {
      this.rules.active = false;
    });
    this.dingyue.changed.on(() => this.updateLocks());
  }

  protected override draw(data: LotteryData): void {
    this.showPrizes(data.reward);
    this.showButtons(data);
    this.showReminder(!!data.enable_subs);
    this.updateLocks();
    this.showTotals(data);

    // The rules are either a picture on this page, or a text in a window of its own.
    this.rules.active = false;
    if (data.url) this.btn_rule.active = true;
    UIEventListener.Get(this.btn_rule).Click(() => this.showRules(data.url));

    const write = (seconds: number) => `*剩余时间：${timeDurationDay(seconds)}`;
    countDownTo(this, this.left, this.currActiveData?.act_time2 ?? 0, { write });
  }

  private showPrizes(rewardId: number): void {
    if (this.shownPrizes === rewardId) return;
    this.shownPrizes = rewardId;
    const prizes = wheelPrizes(rewardId);
    this.wheel.show(prizes.map((prize) => prize && { name: prize.reward_name ?? '', icon: prize.reward_icon ?? '' }));
  }

  /** Shows the button for the next spin, or that no spins are left. */
  private showButtons({ free_rem_num, vip_add = 0 }: LotteryData): void {
    const { mode } = this;
    this.btn_free.active = mode === ShowType.Free;
    this.btn_ad.active = mode === ShowType.Ad;
    this.btn_share.active = mode === ShowType.share;
    this.none.node.active = mode === ShowType.None;
    this.vip.active = free_rem_num <= 0 && vip_add > 0;
    setText(this.vip, `VIP +${vip_add}`);
    this.vipNote.text = vip_add > 0 ? `贵族特权：今日可多抽${vip_add}次` : '';
  }

  /** Shows or hides the box with which players can ask to be reminded of the next free spin. */
  private showReminder(isEnabled: boolean): void {
    const isFreeSpin = this.mode === ShowType.Free;
    const isOffered = isEnabled && isFreeSpin && env.miniGame && !userHelper.isSubScribeWheel();
    // Ticks the box only while it is hidden. While it is visible, it keeps the player's choice, even after a spin.
    if (!isOffered) this.dingyue.setSilently(true);
    this.dingyue.node.active = isOffered;
  }

  protected override keepsRedDot(data: LotteryData): boolean {
    return claimableCount(data) > 0;
  }

  private get mode(): number {
    return nextSpinType(this.currDetailData, canShare(this.shareWay));
  }

  private get shareWay(): ShareWay {
    return { point: SharePointType.type_31, type: share_type.type_11 };
  }

  // ---- spinning

  /**
   * If the player wants a reminder of the next free spin, first asks them to allow messages. The wheel spins only if
   * they agree.
   */
  private async spinFree(): Promise<void> {
    const wantsReminder = this.dingyue.node.active && this.dingyue.isChecked;
    if (!wantsReminder) return this.spin();
    if (this.isBusy) return;

    const hasAgreed = await requestMessages(REMINDER_ID);
    if (!hasAgreed) return;

    userHelper.last_wheel_time = serverTime.now();
    await this.spin({ withReminder: true });
  }

  private async spin({ withReminder = false } = {}): Promise<void> {
    if (this.isBusy) return;

    const { mode } = this;
    await this.makeMove({
      send: () => this.requestPrize({ reward_type: ClaimType.SPIN, is_sub: Number(withReminder), total_receive: 0 }),
      showResult: (reply) => this.spinWheel(reply),
      showPrize: (reply) => {
        eventMananger.sendEvent(EventName.on_LotteryWheel_get_reward, mode);
        this.showPrize(reply, ClaimType.SPIN);
      },
    });
  }

  /** Spins the wheel to the prize that was won. The wheel doesn't move if it doesn't show this prize. */
  private spinWheel({ reward_new: [wonPrize] = [] }: ClaimReply): Promise<void> {
    this.dingyue.node.active = false;
    const wonCell = prizeCell(wheelPrizes(this.currDetailData.reward), wonPrize);
    return wonCell < 0 ? Promise.resolve() : this.wheel.spin(wonCell);
  }

  /**
   * Shows a prize. `kind` is a value of `ClaimType` and says whether the prize comes from a spin or is an extra one.
   */
  private showPrize({ reward_new = [], act_data }: ClaimReply, kind: number): void {
    // The response says how this prize can be multiplied.
    const data: LotteryData = { ...this.defaultDetails, ...(readJsonText(act_data) ?? this.currDetailData) };
    const { times_num: multiple = 1 } = data;

    // The free spin is used up, but may have brought an extra reward that can be claimed now.
    this.setRedDotCount(claimableCount(data));

    const isSpin = kind === ClaimType.SPIN;
    const offer = isSpin ? data.times_type : data.total_timestype;

    // What the player has to do to multiply the prize. Empty if that isn't offered.
    const price: Price = {};
    if (offer === Offer.ADVERT) price.advert = isSpin ? AdSceneType.ad_11 : AdSceneType.ad_12;
    if (offer === Offer.SHARE) price.share = { point: isSpin ? SharePointType.type_31 : SharePointType.type_32 };
    showPrizeWithOffer(reward_new, { multiple, ...price }, () => this.payForMore(price, () => void this.claimAgain()));
  }

  private claimAgain(): Promise<void> {
    return this.makeMove({
      send: () => this.requestPrize({ reward_type: ClaimType.AGAIN, is_sub: 0, total_receive: 0 }),
      showPrize: ({ reward_new = [] }) => hub.UiPropRewards.showProp({ props: reward_new }),
    });
  }

  // ---- locked prizes, extra rewards and rules

  /** Shows locks on the prizes that players can only win if they want to be reminded of the next free spin. */
  private updateLocks(): void {
    const { reward: allPrizes, subs_reward: unlockedPrizes = 0 } = this.currDetailData;
    const prizeIds = D.rewardConfig[allPrizes]?.prop_ids ?? [];
    // Without this list, all prizes can be won without a reminder.
    const unlockedIds = D.rewardConfig[unlockedPrizes]?.prop_ids;

    const wantsReminder = this.dingyue.isChecked;
    for (const [index, lock] of this.locks.children.entries()) {
      const requiresReminder = !!unlockedIds && !unlockedIds.includes(prizeIds[index]!);
      lock.active = requiresReminder && !wantsReminder;
    }
  }

  private showTotals(data: LotteryData): void {
    const { total_rewardtype = TotalKind.NONE, total_count = 0, total_reward = [] } = data;
    const hasTotals = total_rewardtype !== TotalKind.NONE;
    this.totals.active = hasTotals;
    this.cat.active = !hasTotals;

    const unit = total_rewardtype === TotalKind.DAYS ? '天数' : '次数';
    this.total_count.text = withCount(`当前抽奖${unit} `, total_count);
    this.steps.show('rewards', total_reward, (node, { id, times }) => {
      const requirement = withCount(`累积抽奖${unit} `, times);
      showStep(node, id, requirement, stepState(times, data));
      UIEventListener.Get(node).Click(() => void this.claimStep(times));
    });
  }

  private async claimStep(times: number): Promise<void> {
    if (this.isBusy) return;

    const state = stepState(times, this.currDetailData);
    if (state !== ClaimState.CLAIMABLE) {
      hub.UiToast.showToast(state === ClaimState.CLAIMED ? '奖励已领取' : '条件不足，无法领取');
      return;
    }

    const reply = await this.claim({ reward_type: ClaimType.STEP, is_sub: 0, total_receive: times });
    if (reply) this.showPrize(reply, ClaimType.STEP);
  }

  private showRules(url: string | undefined): void {
    if (!url) {
      this.showRule();
      return;
    }

    this.rules.active = true;
    void hub.util_ui.setStatic(this.picture, { url });
  }
}

/** Shows an extra reward. `rewardId` is a row of `rewardConfig`. */
function showStep(node: Node, rewardId: number, requirement: string, state: ClaimState): void {
  const { cell, name, needs, tick, point } = fieldsOf(node, stepLayout);
  const [prop] = rewardOf(rewardId);
  if (prop) showReward(cell, prop);
  name.text = inOneLine(D.rewardConfig[rewardId]?.reward_name ?? '');
  needs.text = requirement;

  tick.active = state === ClaimState.CLAIMED;
  point.active = state === ClaimState.CLAIMABLE;
  node.opacity = state === ClaimState.CLAIMED ? 150 : 255;
}
