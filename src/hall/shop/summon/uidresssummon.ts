import { ActiveType } from '../../../core/constants/ActiveType.ts';
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import type { DressCallRow } from '../../../core/state/dress.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import { formatTime_obj } from '../../../core/tools/times.ts';
import type { SummonState } from '../../../core/wire/hall/bag.ts';
import type { Vec2 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { hub } from '../../../hub.ts';
import { showItemIcon } from '../../../services/player/showItemIcon.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { narrowNote, type RequestState } from '../../../ui/kit/elements/answerNote.ts';
import { group, iconOf, image, screen, text, title } from '../../../ui/kit/elements/basic.ts';
import { countDownTo } from '../../../ui/kit/elements/countDownTo.ts';
import { progress } from '../../../ui/kit/elements/inputs.ts';
import { badge, flag } from '../../../ui/kit/elements/marks.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showItemTip, UNTIL_TAP } from '../../widgets/itemTip.ts';
import { type LinkedWindows, summonFormOf } from './SummonForm.ts';
import { nightTextStyle, prizeParts, pulls, summonBackground, summonTop } from './summonParts.ts';
import { freePullsLeft } from './summonRow.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uidresssummon: uidresssummon;
  }
}

/** Maximum number of pictures in the animation of flying fragments. */
const MAX_FLYING = 10;
/** When a free draw is due but fetching the new state fails, the request is repeated after this many seconds. */
const RETRY_DELAY = 5;

const progressLine = (y: number) =>
  text('', { at: [0, y], size: [172, 28], fit: 'shrink', fontSize: 20, color: INK.cream });

const layout = screen({
  ground: summonBackground,
  ...prizeParts,
  'progress@': darkPanel(
    { at: [-524, 20], size: [196, 330], edge: { left: 18 }, radius: 20 },
    {
      heading: title('累计召唤', { at: [0, 134], fontSize: 26 }),
      'told@': group(
        { hidden: true },
        {
          'lb_total_count@Label': text('', { at: [0, 98], fontSize: 28, weight: 900, color: INK.sum }),
          light: image('art://light-glow', { at: [0, 36], size: [170, 170], color: '#FFB84D', glow: true }),
          'sp_tatol_icon@Sprite': image(null, { at: [0, 38], size: [72, 72] }),
          'clone_root@': group({ at: [0, 38] }, {}),
          'lb_sum_count@Label': text('', { ...nightTextStyle(20), at: [34, 14] }),
          'lb_des@Label': progressLine(-20),
          'way@ProgressBar': progress({ at: [0, -80], size: [160, 18], light: true }),
          'lb_scheule@Label': progressLine(-110),
          'lb_zhaohcount@Label': progressLine(-136),
        },
      ),
      'note@AnswerNote': narrowNote('', { color: INK.cream }),
    },
  ),
  pulls,
  'must_flag@': flag('首次十连必得装扮', 'red', { at: [-14, -166], hidden: true }),
  'free_tip@Label': text('', { ...nightTextStyle(20), at: [-286, -334], hidden: true }),
  top: summonTop('装扮召唤'),
  'btn_super_gift@': group(
    { at: [-524, -210], size: [92, 84], edge: { left: 70 }, hidden: true },
    {
      icon: image('art://menu-gift', { at: [0, 8], size: [60, 60] }),
      words: badge('超值礼', 'red', { at: [0, -28], round: true, size: [92, 28] }),
    },
  ),
});

/**
 * Window of the skin summon, where players draw skins as random prizes, one or ten at a time. After a certain number of
 * draws they get an extra reward.
 */
@window('hall_summon://uidresssummon', layout)
export class uidresssummon extends summonFormOf(layout) {
  protected override readonly linkedWindows: LinkedWindows = {
    buy: 'uibuysummon',
    exchange: 'uisummonexchange',
    great: 'uisummonbigreward',
  };
  /** ID of the activity with gifts for sale that a button in this window opens. */
  private giftActivityId = 0;
  /**
   * Number of fragments from the extra reward (given after a certain number of draws) that haven't been shown flying to
   * the counter yet.
   */
  private flyingCount = 0;
  /** Number of fragments that the player had before the draw. */
  private countBefore = 0;

  override init(node: Node): void {
    super.init(node);
    this.note.retried.on(() => this.renew());
    UIEventListener.Get(this.progress).Click(() =>
      showItemTip(this.currency, this.progress, { x: 0, y: 0, z: 0 }, UNTIL_TAP),
    );
    UIEventListener.Get(this.btn_super_gift).Click(() => {
      // Passes only the activity's ID, so that the gifts are fetched again: some may have been bought since this window
      // opened.
      showForm('uiActSuperGift', { act_id: this.giftActivityId });
    });
  }

  override reload(row?: DressCallRow): void {
    this.flyingCount = 0;
    this.told.active = false;
    this.free_tip.node.active = false;
    this.must_flag.active = false;
    void this.fetchGift();
    super.reload(row);
  }

  override renew(): void {
    super.renew();
    void this.fetchGift();
  }

  protected override async load(): Promise<void> {
    const isCurrent = this.trackOpening();
    this.showRequestState('loading');
    await super.load();
    if (isCurrent()) this.showRequestState(this.state ? 'loaded' : 'failed');
  }

