import { globalData } from '../../../core/state/GlobalData.ts';
import { hub } from '../../../hub.ts';

/** Charges the price of a level and starts it. `form` is the window where it was chosen. */
export function enterLevel(mode: number, form: { hide(): void }): void {
  void hub.GC10ttlService.checkEnter(mode, () => {
    const board = globalData.c10_GameDesk;
    board.init();
    board.game_Data.game_mode = mode;
    board.game_start();
    hub.uiManager.HideFrm('c10ttlStart');
    form.hide();
  });
}
