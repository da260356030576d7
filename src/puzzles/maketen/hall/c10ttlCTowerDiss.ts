import { globalData } from '../../../core/state/GlobalData.ts';
import { hub } from '../../../hub.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { TowerResult, towerResult } from '../../shared/TowerResult.ts';
import type { c10ttlGameDesk } from '../board/c10ttlGameDesk.ts';
import { EndedBy, reportEnd } from '../board/deskControls.ts';
import { floorOf, priceOf } from '../levels.ts';
import type { Game } from '../rules/Game.ts';
import { isStuck, isWon } from '../rules/judge.ts';
import { offerToShare, SHARE } from '../versus/shareButton.ts';
import { askToLeave } from './askToLeave.ts';
import { enterFloor, rewardsOfFloor } from './towerFloor.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlCTowerDiss: c10ttlCTowerDiss;
  }
}

/**
 * Returns the reason why the player has lost a tower floor. A floor can be lost with time left, and even with all tiles
 * face up.
 */
function lossReason(game: Game): string {
  if (isWon(game)) return '通关条件未完成';
  return isStuck(game) ? '没有可以消除的牌了' : '时间到！';
}

@window('ui_c10ttl://c10ttlCTowerDiss', towerResult)
export class c10ttlCTowerDiss extends TowerResult {
  private get board(): c10ttlGameDesk {
    return globalData.c10_GameDesk;
  }

  override reload(isPassed: boolean): void {
    super.reload(isPassed);
    if (!isPassed) this.passed.text = lossReason(this.board.game!);
    reportEnd(this.board, isPassed ? EndedBy.win : EndedBy.loss);
  }

  protected get floor() {
    return this.board.game_Data.real_ClimbingTower_level;
  }

  protected priceOf(floor: number) {
    return priceOf(floorOf(floor)?.levelId ?? 0);
  }

  protected rewardsOf(floor: number) {
    return rewardsOfFloor(floor);
  }

  protected reportPassed(floor: number) {
    return hub.GC10ttlService.req_climbingTower_appear(floor);
  }

  protected override onPassed(): void {
    offerToShare(this.btn_share, this, SHARE.floor);
  }

  protected startFloor(floor: number): void {
    enterFloor(floor, this);
  }

  protected leave(): void {
    askToLeave(this, this.board);
  }
}
