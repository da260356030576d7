import { hub } from '../../../hub.ts';
import type { ListView } from '../../../ui/list/ListView.ts';

/** Scrolls a list of levels to the selected one, if there is one, and draws the rows again. */
export function scrollToSelected(list: ListView): void {
  const { selectMissionID } = hub.endgameManager;
  const visibleCount = Math.max(1, list.getVisibleElements());
  if (selectMissionID > 0) list.scrollToPage(Math.floor((selectMissionID - 1) / visibleCount));
  list.notifyUpdate();
}
