/*
 * Starts a tower floor and looks up its rewards, both from the floor's table row. The row also
 * names the level that the floor is charged and played as.
 */
import { globalData } from '../../../core/state/GlobalData.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import { hub } from '../../../hub.ts';
import { rewardsOf } from '../../shared/rewardsOf.ts';
import type { c10ttlGameData } from '../board/c10ttlGameData.ts';
import { floorOf } from '../levels.ts';

/** Charges the price of a tower floor and starts it. `floor` is the floor's number on the server. */
export function enterFloor(floor: number, form: { hide(): void }): void {
  // Null for floor 0 or below; a floor above the last gets the last row.
  const row = floorOf(floor);
  if (!row) {
    hub.UiToast.showToast('爬塔关卡配置表异常');
    return;
  }

  void hub.GC10ttlService.checkEnter(row.levelId, () => {
    const board = globalData.c10_GameDesk;
    const data: c10ttlGameData = board.game_Data;

    // Reset first, so that it can't undo the floor and mode set next.
    board.init();
    data.enterTower(floor);
    data.game_mode = row.levelId;
    board.game_start();
    hub.uiManager.HideFrm('c10ttlStart');
    form.hide();
  });
}

export function rewardsOfFloor(floor: number): Prop[] {
  const row = floorOf(floor);
  return rewardsOf(row?.rewardItem, row?.rewardNum);
}
