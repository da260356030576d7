/*
 * Shows a ladder that scrolls sideways, where each column is a level with a free reward above the
 * progress bar and two paid ones below it. `draw` converts the server's data into rows, and the
 * columns, the bar, the first scroll position and the choice of buttons follow from these rows.
 * Rewards are claimed one by one or all at once. Access to the paid ones is bought through the
 * shop, after which `onBought` fetches the details again. Two flags outlive a redraw: `isOver`
 * stops claims of single rewards, and `hasScrolled` keeps the list where the player left it.
 */
import { D } from '../../../../core/config/D.ts';
import { formatTime_obj } from '../../../../core/tools/times.ts';
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { Node } from '../../../../engine/Node.ts';
import { transformOf } from '../../../../engine/widgets/UITransform.ts';
import { hub } from '../../../../hub.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, image, setText, text } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { countDownTo } from '../../../../ui/kit/elements/countDownTo.ts';
import { badge, dot } from '../../../../ui/kit/elements/marks.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { rewardCell } from '../../../../ui/kit/elements/rewards.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { scroll } from '../../../../ui/kit/elements/scroll.ts';
import { tray } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { barFilling, barGroove } from '../../../../ui/kit/skins/parts.ts';
import { priceBtn, showPrice } from '../../../widgets/priceBtn.ts';
import { showReward } from '../../../widgets/rewardCells.ts';
import { startQuickGame } from '../../../widgets/startQuickGame.ts';
import { type ActivityParms, activityFormOf } from '../../base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../../base/activityWindow.ts';
import {
  barProgress,
  ClaimScope,
  hasClaimableReward,
  type LadderData,
  type LevelReward,
  ladderRows,
  levelToShow,
  RewardKind,
  type Row,
  Track,
} from './ladder.ts';

const COLUMN_WIDTH = 132;
/**
 * Exactly seven columns of 132 fit, so a ladder of up to seven levels has nothing to scroll.
 */
const VIEW_WIDTH = 924;
const SIDE = 84;

const cell = group(
  { size: [SIDE, SIDE] },
  {
    'prize@Sprite': rewardCell({ side: SIDE }),
    'lock@': image('art://glyph-lock', { at: [-26, 26], size: [30, 30], color: '#7C0F18' }),
    'tick@': image('art://glyph-check', { size: [54, 54], color: '#128562' }),
    'due@': dot({ at: [36, 36] }),
  },
);

/**
 * The same cell is used in all three places, so `drawReward` can fill any of them without knowing
 * which one it was given.
 */
const column = group(
  { size: [COLUMN_WIDTH, 400] },
  {
    'top@': group({ at: [0, 122] }, { cell }),
    'games@': badge('', 'gold', { at: [0, 40], size: [92, 32], round: true }),
    'middle@': group({ at: [0, -40] }, { cell }),
    'bottom@': group({ at: [0, -136] }, { cell }),
  },
);

const label = (caption: string, y: number, height: number) =>
  tray(
    { at: [-470, y], size: [92, height] },
    { words: text(caption, { fontSize: 24, weight: 700, color: INK.second }) },
  );

/**
 * `groove` and `way` are anchored at their left edge, so that they grow to the right when
 * `drawRows` sets their width. The width of one column given here is only a starting value.
 */
