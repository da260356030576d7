import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient, tableData } from '../../core/state/openTable.ts';
import { app } from '../../engine/app.ts';
import type { Node } from '../../engine/Node.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { closesAfterHand } from '../../table/families/closesAfterHand.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { Seat, View } from '../../table/protocol/seats.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { atSeat, inwardDirection, isOnPhone, PHONE_SCALE, seatPlace } from '../../table/screens/SeatPlace.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, screen, text } from '../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode, fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { kwxData, type Wait } from './kwxData.ts';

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
/** Maximum number of tiles in a row with large cells. */
const MAX_LARGE_CELLS = 5;
/**
 * Maximum number of tiles in a line. Phones use the long lines, because they have more room next to the table than
 * above a panel.
 */
const MAX_COLUMNS = { long: 10, short: 6 };
const FONT_SIZE = 16;
const MARGIN = 8;
/** Opacity of a tile if no copy of it is left. */
const GONE_OPACITY = 120;
/**
 * The corner where the row with a player's winning tiles begins, by view, relative to the center of their panel. From
 * there, the row extends towards the middle of the screen, and upwards unless `growsDown` is set.
 */
const CORNERS: readonly { x: number; y: number; growsDown?: boolean }[] = [
  { x: -34, y: 46 },
  { x: 62, y: 83 },
  // Below the badges, because the opposite player's tiles are next to the panel.
  { x: -88, y: -64, growsDown: true },
  { x: -62, y: 83 },
];
/**
 * `x` of the corner for the player on the right if something else is above their panel: the red envelope, or on phones in
 * friend rooms the connection indicator.
 */
const SHIFTED_X = -38;
/** Space between the player's own row and the badges of the player on the left, on phones without a notch. */
const SPACE_AFTER_BADGES = 20;

export const waitsLayout = screen({ 'root@': screen({}) });

const createCell = ({ tile, size }: Cells) =>
  group(
    { size },
    {
      'tile@': flatTile(tile, { at: [0, 8] }),
      'note@Label': text('', {
        at: [0, 10 - size[1] / 2],
        size: [size[0], FONT_SIZE + 4],
        fit: 'shrink',
        fontSize: FONT_SIZE,
        weight: 700,
        color: INK.sum,
      }),
    },
  );

/** Adds a tile that a hand waits for, with its note. */
function addCell(row: Node, cells: Cells, { value, note, isGone }: Wait): void {
  const cell = buildNode(createCell(cells), String(value), row);
  cell.opacity = isGone ? GONE_OPACITY : 255;
  const parts = fieldsOf(cell, createCell);
  showFlatTile(parts.tile, value);
  parts.note.text = note;
}

/** Returns the kind of cells and the size of the row for this number of tiles. */
function rowLayoutOf(tileCount: number, view: View): { cells: Cells; width: number; height: number } {
  const cells = tileCount > MAX_LARGE_CELLS ? SMALL_CELLS : LARGE_CELLS;
  // The player's own row uses the long lines, because a second line would cover the badges of the player next to them.
  // The opposite player's row lies on the table, where a long line would cover discards.
  const hasLongLines = view === 0 || (isOnPhone() && view !== 2);
  const maxColumns = hasLongLines ? MAX_COLUMNS.long : MAX_COLUMNS.short;
  const columns = Math.min(tileCount, maxColumns);
  const lines = Math.ceil(tileCount / columns);
  const [cellWidth, cellHeight] = cells.size;

  return { cells, width: columns * cellWidth, height: lines * cellHeight };
}

/** Returns `x` of the corner where a player's row begins on the current screen. */
function cornerX(view: View): number {
  const { x } = CORNERS[view]!;

  // A notch moves the panel on the left inwards. The player's own row then moves, too, so that it covers no badges there.
  if (view === 0) return x + Math.max(0, app.notch.left / PHONE_SCALE - SPACE_AFTER_BADGES);

  // Above the panel of the player on the right, there may already be a red envelope or a connection indicator.
  const isSpaceTaken = view === 1 && (!globalData.isAmongFriends() || isOnPhone());
  return isSpaceTaken ? SHIFTED_X : x;
}

/** Returns the center of the plate behind a row, relative to the center of the player's panel. */
function plateCentre(view: View, width: number, height: number): readonly [x: number, y: number] {
  const { y, growsDown } = CORNERS[view]!;
  const directionX = inwardDirection(seatPlace(view));
  const directionY = growsDown ? -1 : 1;
  return [cornerX(view) + (directionX * width) / 2, y + (directionY * height) / 2];
}

/** Shows next to each player which tiles their revealed hand waits for. */
export class SeatWaits extends closesAfterHand(formOf(waitsLayout)) {
  override reload(): void {
    const data = tableData(kwxData);
    this.root.removeChildren();

    for (const [seat, seatWaits = []] of data.waits.entries()) {
      const view = mjTools.site_2_index(seat);
      const isAtTable = view >= 0;
      if (!isAtTable || !seatWaits.length) continue;

      const isOwn = seat === globalData.mySite;
      const tiles = isOwn ? data.sortLikeHand(seatWaits) : seatWaits;
      this.addRow(view, tiles, String(seat));
    }
  }

  /** Adds a plate with these tiles next to the player's panel. */
  private addRow(view: View, tiles: readonly Wait[], name: string): void {
    const { cells, width, height } = rowLayoutOf(tiles.length, view);

    const plateSize = [width + 2 * MARGIN, height + MARGIN] as const;
    const plate = darkPanel({ at: plateCentre(view, ...plateSize), size: plateSize }, {});
    const seat = atSeat(view, { 'plate@': plate });
    const seatNode = buildNode(seat, name, this.root);

    const row = autoLayout({ size: [width, height], layout: { kind: 'grid' } }, {});
    const rowNode = buildNode(row, 'tiles', fieldsOf(seatNode, seat).plate);
    for (const tile of tiles) addCell(rowNode, cells, tile);
  }

  /** Another player who has run out of coins no longer waits for any tile, so their row is removed. */
  @listen_method(EventName.gold_defeat)
  onDefeat(site: Seat): void {
    const { waits } = tableData(kwxData);
    if (site === globalData.mySite || !waits[site]) return;
    delete waits[site];
    this.reload();
    tableClient(mjClientBase).align();
  }
}
