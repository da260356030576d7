import { type Board, COVERED as FACE_DOWN, type Meld, type SeatTiles, type Tile } from '../board/Board.ts';
import type { HandState } from '../board/HandState.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { View } from '../protocol/seats.ts';

/** Where a tile is in the world, how it is turned, and which camera sees it. */
export interface Place {
  x: number;
  y: number;
  z: number;
  /** Degrees. */
  turn: readonly [x: number, y: number, z: number];
  /** Its shadow lies on the cloth below; tiles on others have none. */
  hasShadow: boolean;
  /** Drawn by the camera of the own hand. */
  isHand: boolean;
  /** Where tiles are smaller than usual. */
  scale?: number;
}

/** A tile on the table: all tiles are drawn at this part of their size. */
export const TILE_SCALE = 0.45;
const WIDTH = 0.3 * TILE_SCALE;
const DEPTH = 0.22 * TILE_SCALE;
const LENGTH = 0.41 * TILE_SCALE;

/** The last angle leans a tile back, from upright to its back and, the other way, to its face. */
export const STANDING = [-90, 90, 0] as const;
const LEANING = [-90, 90, 60] as const;
export const LYING = [-90, 90, 90] as const;
export const COVERED = [-90, 90, -90] as const;
const ACROSS = [-90, 0, 90] as const;

/** From the middle of the table towards the player. */
const HAND_LINE = -1.42;
const OWN_LINE = -1.5;
const OWN_MELDS = { x: 1.15, z: -1.12 };
/** Of the middle of a standing tile, and of its upper edge above that. */
export const STANDING_HEIGHT = LENGTH / 2;
const LYING_HEIGHT = DEPTH / 2;
/** The own hand is close to the right edge, where the drawn tile stands apart. */
const OWN_DRAWN = -0.878;
/** So many tiles of a hand fill the width of the screen. */
export const OWN_ROOM = 14;
const APART = 0.03;
const RAISED = 0.045;
/** A row that begins on the right and goes on in further lines, towards its player. */
export interface RowPlace {
  /** Tiles in a line. */
  line: number;
  /** Then the next layer begins. */
  lines: number;
  x: number;
  z: number;
}
const STEP = WIDTH + 0.002;

/** Where discards lie, so many in a line, in the middle before their player. */
export const discardPlace = (line: number, lines: number): RowPlace => ({
  line,
  lines,
  x: ((line - 1) / 2) * STEP,
  z: -0.522,
});

/** What a game says about where tiles lie. */
export interface Arrangement {
  /** Rows that have a place of their own, by name; flowers without one lie beside the melds. */
  readonly rowPlaces: Readonly<Record<string, RowPlace>>;
  /** The hand of a seat from the right on. */
  sorted(seat: SeatTiles): Tile[];
  /** What of a hand lies covered in the middle, before its player. */
  putForward?(site: number): readonly Tile[];
}

export const ROW_PLACES = { discards: discardPlace(6, 3), won: { line: 3, lines: 3, x: -0.62, z: -0.6 } };
const FORWARD = discardPlace(3, 1);
/** The sides lie a little further away, which leaves room for the buttons. */
const SIDE_SHIFT = [0, -0.1, 0, 0.1];
/** On the left the standing hand would hide a meld beside it. */
const AFTER_MELDS = [0, 0.03, 0.03, 0.14];

type Put<Key = Tile> = (
  tile: Key,
  x: number,
  y: number,
  z: number,
  turn: readonly [number, number, number],
  more?: Partial<Place>,
) => void;

/** The place of every tile; `viewOf` tells on which side of the screen a seat lies. */
export function placesOf(
  board: Board,
  hand: HandState,
  viewOf: (seat: number) => View,
  arrangement: Arrangement,
): Map<Tile, Place> {
  const places = new Map<Tile, Place>();
  const { rowPlaces } = arrangement;
  board.seats.forEach((seat, site) => {
    const view = viewOf(site);
    if (view < 0) return;
    const put = putOn(view, places);
    const rows: SeatTiles['rows'] = { ...seat.rows, discards: seat.discards };
    for (const [name, place] of Object.entries(rowPlaces)) placeRow(rows[name] ?? [], place, put);
    const forward = arrangement.putForward?.(site) ?? [];
    placeRow(forward, FORWARD, put, true);
    const isHeld = (tile: Tile) => !forward.includes(tile);
    const line: Line = {
      hand: arrangement.sorted(seat).filter(isHeld),
      drawn: seat.drawn.filter(isHeld),
      groups: seat.melds.map((meld) => groupOf(meld, view, viewOf)),
      flowers: rowPlaces.flowers ? [] : (rows.flowers ?? []),
    };
    if (view === 0) placeOwn(line, hand, put);
    else placeLine(line, view, put);
  });
  return places;
}