const page = group(
  { size: [1040, 520] },
  {
    'count@Label': text('', { at: [-512, 234], anchor: [0, 0.5], fontSize: 26, weight: 700 }),
    'time@Label': text('', { at: [460, 234], anchor: [1, 0.5], fontSize: 24, color: INK.second }),
    'btn_rule@': ruleBtn({ at: [492, 234] }),
    free: label('免费\n奖励', 136, 112),
    superior: label('进阶\n奖励', -74, 204),
    'ladder@ScrollView': scroll(
      { at: [52, 14], size: [VIEW_WIDTH, 400], horizontal: true },
      {
        'groove@': image(barGroove(16, true), { at: [0, 40], size: [COLUMN_WIDTH, 16], anchor: [0, 0.5] }),
        'way@': image(barFilling(16), { at: [0, 40], size: [COLUMN_WIDTH, 16], anchor: [0, 0.5] }),
        'columns@': group({}, {}),
      },
    ),
    buttons: autoLayout(
      { at: [0, -224], layout: { spacingX: 34 } },
      {
        'sale@Layout': autoLayout(
          { layout: { spacingX: 12 } },
          {
            words: text('解锁进阶奖励', { fontSize: 24, weight: 700 }),
            'btn_buy@': priceBtn({ size: [170, 68] }),
          },
        ),
        'btn_all@': btn('一键领取', { size: [220, 74] }),
        'btn_battle@': btn('去对局', { size: [220, 74], color: 'jade' }),
      },
    ),
  },
);

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActGameReward: uiActGameReward;
  }
}

