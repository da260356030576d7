import { D } from '../../../core/config/D.ts';
import { showForm } from '../../../ui/forms/showForm.ts';

/** Opens the rules of a game, with pictures if there are any. */
export function showRules(gameId: number): void {
  if (D.gameInfo[gameId]?.rule_img?.length) showForm('uigoldmainpop', gameId);
  else showForm('UiHallRule', gameId);
}
