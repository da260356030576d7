import { hub } from '../../../hub.ts';
import type { ListView } from '../../../ui/list/ListView.ts';

/** Brings the selected level into view, and shows which it is. */
export function scrollToSelected(list: ListView): void {
  const { selectMissionID } = hub.endgameManager;
  const seen = Math.max(1, list.getVisibleElements());
  if (selectMissionID > 0) list.scrollToPage(Math.floor((selectMissionID - 1) / seen));
  list.notifyUpdate();
}