/** Rewards for the games that the player plays while the activity is running. */
@activityWindow('hall_ladder://uiActGameReward', { title: '对局奖励' }, page)
export class uiActGameReward extends activityFormOf(page) {
  declare currDetailData: LadderData;
  /**
   * Whether the activity has ended. `drawTime` sets it on each drawing and again when the
   * countdown finishes.
   */
  private isOver = false;
  /** Whether the list has been scrolled to the level that is shown first. After that, only the player scrolls it. */
  private hasScrolled = false;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_buy).Click(() => this.unlock());

    // This claim covers free and paid rewards of all levels, so it singles out neither a kind nor
    // a level.
    const allRewards = { receive_type: ClaimScope.ALL, reward_type: RewardKind.ANY, index: 0 };
    UIEventListener.Get(this.btn_all).Click(() => void this.claim(allRewards));
    UIEventListener.Get(this.btn_battle).Click(() => {
      startQuickGame();
      this.leave();
    });
  }

  override reload(parms: ActivityParms): void {
    // Lets the next drawing choose the scroll position again, as for a newly opened window.
    this.hasScrolled = false;
    // Always fetches the details again, because the player may have played more games in the meantime.
    parms.detail_data = null;
    super.reload(parms);
  }

  protected override draw(data: LadderData): void {
    const rows = ladderRows(data);
    const { game_count = 0, is_unlock_superior } = data.u_data;
    // Games beyond the last level aren't counted on the label: with a last goal of 10, a player
    // with 14 games sees 10. Without levels it shows 0.
    const lastGoal = rows.at(-1)?.desk_num ?? 0;
    this.count.text = `已完成对局：${Math.min(game_count, lastGoal)}局`;
    this.drawRows(rows, game_count);

    const goods = D.shopGoods[data.goods_id];
    // The offer is hidden once access has been bought, and also if the shop doesn't list the
    // goods, because there would be no price to show.
    this.sale.node.active = is_unlock_superior === Track.FOR_SALE && !!goods;
    if (goods) showPrice(this.btn_buy, goods);

    const canClaimAny = rows.some(hasClaimableReward);
    // Exactly one of these two buttons is visible: the one for claiming while there is something
    // to claim, otherwise the one that starts a game. Paid rewards that are still locked don't
    // count.
    this.btn_all.active = canClaimAny;
    this.btn_battle.active = !canClaimAny;

    this.drawTime(this.currActiveData?.act_time2 ?? 0);
  }

  /**
   * A locked paid reward has a dot on its own cell but doesn't keep the activity's dot, because
   * `hasClaimableReward` requires access as well.
   */
  protected override keepsRedDot(data: LadderData): boolean {
    return ladderRows(data).some(hasClaimableReward);
  }

  private drawRows(rows: Row[], games: number): void {
    const width = rows.length * COLUMN_WIDTH;
    transformOf(this.ladder.content!).width = width;
    transformOf(this.groove).width = width;
    transformOf(this.way).width = width * barProgress(rows, games);

    repeat(this.columns, column, rows, (node, row, level) => {
      // The centre of the column is where the bar arrives when the level is reached. For the
      // second of 10 levels, both are at 198: 1.5 * 132 here, and 0.15 * 1320 for the bar.
      node.x = (level + 0.5) * COLUMN_WIDTH;
      // Inside this callback, `games` is the badge and hides the parameter with the number of
      // games played.
      const { games, top, middle, bottom } = fieldsOf(node, column);
      setText(games, `${row.desk_num}局`);
      // The order has to match `itemlist`: the free reward first, then the two paid ones.
      const places = [top, middle, bottom];
      for (const [index, levelReward] of row.itemlist.entries()) this.drawReward(places[index]!, levelReward);
    });

    if (!this.hasScrolled) this.scrollToLevel(levelToShow(rows, games), rows.length);
  }

  private scrollToLevel(level: number, levelCount: number): void {
    // The list can't scroll past its end. With 10 levels this is 1320 - 924 = 396, so level index
    // 5, which would need 660, stops there too.
    const furthest = Math.max(0, levelCount * COLUMN_WIDTH - VIEW_WIDTH);
    this.hasScrolled = true;
    // Goes back to the start first, so that the movement begins at the first level wherever the
    // list was before.
    this.ladder.scrollTo({ x: 0 });
    this.ladder.scrollTo({ x: Math.min(level * COLUMN_WIDTH, furthest) }, 0.5);
  }

  private drawReward(node: Node, levelReward: LevelReward): void {
    const { prize, lock, tick, due } = fieldsOf(node, cell);
    const isClaimed = levelReward.status === ClaimState.CLAIMED;

    showReward(prize.node, levelReward);
    prize.node.opacity = isClaimed ? 120 : 255;
    lock.active = levelReward.reward_type === RewardKind.SUPERIOR && !levelReward.unlocked;
    tick.active = isClaimed;
    // The red dot is also shown on a paid reward that is still locked, so that players see what they would get by
    // unlocking it.
    due.active = levelReward.status === ClaimState.CLAIMABLE;
    // The handler holds the reward of this drawing, so `claimReward` checks the same state that
    // the cell shows.
    UIEventListener.Get(prize.node).Click(() => this.claimReward(levelReward));
  }

  /**
   * The end of the activity is checked before the lock, so that nobody is told to buy access that
   * has become useless. The level's `id` is sent as `index`, not its position in the list.
   */
  private claimReward({ id: index, status, unlocked, reward_type }: LevelReward): void {
    if (status !== ClaimState.CLAIMABLE) return;
    if (this.isOver) hub.UiToast.showToast('活动已结束', 2);
    else if (!unlocked) hub.UiToast.showToast('解锁进阶奖励后即可领取');
    else void this.claim({ receive_type: ClaimScope.ONE, reward_type, index });
  }

  /**
   * An `end` of 0 means that no end time is known, and the activity then counts as over.
   */
  private drawTime(end: number): void {
    this.isOver = !end;
    countDownTo(this, this.time, end, {
      write: timeLeftText,
      done: () => {
        this.isOver = true;
      },
    });
  }

  /**
   * The outcome isn't used here, because `onBought` does what has to follow a purchase.
   */
  private unlock(): void {
    const { goods_id } = this.currDetailData;
    void hub.shopManager.buy(goods_id, { activity: this.activity, window_flag: 0 });
  }

  /**
   * The server's details decide whether access is open, so they are fetched again. The drawing
   * after that removes the offer and the locks.
   */
  protected override onBought(): void {
    if (!this.isRunning) return;
    this.isGotReward = true;
    void this.refresh();
  }
}

/**
 * Shows only the days while at least one is left, and hours and minutes on the last day.
 */
function timeLeftText(seconds: number): string {
  if (seconds <= 0) return '活动已结束';
  const { d, dd, hh, mm } = formatTime_obj(seconds);
  return d ? `剩余${dd}天` : `剩余${hh}小时${mm}分`;
}
