import { D } from '../../../core/config/D.ts';
import { hub } from '../../../hub.ts';

/** Opens the rules of a game, with pictures if there are any. */
export function showRules(gameId: number): void {
  if (D.gameInfo[gameId]?.rule_img?.length) hub.uiManager.getUiFrm('uigoldmainpop', (form) => form.show(gameId));
  else hub.uiManager.getUiFrm('UiHallRule', (form) => form.show(gameId));
}
