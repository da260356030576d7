/*
 * Holds one hidden mark for each seat and reveals them one at a time. Every `reload` adds the mark
 * of one seat and leaves the others as they are, so marks accumulate until `onPlayHideEnd` hides
 * them all.
 */
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen } from '../../ui/kit/elements/basic.ts';
import { closesAfterHand } from '../families/closesAfterHand.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat } from '../protocol/seats.ts';
import { atSeats, elementsAtSeats, positionBesidePanel } from '../screens/SeatPlace.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGameGoldReady: uiGameGoldReady;
  }
}

const MARK_SIZE = 64;

const layout = screen({
  'root@': atSeats((view) => ({
    mark: image('art://tiles/mark-ready', {
      at: positionBesidePanel(view, MARK_SIZE),
      size: [MARK_SIZE, MARK_SIZE],
      hidden: true,
    }),
  })),
});

/** Marks the players who are ready for the next hand. */
@window('ui_game_base://uiGameGoldReady', layout)
export class uiGameGoldReady extends closesAfterHand(formOf(layout)) {
  override reload(site: Seat): void {
    // Marks are ordered by view, so the seat is converted to an index first. If no mark has that
    // index, nothing happens.
    const mark = elementsAtSeats(this.root)[mjTools.site_2_index(site)];
    if (mark) mark.active = true;
  }

  override onPlayHideEnd(): void {
    for (const mark of elementsAtSeats(this.root)) mark.active = false;
  }
}
