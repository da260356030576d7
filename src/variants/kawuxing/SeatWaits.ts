import { globalData } from '../../core/state/GlobalData.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { ofOneHand } from '../../table/families/ofOneHand.ts';
import { mjTools } from '../../table/mjTools.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, screen, text } from '../../ui/kit/elements/basic.ts';
import { live } from '../../ui/kit/elements/rows.ts';
import { night } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { make } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import type { kwxData } from './kwxData.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamecjwfkwxhupai: SeatWaits;
  }
}

const CELL = { width: 40, height: 66 };
const MARGIN = 8;
/** So many tiles in a line. */
const LINE = 5;
/** Above the panel of each place: where the lowest line ends. */
const PLACES = [
  { y: -82, edge: { left: 24 } },
  { y: 176, edge: { right: 24 } },
  { y: 270, edge: undefined },
  { y: 176, edge: { left: 24 } },
] as const;

export const waitsLayout = screen({ 'root@': screen({}) });

const cell = group(
  { size: [CELL.width, CELL.height] },
  { tile: flatTile(34, { at: [0, 9] }), note: text('', { at: [0, -24], fontSize: 16, weight: 700, color: INK.sum }) },
);

/** What the shown hands wait for, beside their players. */
export class SeatWaits extends ofOneHand(formOf(waitsLayout)) {
  override reload(): void {
    const { waits } = globalData.gameData as kwxData;
    this.root.removeChildren();
    for (const [seat, tiles = []] of waits.entries()) {
      const place = PLACES[mjTools.site_2_index(seat)];
      if (!place || !tiles.length) continue;
      const columns = Math.min(tiles.length, LINE);
      const [width, height] = [columns * CELL.width, Math.ceil(tiles.length / columns) * CELL.height];
      const size = [width + 2 * MARGIN, height + MARGIN] as const;
      const at = [0, place.y + size[1] / 2] as const;
      const plate = make(night({ at, size, edge: place.edge }, {}), String(seat), this.root);
      const row = make(live({ size: [width, height], layout: { kind: 'grid' } }, {}), 'tiles', plate);
      for (const { value, note } of tiles) {
        const node = make(cell, String(value), row);
        showFlatTile(node.child('tile')!, value);
        node.child('note')!.component(Label)!.text = note;
      }
    }
  }
}
