import { D } from '../../../core/config/D.ts';
import { DeskState } from '../../../core/state/DeskState.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { tableClient } from '../../../core/state/openTable.ts';
import { hub } from '../../../hub.ts';
import { roomOf } from '../../../table/client/roomOf.ts';
import { mainLayout } from '../../../table/screens/mainLayout.ts';
import { UiGameMain } from '../../../table/screens/UiGameMain.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { BattleClient } from '../BattleClient.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiGamebgbjgMain: uiGamebgbjgMain;
  }
}

/** Like the main window of every table, but without the buttons for chat and records. */
@window('ui_bgbjg://uiGamebgbjgMain', mainLayout)
export class uiGamebgbjgMain extends UiGameMain {
  override on_init(): void {
    super.on_init();
    this.btnChat.active = this.btn_record.active = false;
  }

  /** Shows the room's stake and the highest factor that a win can have. */
  override showGoldRoomInfo(): void {
    const room = roomOf();
    this.roomInfo.active = !!room;
    if (!room) return;

    const gameName = D.gameInfo[globalData.gameID]?.name ?? '';
    this.lb_rule.text = `${gameName} ${room.name}`.trim();

    const stakeText = hub.BattleUtils.numToTxtForM(room.stake);
    const highestFactor = room.cap > 0 ? room.cap / room.stake : '不限制';
    this.lb_stake.text = `底分:${stakeText} 最大番数:${highestFactor}`;
  }

  override requestAutoPlay(): void {
    // Auto-play may still be on for a player who has given up the hand.
    const isHandOver = globalData.deskStateType === DeskState.over;
    const isOnAutoPlay = tableClient(BattleClient).data.trusteeshipState;
    if (isOnAutoPlay && !isHandOver) hub.UiToast.showToast('托管中！');
    else super.requestAutoPlay();
  }
}
