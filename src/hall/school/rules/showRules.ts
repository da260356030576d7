import { D } from '../../../core/config/D.ts';
import { hub } from '../../../hub.ts';

/** The rules of a game, in pictures where it has them. */
export function showRules(gameId: number): void {
  if (D.gameInfo[gameId]?.rule_img?.length) hub.uiManager.getUiFrm('uigoldmainpop', (form) => form.show(gameId));
  else hub.uiManager.getUiFrm('UiHallRule', (form) => form.show(gameId));
}
