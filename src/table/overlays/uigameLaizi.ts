/*
 * Lays out a row of four flat tiles near the top left corner, and on each `reload` either hides
 * the window or passes the row and the wild tiles to one of two helpers.
 */
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen } from '../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { closesAfterHand } from '../families/closesAfterHand.ts';
import { showWildRow, turnUpWildRow } from '../screens/wildRow.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameLaizi: uigameLaizi;
  }
}

const TILE_WIDTH = 44;

/**
 * The row's children are named 0 to 3. Four tiles with three gaps need 4 × 44 + 3 × 4 = 188, which
 * fits the width of 200.
 */
const layout = screen({
  'laiziroot@': autoLayout(
    { edge: { left: 24, top: 88 }, anchor: [0, 0.5], size: [200, 64], layout: { spacingX: 4 } },
    Object.fromEntries([0, 1, 2, 3].map((index) => [index, flatTile(TILE_WIDTH)])),
  ),
});

/** Shows the wild tiles of the hand in games that can have more than two of them. */
@window('ui_game_base://uigameLaizi', layout)
export class uigameLaizi extends closesAfterHand(formOf(layout)) {
  override reload(wild: readonly number[], isNew = false): void {
    // An empty list hides the window even if `isNew` is set.
    if (!wild.length) this.hide();
    else if (isNew) turnUpWildRow(this.laiziroot, wild);
    else showWildRow(this.laiziroot, wild);
  }
}
