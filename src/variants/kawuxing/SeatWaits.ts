import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Label } from '../../engine/widgets/Label.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { ofOneHand } from '../../table/families/ofOneHand.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { Seat } from '../../table/protocol/seats.ts';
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

/** Cells by how many there are: a long row is smaller, or it would reach the next panel. */
interface Cells {
  tile: number;
  size: readonly [width: number, height: number];
  /** So many in a line. */
  line: number;
}
const LARGE: Cells = { tile: 34, size: [40, 66], line: 5 };
const SMALL: Cells = { tile: 26, size: [30, 52], line: 7 };
const MARGIN = 8;
/** How much is seen of a tile of which none is left. */
const GONE = 120;
/** Above the panel of each place: where the lowest line ends. The own panel keeps beside the hand on wide screens, too. */
const PLACES = [
  { y: -80, left: -616, edge: undefined },
  { y: 176, edge: { right: 24 } },
  { y: 270, edge: undefined },
  { y: 176, edge: { left: 24 } },
] as const;

export const waitsLayout = screen({ 'root@': screen({}) });

const cellOf = ({ tile, size }: Cells) =>
  group(
    { size },
    {
      tile: flatTile(tile, { at: [0, 9] }),
      note: text('', { at: [0, 9 - size[1] / 2], fontSize: tile > 30 ? 16 : 13, weight: 700, color: INK.sum }),
    },
  );

/** What the shown hands wait for, beside their players. */
export class SeatWaits extends ofOneHand(formOf(waitsLayout)) {
  override reload(): void {
    const data = globalData.gameData as kwxData;
    this.root.removeChildren();
    for (const [seat, told = []] of data.waits.entries()) {
      const tiles = seat === globalData.mySite ? data.inOrder(told) : told;
      const place = PLACES[mjTools.site_2_index(seat)];
      if (!place || !tiles.length) continue;
      const cells = tiles.length > LARGE.line ? SMALL : LARGE;
      const columns = Math.min(tiles.length, cells.line);
      const [width, height] = [columns * cells.size[0], Math.ceil(tiles.length / columns) * cells.size[1]];
      const size = [width + 2 * MARGIN, height + MARGIN] as const;
      const x = 'left' in place ? place.left + size[0] / 2 : 0;
      const at = [x, place.y + size[1] / 2] as const;
      const plate = make(night({ at, size, edge: place.edge }, {}), String(seat), this.root);
      const row = make(live({ size: [width, height], layout: { kind: 'grid' } }, {}), 'tiles', plate);
      for (const { value, note, isGone } of tiles) {
        const node = make(cellOf(cells), String(value), row);
        node.opacity = isGone ? GONE : 255;
        showFlatTile(node.child('tile')!, value);
        node.child('note')!.component(Label)!.text = note;
      }
    }
  }

  /** Who is out of coins waits for nothing any more. */
  @listen_method(EventName.gold_defeat)
  onDefeat(site: Seat): void {
    const { waits } = globalData.gameData as kwxData;
    if (site === globalData.mySite || !waits[site]) return;
    delete waits[site];
    this.reload();
    (globalData.gameClient as mjClientBase).align();
  }
}