/** The wall: on each side stacks of two, a little to the right, where they touch neither hands nor each other. */
const WALL = { stacks: 17, z: -1.19, shift: 0.09 };
const SIDE_TILES = 2 * WALL.stacks;
export const WALL_TILES = 4 * SIDE_TILES;
/** In the order in which they are taken. */
const SIDES: readonly View[] = [0, 3, 2, 1];

/** How many tiles lie before that stack of a side, counted from the right of who sits there. */
export const tilesBefore = (side: View, stack: number): number => SIDES.indexOf(side) * SIDE_TILES + 2 * stack;

/** Where the wall's tiles stand, in the order in which they are taken; null for those that are gone. */
export function wallPlaces(tiles: readonly (Tile | null)[]): Map<Tile, Place> {
  const places = new Map<Tile, Place>();
  tiles.forEach((tile, at) => {
    if (!tile) return;
    const stack = Math.floor(at / 2);
    const x = ((stack % WALL.stacks) - (WALL.stacks - 1) / 2) * STEP - WALL.shift;
    const isBelow = at % 2 === 1;
    const y = LYING_HEIGHT + (isBelow ? 0 : DEPTH);
    const turn = tile.value ? LYING : COVERED;
    putOn(SIDES[Math.floor(at / SIDE_TILES)]!, places)(tile, x, y, WALL.z, turn, { hasShadow: isBelow });
  });
  return places;
}

/** Where a discard is shown before it joins the others: in front of who put it out, upright for the viewer. */
export function shownTo(view: View): Place {
  const places = new Map<0, Place>();
  putOn(view, places)(0, 0, 0.35, -0.95, LYING);
  return { ...places.get(0)!, turn: LYING };
}

/** Places given for the own side are turned to the others. */
export function putOn<Key>(view: View, places: Map<Key, Place>): Put<Key> {
  const angle = (view * Math.PI) / 2;
  const [cos, sin] = [Math.round(Math.cos(angle)), Math.round(Math.sin(angle))];
  return (tile, x, y, z, [turnX, turnY, turnZ], more) => {
    const turn = [turnX, turnY + 90 * view, turnZ] as const;
    places.set(tile, { x: x * cos + z * sin, y, z: z * cos - x * sin, turn, hasShadow: true, isHand: false, ...more });
  };
}

function placeRow(tiles: readonly Tile[], { line, lines, x, z }: RowPlace, put: Put, isCovered = false): void {
  tiles.forEach((tile, at) => {
    const layer = Math.floor(at / (line * lines));
    const row = Math.floor(at / line) % lines;
    const height = LYING_HEIGHT + layer * DEPTH;
    const turn = isCovered || tile.flag === FACE_DOWN ? COVERED : LYING;
    put(tile, x - (at % line) * STEP, height, z - row * (LENGTH + 0.003), turn, { hasShadow: !layer });
  });
}

/** What stands and lies in one line before a player; the hand is sorted. */
type Line = Pick<SeatTiles, 'hand' | 'drawn'> & { groups: Group[]; flowers: Tile[] };

/** In which column of a group its tiles lie; from the fourth on they lie on the others. */
const COLUMNS = [0, 1, 2, 1, 0, 2];
/** What a tile across takes more, and how much nearer to its player it lies, in line with the others. */
const [WIDER, NEARER] = [LENGTH - WIDTH, (LENGTH - WIDTH) / 2];

/** A group as it lies: the tile that came from another seat lies across, on the side of who gave it. */
interface Group {
  tiles: readonly Tile[];
  /** The column of the tile across; -1 without one. */
  across: number;
}