  private showRequestState(requestState: RequestState): void {
    // After a failed draw, the last known numbers stay visible while the state is fetched again.
    this.told.active ||= !!this.state;
    this.note.showState(requestState, this.told.active);
  }

  protected override get currency(): number {
    return this.row?.reward_itemid ?? 0;
  }

  /**
   * Leaves out fragments that have yet to be shown flying to the counter. Never returns less than before the draw,
   * because the bag may not contain the new fragments yet.
   */
  protected override currencyCount(): number {
    const owned = super.currencyCount();
    if (!this.flyingCount) return owned;
    return Math.max(this.countBefore, owned - this.flyingCount);
  }

  protected override async playPull(): Promise<void> {
    this.countBefore = super.currencyCount();
  }

  protected override openPreview(): void {
    if (this.row?.preview_reward.length) showForm('uisummonpreview', this.row);
  }

  protected override afterPull(state: SummonState | null): void {
    this.flyingCount = Number(state?.addup_prop?.[0]?.prop_num ?? 0);
    this.showCounts();
  }

  protected override onPrizesClosed(): void {
    if (this.flyingCount) this.flyFragments();
  }

  protected override showState(state: SummonState): void {
    this.showRequestState('loaded');
    this.lb_total_count.text = `${state.all_num}次`;
    // The first time that the player draws ten prizes at once, a skin is certainly among them.
    this.must_flag.active = state.first === 0;
    this.showFreePullTimer(state);
    this.showExtraReward(state);
    this.showTableProgress(state);
  }

  /** Shows the reward that the player gets in addition to the prizes, and how many draws are left until then. */
  private showExtraReward({ need_call_num: remainingPulls, prop: rewards = [] }: SummonState): void {
    this.lb_des.text = `再召唤${remainingPulls}次可得`;
    const [reward] = rewards;
    if (!reward) return;

    void showItemIcon(this.sp_tatol_icon, reward.prop_id);
    this.lb_sum_count.text = `x${reward.prop_num}`;
  }

  /** One of the prizes, a table skin, is guaranteed after a certain number of draws. Shows how far away that is. */
  private showTableProgress(state: SummonState): void {
    const { add_call_time: pullCount, max_num: pullsForTable } = state;
    const isTableClaimed = state.add_call === 1;
    this.lb_scheule.text = isTableClaimed ? '已领取奖励' : `${pullsForTable}次必得牌桌`;
    this.lb_zhaohcount.text = `${pullCount}/${pullsForTable}`;
    this.way.progress = isTableClaimed ? 1 : pullCount / pullsForTable;
  }

  /** Counts down to the next free draw, if the player has none left. */
  private showFreePullTimer(state: SummonState): void {
    const { left_time: secondsLeft } = state;
    const isWaiting = !freePullsLeft(state) && secondsLeft !== undefined;
    this.free_tip.node.active = isWaiting;
    if (!isWaiting) return;

    const endTime = serverTime.now() / 1000 + Math.max(1, secondsLeft);
    const write = (seconds: number) => {
      const { hh, mm, ss } = formatTime_obj(seconds);
      return `${hh}:${mm}:${ss}后免费充能`;
    };
    countDownTo(this, this.free_tip, endTime, { write, done: () => void this.fetchFreePull() });
  }

  private async fetchFreePull(): Promise<void> {
    const isCurrent = this.trackOpening();
    const state = await hub.userBagManager.getUserSummon(this.row!.Callid);
    if (!isCurrent()) return;
    if (state) this.setState(state);
    else this.scheduleOnce(() => void this.fetchFreePull(), RETRY_DELAY);
  }

  private async fetchGift(): Promise<void> {
    const isCurrent = this.trackOpening();
    this.btn_super_gift.active = false;

    const detail = await hub.activityManager.getActivityDetailInfo(
      SCENE_TYPE.DRESS_SUMMON,
      ActiveType.ActTypeSuperGift,
      0,
    );
    if (!isCurrent() || !detail) return;

    this.giftActivityId = detail.act_id;
    this.btn_super_gift.active = true;
  }

  /** Shows the fragments from the extra reward flying to the fragment counter, which is updated at the end. */
  private flyFragments(): void {
    const pictureCount = Math.min(this.flyingCount, MAX_FLYING);
    this.flyingCount = 0;

    const target = this.clone_root.toLocal(iconOf(this.fragments).node.worldPosition);
    for (let index = 0; index < pictureCount; index++) {
      const delay = index * 0.1;
      const isLast = index === pictureCount - 1;
      const onArrived = isLast ? () => this.showCounts() : () => {};
      this.flyFragment(target, delay, onArrived);
    }
  }

  private flyFragment(target: Vec2, delay: number, onArrived: () => void): void {
    const { picture } = this.sp_tatol_icon;
    const node = buildNode(image(picture, { size: [72, 72] }), 'flying', this.clone_root);
    tween(node)
      .delay(delay)
      .to(0.5, { x: target.x, y: target.y }, { ease: 'sineIn' })
      .by(0.05, { scale: 0.2 })
      .by(0.05, { scale: -0.2 })
      .call(() => {
        node.destroy();
        onArrived();
      })
      .start();
  }
}
