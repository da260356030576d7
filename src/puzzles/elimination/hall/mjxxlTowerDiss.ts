/*
 * Adapts the shared tower result window to this game: it supplies the floor, prices and rewards
 * and passes the window's actions on to the manager. The floor shown comes from the desk, but the
 * next game starts on the manager's curr_climbing_level, which reportPassed moves on.
 */
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { rewardsOf } from '../../shared/rewardsOf.ts';
import { TowerResult, towerResult } from '../../shared/TowerResult.ts';
import { currentDesk } from '../board/gameDesk_mjxxl.ts';
import { floorRow, getLevelConfig, mjxxl_model } from '../levels.ts';
import { mjxxlStrengthManager } from '../mjxxlStrengthManager.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlTowerDiss: mjxxlTowerDiss;
  }
}

const { CLIMB } = mjxxl_model;

@window('ui_mjxxl://mjxxlTowerDiss', towerResult)
export class mjxxlTowerDiss extends TowerResult {
  override reload(isPassed: boolean): void {
    super.reload(isPassed);
    // Set after super.reload, so that the base class can't overwrite the reason for the loss.
    if (!isPassed) this.passed.text = currentDesk().data!.outGameTime ? '时间到！' : '没有可以消除的牌了';
  }

  protected get floor() {
    return currentDesk().data!.curr_climbing_level;
  }

  protected priceOf(floor: number) {
    return getLevelConfig(CLIMB, floor)?.costNum ?? 0;
  }

  /**
   * A floor without a row or without rewards yields empty lists.
   */
  protected rewardsOf(floor: number) {
    const { rewardItem, rewardNum } = floorRow(floor) ?? {};
    return rewardsOf(rewardItem ?? [], rewardNum ?? []);
  }

  protected reportPassed(floor: number) {
    return mjxxlStrengthManager.req_climbingTower_appear(floor);
  }

  /**
   * After a loss the manager's floor is unchanged, so this repeats it. If floor 7 was passed and
   * the reply names no floor, it starts floor 8.
   */
  protected startFloor(): void {
    mjxxlStrengthManager.enter(CLIMB, this);
  }

  protected leave(): void {
    mjxxlStrengthManager.back_game_hall();
  }
}