function groupOf({ code, tiles }: Meld, holder: View, viewOf: (seat: number) => View): Group {
  const giverOf = ({ owner = -1 }: Tile) => (viewOf(owner) < 0 ? 0 : (viewOf(owner) - holder + 4) % 4);
  const claimed = tiles.find((tile) => giverOf(tile));
  if (!claimed) return { tiles, across: -1 };
  // Runs stay in their order: only the player before can give for them.
  if (code === Opt_Enum_MJ.OPT_CHI) return { tiles, across: tiles.indexOf(claimed) };
  const across = 3 - giverOf(claimed);
  const others = tiles.filter((tile) => tile !== claimed);
  return { tiles: [...others.slice(0, across), claimed, ...others.slice(across)], across };
}

const widthOf = ({ across }: Group): number => 3 * WIDTH + (across < 0 ? 0 : WIDER) + APART;

/** Returns where the next group begins. */
function placeMeld(group: Group, x: number, z: number, put: Put): number {
  group.tiles.forEach((tile, at) => {
    const isOnTop = at > 2;
    const column = COLUMNS[at]!;
    const isAcross = column === group.across;
    const turn = tile.flag === FACE_DOWN || tile.lies === 'down' ? COVERED : isAcross ? ACROSS : LYING;
    const moved = isAcross ? WIDER / 2 : group.across >= 0 && column > group.across ? WIDER : 0;
    const y = LYING_HEIGHT + (isOnTop ? DEPTH : 0);
    put(tile, x - column * WIDTH - moved, y, isAcross ? z - NEARER : z, turn, { hasShadow: !isOnTop });
  });
  return x - widthOf(group);
}

/** The own hand from the right: the drawn tile apart, then the rest in its order. */
function placeOwn(seat: Line, hand: HandState, put: Put): void {
  const stand = (tile: Tile, x: number) => {
    const height = STANDING_HEIGHT + (tile === hand.raised || hand.picks?.includes(tile) ? RAISED : 0);
    put(tile, x, height, OWN_LINE, tile.lies === 'up' ? LEANING : STANDING, { isHand: true });
  };
  // Several drawn tiles need room, too. What is more than usual goes over both edges, for which the camera opens.
  const more = Math.max(0, seat.hand.length + seat.drawn.length - OWN_ROOM);
  const right = OWN_DRAWN + (Math.max(0, seat.drawn.length - 1) - more / 2) * WIDTH;
  for (const [at, tile] of seat.drawn.entries()) stand(tile, right - at * WIDTH);
  for (const [at, tile] of seat.hand.entries()) stand(tile, right + APART + (at + 1) * WIDTH);
  let x = OWN_MELDS.x;
  for (const group of seat.groups) x = placeMeld(group, x, OWN_MELDS.z, put);
  for (const [at, tile] of seat.flowers.entries()) put(tile, x - at * WIDTH, LYING_HEIGHT, OWN_MELDS.z, LYING);
}

/** Melds at the player's left, then the hand; the whole line is centred. A hand laid open lies in it. */
function placeLine(seat: Line, view: View, put: Put): void {
  const { groups, flowers } = seat;
  const gap = groups.length || flowers.length ? AFTER_MELDS[view]! : 0;
  const count = seat.hand.length + seat.drawn.length;
  const melds = groups.reduce((sum, group) => sum + widthOf(group), 0);
  const length = melds + (flowers.length + count) * WIDTH + gap;
  let x = SIDE_SHIFT[view]! + length / 2 - WIDTH / 2;
  for (const group of groups) x = placeMeld(group, x, HAND_LINE, put);
  for (const tile of flowers) {
    put(tile, x, LYING_HEIGHT, HAND_LINE, LYING);
    x -= WIDTH;
  }
  x -= gap;
  const rest = [...seat.hand].reverse();
  [...rest, ...seat.drawn].forEach((tile, at) => {
    const apart = at >= rest.length ? APART : 0;
    const isLying = tile.lies !== undefined;
    // Opposite they would be read upside down.
    const more = tile.lies === 'up' && view === 2 ? { turn: LYING } : {};
    const y = isLying ? LYING_HEIGHT : STANDING_HEIGHT;
    put(
      tile,
      x - at * (WIDTH + 0.0006) - apart,
      y,
      HAND_LINE,
      isLying ? (tile.lies === 'up' ? LYING : COVERED) : STANDING,
      more,
    );
  });
}
