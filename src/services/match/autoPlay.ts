import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';

declare module '../../core/state/tableRecords.ts' {
  interface TableClient {
    /** Switches auto-play off if `on` is 0, otherwise on. */
    cmd_506(on: number): void;
  }
  interface TableData {
    /** Whether auto-play is on. */
    trusteeshipState?: boolean;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    CLICK_TUOGUAN: [];
  }
}

/** The kind of auto-play panel that the player can't close. */
const FORCED_PANEL = 1;

/** The value with which `cmd_506` switches auto-play on. */
const AUTO_PLAY_ON = 1;

/** Switches auto-play on unless the hand is over, and shows a panel about it that the player can't close. */
export function forceAutoPlay(): void {
  const { deskStateType, gameData, gameClient } = globalData;
  if (deskStateType === DeskState.over) return void hub.UiToast.showToast('牌局已结束，不能托管！');
  if (!gameData || gameData.trusteeshipState) return;

  gameData.trusteeshipState = true;
  eventMananger.sendEvent(EventName.CLICK_TUOGUAN);
  gameClient?.cmd_506(AUTO_PLAY_ON);
  hub.uiManager.getUiFrm('UiGameMain', (main) => main.set_tuoguanPanel(true, FORCED_PANEL));
}
