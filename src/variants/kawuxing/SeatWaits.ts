import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Label } from '../../engine/widgets/Label.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { ofOneHand } from '../../table/families/ofOneHand.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { atSeat, inward, isOnPhone, seatPlace } from '../../table/screens/SeatPlace.ts';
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
}
const LARGE: Cells = { tile: 34, size: [42, 62] };
const SMALL: Cells = { tile: 26, size: [37, 49] };
/** So many are large. */
const FEW = 5;
/** So many stand in a line; phones have more room beside the table than above a panel. */
const LINE = { long: 10, short: 6 };
const FONT = 16;
const MARGIN = 8;
/** How much is seen of a tile of which none is left. */
const GONE = 120;
/** Where the row begins and its lowest line ends, from the middle of each panel: above it, or beside the one at the top. */
const PLACES = [
  [-34, 46],
  [62, 83],
  [100, -33],
  [-62, 83],
] as const;
/** The same where something stands above the panel at the right: the red envelope, or on phones the signal of friends. */
const BESIDE = -38;

export const waitsLayout = screen({ 'root@': screen({}) });

const cellOf = ({ tile, size }: Cells) =>
  group(
    { size },
    {
      tile: flatTile(tile, { at: [0, 8] }),
      note: text('', {
        at: [0, 10 - size[1] / 2],
        size: [size[0], FONT + 4],
        fit: 'shrink',
        fontSize: FONT,
        weight: 700,
        color: INK.sum,
      }),
    },
  );

/** What the shown hands wait for, beside their players. */
export class SeatWaits extends ofOneHand(formOf(waitsLayout)) {
  override reload(): void {
    const data = globalData.gameData as kwxData;
    this.root.removeChildren();
    for (const [seat, told = []] of data.waits.entries()) {
      const tiles = seat === globalData.mySite ? data.inOrder(told) : told;
      const view = mjTools.site_2_index(seat);
      const place = PLACES[view];
      if (!place || !tiles.length) continue;
      const cells = tiles.length > FEW ? SMALL : LARGE;
      // A second line of the player's own would cover his neighbour's badges.
      const columns = Math.min(tiles.length, isOnPhone() || view === 0 ? LINE.long : LINE.short);
      const [width, height] = [columns * cells.size[0], Math.ceil(tiles.length / columns) * cells.size[1]];
      const size = [width + 2 * MARGIN, height + MARGIN] as const;
      const isTaken = view === 1 && (!globalData.isAmongFriends() || isOnPhone());
      const begin = isTaken ? BESIDE : place[0];
      const at = [begin + (inward(seatPlace(view)) * size[0]) / 2, place[1] + size[1] / 2] as const;
      const plate = make(atSeat(view, { plate: night({ at, size }, {}) }), String(seat), this.root).child('plate')!;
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
