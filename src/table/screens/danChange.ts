import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { showTag } from '../../hall/rooms/dan/danBadge.ts';
import { hub } from '../../hub.ts';
import { danView } from '../../services/dan/danView.ts';
import type { HandResult } from '../handResults.ts';

/** What a hand has done for somebody's dan; places count from 0. */
export interface GradeChange {
  old_dan_id: number;
  old_score: number;
  old_rank: number;
  cur_dan_id: number;
  cur_score: number;
  cur_rank: number;
  change_exp: number;
}

/** How a change is told beside the badge. */
export function changeWords({ old_dan_id, cur_dan_id, old_score, cur_score }: GradeChange): string {
  if (cur_dan_id > old_dan_id) return '↑';
  if (cur_dan_id < old_dan_id) return '↓';
  const gain = cur_score - old_score;
  return gain > 0 ? `+${gain}` : `${gain || ''}`;
}

/** Shows the player's dan in his row of the settlement: first as it was, then as it is now. */
export function showDanChange(tag: Node, { new_grade_info }: HandResult): void {
  const change = (new_grade_info as Record<number, GradeChange | undefined> | undefined)?.[globalData.myUid];
  tag.active = hub.danManager.danOnOff && !!change;
  if (!change || !tag.active) return;
  showTag(tag, change.old_dan_id, change.old_score);
  tween(tag)
    .delay(1.2)
    .call(() => {
      showTag(tag, change.cur_dan_id, change.cur_score);
      tag.child('words')!.component(Label)!.text += `  ${changeWords(change)}`;
      hub.danManager.clearMapData();
      celebrate(change);
    })
    .start();
}

/** A new level has a window of its own. */
function celebrate(change: GradeChange): void {
  const levelOf = (dan: number) => danView(dan)?.row.danLV ?? 0;
  if (levelOf(change.cur_dan_id) <= levelOf(change.old_dan_id)) return;
  const places = { old_sort: change.old_rank + 1, cur_sort: change.cur_rank + 1 };
  hub.uiManager.getUiFrm('uiNewDan', (form) => form.show({ ...change, ...places }));
}
