import { D } from '../../../../core/config/D.ts';
import { MiniGameError } from '../../../../core/constants/miniGames.ts';
import { navTo } from '../../../../core/tools/navigation.ts';
import { ActivityAction } from '../../../../core/wire/hall/activities.ts';
import type { HallReply } from '../../../../core/wire/hallMessages.ts';
import type { Node } from '../../../../engine/Node.ts';
import { registerSounds } from '../../../../engine/sound/sounds.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import { Sprite } from '../../../../engine/widgets/Sprite.ts';
import { hub } from '../../../../hub.ts';
import { showQuestion } from '../../../../net/questions.ts';
import { dieFace, rollDice } from '../../../../ui/kit/dice.ts';
import { baseWithFields, type Element } from '../../../../ui/kit/layout.ts';
import type { ListView } from '../../../../ui/list/ListView.ts';
import type { ActivityParms } from '../../base/ActivityForm.ts';
import { type GradedTask, openGrade, sortTasks, toShownTask } from '../../taskPages/gradedTasks.ts';
import { showTask } from '../../taskPages/taskRow.ts';
import { MiniGame } from '../frame/MiniGame.ts';
import type { DiceBoard, GridReward } from './DiceBoard.ts';
import { getStep } from './track.ts';

registerSounds({ 'hall_dice://shake': 'ui-dice-shake', 'hall_dice://land': 'ui-dice-land' });

/** The details of a dice game, as sent by the server. */
export interface DiceData {
  /** The cell on which the player's piece is. */
  current_id: number;
  /**
   * The cell to which the server has already moved the piece. It differs from `current_id` until the server is notified
   * that the piece has arrived.
   */
  next_id: number;
  /** The number of dice left, in games whose dice aren't items in the player's bag. */
  num?: number;
  normal_list?: GridReward[];
  start_point_reward?: number;
  daily_tasks?: GradedTask[];
}

/**
 * A game in which dice move a piece along a track. The server decides where the piece goes, and is notified when it has
 * arrived.
 */
class DiceGame extends MiniGame {
  declare currDetailData: DiceData;
  protected override readonly defaultDetails: Partial<DiceData> = { current_id: 0, next_id: 0, num: 0 };
  declare board: DiceBoard;
  declare die: Node;
  /** The cell that the piece has reached since the window opened. The server may not have been notified of it yet. */
  private reachedCell = -1;

  override reload(parms: ActivityParms): void {
    this.reachedCell = -1;
    // Discards the cached details, because the number of dice and the tasks change with every hand played.
    parms.detail_data = null;
    stopTweens(this.die);
    this.die.angle = 0;
    this.die.setScale(1);
    this.die.component(Sprite)!.picture = dieFace(6);
    super.reload(parms);
  }

  protected override draw({ current_id, next_id, normal_list = [], start_point_reward }: DiceData): void {
    this.board.showRewards(normal_list, start_point_reward);

    const hasArrived = next_id === current_id || next_id === this.reachedCell;
    this.board.placePiece(hasArrived ? next_id : current_id);
    if (!hasArrived) this.finishInterruptedMove(current_id, next_id);
  }

  /** Shows a move that the server has already made, but whose end the player hasn't seen. */
  private finishInterruptedMove(from: number, to: number): void {
    const points = getStep(this.board.track, from, to);
    void this.makeMove({ send: async () => ({}), showResult: () => this.rollAndMove(points, to) });
  }

  protected roll(fields: object = {}): Promise<void> {
    return this.makeMove({
      send: () => this.sendRoll(fields),
      showResult: ({ dian: points = 0, index: targetCell = 0, num: diceLeft = 0 }) => {
        // Updates how many dice the player has left, in games whose dice aren't items in the player's bag.
        this.currDetailData.num = diceLeft;
        this.showItemCounts();
        return this.rollAndMove(points, targetCell);
      },
    });
  }

  /** Sends a roll. The server must first know that the piece has arrived after the previous roll. */
  private async sendRoll(fields: object): Promise<HallReply<'reportActivityAction'> | null> {
    const { current_id, next_id } = this.currDetailData;
    const isArrivalKnown = next_id === current_id;
    if (!isArrivalKnown) {
      const isConfirmed = await this.reportArrival(next_id);
      if (!isConfirmed) return null;
    }

    return this.sendAction(ActivityAction.ROLL, fields);
  }

  protected override onRefused(errId: number): void {
    const errorText = D.errorCode[errId]?.errorInfo;
    if (errId === MiniGameError.SHORT) this.offerMoreDice(errorText || '您的骰子不足，是否前往获取？');
    else hub.UiToast.showToast(errorText || '掷骰子异常，请稍后再试', 2);
  }

  /** Shows the player where to get more dice. */
  protected showDiceSources(): void {}

  protected offerMoreDice(message: string): void {
    showQuestion({ message, ok: '前往', cancel: '取消' }, () => this.showDiceSources());
  }

  protected showTasks(view: ListView, tasks: readonly GradedTask[] = []): void {
    const actions = { claim: (task: GradedTask) => void this.claimTask(task), goTo: (link: number) => this.goTo(link) };
    view.show('tasks', sortTasks(tasks), (node, task) => showTask(node, toShownTask(task), actions));
  }

  private async claimTask(task: GradedTask): Promise<void> {
    await this.claim({ task_id: task.task_id, grade: openGrade(task) });
  }

  private goTo(link: number): void {
    if (this.isBusy) return;
    navTo(link);
    this.leave();
  }

  private async rollAndMove(points: number, cell: number): Promise<void> {
    hub.AudioHelper.Self?.playClip('hall_dice://shake');
    await rollDice([this.die], [points], 0.9);
    hub.AudioHelper.Self?.playClip('hall_dice://land');
    // Uses a tween for the delay, because tweens go on even if the window is hidden.
    await tween(this.die).delay(0.4).ended();

    await this.board.movePiece(points);
    this.reachedCell = cell;
    await this.reportArrival(cell);
  }

  /** Notifies the server that the piece has reached a cell. Returns false if the server hasn't confirmed this. */
  private async reportArrival(cell: number): Promise<boolean> {
    const reply = await this.sendAction(ActivityAction.ARRIVE, { index: cell });
    if (reply?.has_reward) this.isGotReward = true;
    return !!reply;
  }
}

/** Returns the base class for a dice game whose layout has a `board` and a `die`. */
export const diceGameOf = <Binds extends { board: DiceBoard; die: Node }>(page: Element<any, Binds>) =>
  baseWithFields(DiceGame)(page);
