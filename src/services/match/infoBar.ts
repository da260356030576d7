import { globalData } from '../../core/state/GlobalData.ts';
import type { FormOf } from '../../ui/forms/Forms.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';
import { getTurnInfo } from './instance.ts';
import { getGameID } from './records.ts';

/** Shows the bar above a tournament's table. `fill` sets its content. */
function showBar(fill: (bar: FormOf<'MatchGameInfoDialog'>) => void): void {
  const record = globalData.CurMatchConfig;
  if (!record) return;

  showAndSetUp('MatchGameInfoDialog', (bar) => fill(bar), getGameID(record));
}

/** Called when a hand begins at the player's tournament table. */
export function onDeskStart(): void {
  hideWindows('MatchGameWaitingDialog', 'MatchStartAndEndDialog');
  showBar((bar) => bar.setThinkTime(0));
}

/** Shows which hand of the round is being played. If this message doesn't contain the number, the next one does. */
export function onHandStart({ curJuShu }: { curJuShu?: number }): void {
  const turn = getTurnInfo();
  if (turn && curJuShu) showBar((bar) => bar.showJuShu(curJuShu, turn.target1));
}
