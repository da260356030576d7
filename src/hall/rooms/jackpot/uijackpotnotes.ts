/*
 * Shows a list of winners that the caller has already loaded. It sends no request itself, so
 * `updateData` has to be called with each new list.
 */
import type { Winner } from '../../../services/rooms/prizePools.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { winnerList, winnerNote, winnerRenderer } from './winnerCell.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uijackpotnotes: uijackpotnotes;
  }
}

const layout = dialog(
  { size: [880, 580], title: '中奖记录' },
  {
    'scrollView@ListView': winnerList({ at: [0, -30], size: [780, 440] }),
    'note@AnswerNote': winnerNote({ at: [0, -30] }),
    'btnClose@': closeBtn(),
  },
);

/** Lists the players who have won a room's jackpot. */
@window('ui_jackpot://uijackpotnotes', layout)
export class uijackpotnotes extends formOf(layout) {
  updateData(log_list: readonly Winner[], room: number): void {
    // The note gets the number of winners, which is 0 for an empty list.
    this.note.showState('loaded', log_list.length);
    // The renderer needs the room because the prize's currency depends on it.
    this.scrollView.show('winners', log_list, winnerRenderer(room));
  }
}
