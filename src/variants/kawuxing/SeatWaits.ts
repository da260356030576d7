import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Label } from '../../engine/widgets/Label.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { closesAfterHand } from '../../table/families/closesAfterHand.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { atSeat, inwardDirection, isOnPhone, seatPlace } from '../../table/screens/SeatPlace.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, screen, text } from '../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import type { kwxData } from './kwxData.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamecjwfkwxhupai: SeatWaits;
  }
}

/** Sizes of a cell. Long rows use smaller cells, because they would otherwise reach the next panel. */
interface Cells {
  tile: number;
  size: readonly [width: number, height: number];
}
const LARGE_CELLS: Cells = { tile: 34, size: [42, 62] };
const SMALL_CELLS: Cells = { tile: 26, size: [37, 49] };
/** Up to this number, tiles are shown large. */
const MAX_LARGE = 5;
/**
 * Maximum number of tiles in a line. Phones use the long lines, because they have more room next to the table than
 * above a panel.
 */
const MAX_COLUMNS = { long: 10, short: 6 };
const FONT_SIZE = 16;
const MARGIN = 8;
/** Opacity of a tile if none of its kind is left. */
const GONE_OPACITY = 120;
/**
 * Where the row begins and its last line ends, by view, relative to the middle of the panel. The row is above the
 * panel, or beside it for the player at the top.
 */
const POSITIONS = [
  [-34, 46],
  [62, 83],
  [100, -33],
  [-62, 83],
] as const;
/**
 * Where the row begins if something else is above the right panel: the red envelope, or on phones in friend rooms the
 * connection indicator.
 */
const SHIFTED_START = -38;

export const waitsLayout = screen({ 'root@': screen({}) });

const createCell = ({ tile, size }: Cells) =>
  group(
    { size },
    {
      tile: flatTile(tile, { at: [0, 8] }),
      note: text('', {
        at: [0, 10 - size[1] / 2],
        size: [size[0], FONT_SIZE + 4],
        fit: 'shrink',
        fontSize: FONT_SIZE,
        weight: 700,
        color: INK.sum,
      }),
    },
  );

/** Shows next to each player which tiles their revealed hand waits for. */
export class SeatWaits extends closesAfterHand(formOf(waitsLayout)) {
  override reload(): void {
    const data = globalData.gameData as kwxData;
    this.root.removeChildren();
    for (const [seat, seatWaits = []] of data.waits.entries()) {
      const tiles = seat === globalData.mySite ? data.sortLikeHand(seatWaits) : seatWaits;
      const view = mjTools.site_2_index(seat);
      const position = POSITIONS[view];
      if (!position || !tiles.length) continue;
      const cells = tiles.length > MAX_LARGE ? SMALL_CELLS : LARGE_CELLS;
      // The player's own row uses the long lines, because a second line would cover the neighbour's badges.
      const columns = Math.min(tiles.length, isOnPhone() || view === 0 ? MAX_COLUMNS.long : MAX_COLUMNS.short);
      const [width, height] = [columns * cells.size[0], Math.ceil(tiles.length / columns) * cells.size[1]];
      const size = [width + 2 * MARGIN, height + MARGIN] as const;
      const isBlocked = view === 1 && (!globalData.isAmongFriends() || isOnPhone());
      const start = isBlocked ? SHIFTED_START : position[0];
      const at = [start + (inwardDirection(seatPlace(view)) * size[0]) / 2, position[1] + size[1] / 2] as const;
      const plate = buildNode(atSeat(view, { plate: darkPanel({ at, size }, {}) }), String(seat), this.root).child(
        'plate',
      )!;
      const row = buildNode(autoLayout({ size: [width, height], layout: { kind: 'grid' } }, {}), 'tiles', plate);
      for (const { value, note, isGone } of tiles) {
        const node = buildNode(createCell(cells), String(value), row);
        node.opacity = isGone ? GONE_OPACITY : 255;
        showFlatTile(node.child('tile')!, value);
        node.child('note')!.component(Label)!.text = note;
      }
    }
  }

  /** Another player who has run out of coins no longer waits for any tile. */
  @listen_method(EventName.gold_defeat)
  onDefeat(site: Seat): void {
    const { waits } = globalData.gameData as kwxData;
    if (site === globalData.mySite || !waits[site]) return;
    delete waits[site];
    this.reload();
    (globalData.gameClient as mjClientBase).align();
  }
}
