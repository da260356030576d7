/*
 * Lays out and runs a dice game window with two pages, the board and the tasks, which `showPage`
 * shows in turn. Rolling, moving the piece and reporting its arrival are inherited from
 * `DiceGame`; this code adds the dice count, the red dots and the task tabs. The dice are a plain
 * number in the details, which `roll` updates from the server's reply before it calls
 * `showItemCounts`. A player who runs short is led to the task page, because `showDiceSources`
 * opens it here.
 */
import { format } from '../../../../core/tools/numbers.ts';
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { Node } from '../../../../engine/Node.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { dieFace } from '../../../../ui/kit/dice.ts';
import { group, image, text } from '../../../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../../../ui/kit/elements/buttons.ts';
import { tabs } from '../../../../ui/kit/elements/inputs.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { dot } from '../../../../ui/kit/elements/marks.ts';
import { balancePill, setNumber } from '../../../../ui/kit/elements/rewards.ts';
import { tray } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import type { ActivityParms } from '../../base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../../base/activityWindow.ts';
import type { GradedTask } from '../../taskPages/gradedTasks.ts';
import { taskRow } from '../../taskPages/taskRow.ts';
import { periodText } from '../frame/period.ts';
import { diceBoard } from './DiceBoard.ts';
import { type DiceData, diceGameOf } from './DiceGame.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActDragonBoat: uiActDragonBoat;
  }
}

/**
 * Position of 成就任务 among the captions given to `tabs`, counted from 0. It must change if the
 * captions are reordered.
 */
const ACHIEVEMENTS_TAB = 1;

/** A track of 20 cells. */
const TRACK = { columns: 8, rows: 4, start: 3, leftwardCells: [6, 16] } as const;

const page = group(
  { size: PAGE_SIZE },
  {
    'game@': group(
      {},
      {
        middle: tray(
          { size: [620, 232] },
          {
            'actTime@Label': text('', { at: [-290, 90], anchor: [0, 0.5], fontSize: 20, color: INK.second }),
            'btn_rule@': ruleBtn({ at: [276, 82] }),
            'die@': image(dieFace(6), { at: [0, 34], size: [116, 116] }),
            'left_touzi@': balancePill('art://item-die', { at: [-180, 30], size: [150, 42], plus: false }),
            'btn_touzi@': btn('掷骰子', { at: [-96, -72], size: [240, 72] }, { 'btn_touzi_redPoint@': dot() }),
            'btn_task@': btn(
              '获取骰子',
              { at: [150, -72], size: [210, 72], color: 'jade' },
              { 'btn_task_redPoint@': dot() },
            ),
          },
        ),
        'board@DiceBoard': diceBoard({ track: TRACK, pitch: [108, 120] }),
      },
    ),
    'task_root@': group(
      { hidden: true },
      {
        'kinds@ToggleContainer': tabs(['每日任务', '成就任务'], { at: [0, 212], tab: [190, 50] }),
        'daily_redPoint@': dot({ at: [-8, 232] }),
        'achieve_redPoint@': dot({ at: [192, 232] }),
        'tasks@ListView': list({ at: [-6, -36], size: [828, 416], item: taskRow, empty: '暂时没有任务' }),
        'task_close@': roundBtn('art://glyph-back', { at: [-388, 212], size: [52, 52] }),
      },
    ),
  },
);

export interface BoatData extends DiceData {
  /** The number of dice left, and how many of them a roll uses. */
  num: number;
  prop_num: number;
  achieve_tasks?: GradedTask[];
}

/**
 * Having exactly enough is enough: with 2 dice per roll, 2 left allow a roll and 1 left doesn't.
 */
const canRoll = ({ num: diceLeft, prop_num: dicePerRoll }: BoatData) => diceLeft >= dicePerRoll;
const hasClaimableTask = (tasks: readonly GradedTask[] = []) =>
  tasks.some(({ status }) => status.includes(ClaimState.CLAIMABLE));

/** A dice game with one kind of dice, which players earn by completing tasks. */
@activityWindow('hall_dice://uiActDragonBoat', { title: '龙舟寻宝' }, page)
export class uiActDragonBoat extends diceGameOf(page) {
  /**
   * Only narrows the type. `declare` creates no field, so the details kept by the base class
   * aren't overwritten.
   */
  declare currDetailData: BoatData;

  override init(node: Node): void {
    super.init(node);
    // The number of dice isn't checked here. If the server refuses the roll for lack of dice,
    // `onRefused` offers to open the task page.
    UIEventListener.Get(this.btn_touzi).Click(() => void this.roll());
    // Ignored while the game is busy, so that the board isn't hidden in the middle of a move.
    UIEventListener.Get(this.btn_task).Click(() => {
      if (!this.isBusy) this.showDiceSources();
    });
    UIEventListener.Get(this.task_close).Click(() => this.showPage(false));
    this.kinds.chosen.on(() => {
      this.tasks.scrollView!.scrollToTop();
      this.showTab();
    });
  }

  /**
   * Returns to the board first, because the window may have been left on the task page when it was
   * last used.
   */
  override reload(parms: ActivityParms): void {
    this.showPage(false);
    super.reload(parms);
  }

  protected override draw(data: BoatData): void {
    const { daily_tasks, achieve_tasks } = data;
    const hasDailyReward = hasClaimableTask(daily_tasks);
    const hasAchievementReward = hasClaimableTask(achieve_tasks);

    this.actTime.text = periodText(this.currActiveData!, 'MM.dd');
    this.btn_task_redPoint.active = hasDailyReward || hasAchievementReward;
    this.daily_redPoint.active = hasDailyReward;
    this.achieve_redPoint.active = hasAchievementReward;
    // Reads the tasks from `currDetailData` rather than from `data`, so the details must be stored
    // there before drawing.
    this.showTab();
    // Comes last because it may start to play an interrupted move; by then the labels, dots and
    // tasks are up to date.
    super.draw(data);
  }

  /**
   * One reason suffices: with no dice left, a single claimable achievement still keeps the dot.
   */
  protected override keepsRedDot(data: BoatData): boolean {
    return canRoll(data) || hasClaimableTask(data.daily_tasks) || hasClaimableTask(data.achieve_tasks);
  }

  protected override showItemCounts(): void {
    const data = this.currDetailData;
    setNumber(this.left_touzi, format(data.num));
    this.btn_touzi_redPoint.active = canRoll(data);
  }

  /**
   * Reached both from the task button and from the question that `offerMoreDice` asks.
   */
  protected override showDiceSources(): void {
    this.showPage(true);
  }

  /** Switches between the tasks and the board. */
  private showPage(isTasks: boolean): void {
    this.task_root.active = isTasks;
    this.game.active = !isTasks;
    this.tasks.scrollView!.scrollToTop();
  }

  /**
   * Runs on each draw and on each change of tab. If the server sent no tasks of the chosen kind,
   * `showTasks` falls back to an empty list.
   */
  private showTab(): void {
    const { daily_tasks, achieve_tasks } = this.currDetailData;
    this.showTasks(this.tasks, this.kinds.current === ACHIEVEMENTS_TAB ? achieve_tasks : daily_tasks);
  }
}
