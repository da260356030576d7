import { type Board, COVERED_FLAG as FACE_DOWN, type Meld, type SeatTiles, type Tile } from '../board/Board.ts';
import type { HandState } from '../board/HandState.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { View } from '../protocol/seats.ts';

/** Where a tile is in the 3D scene, how it is turned, and which camera draws it. */
export interface TilePose {
  x: number;
  y: number;
  z: number;
  /** How the tile is turned around each axis, in degrees. */
  turn: readonly [x: number, y: number, z: number];
  /** Whether the tile casts a shadow on the cloth. Tiles that lie on others don't. */
  hasShadow: boolean;
  /** Whether the tile is drawn by the camera of the player's hand. */
  isHand: boolean;
  /** Scale of the tile; `TILE_SCALE` by default. */
  scale?: number;
  /** How far the tile is raised above its usual place, because the player has selected it. */
  raisedBy?: number;
}

/** The usual scale of the tiles on the table. */
export const TILE_SCALE = 0.45;
const TILE_WIDTH = 0.3 * TILE_SCALE;
export const TILE_DEPTH = 0.22 * TILE_SCALE;
const TILE_LENGTH = 0.41 * TILE_SCALE;

/** The last angle tilts a tile from upright onto its back or, if negative, onto its face. */
export const STANDING = [-90, 90, 0] as const;
/** Upright with its back to the player. */
const TURNED_AWAY = [-90, 270, 0] as const;
export const LEANING = [-90, 90, 60] as const;
export const LYING = [-90, 90, 90] as const;
export const COVERED = [-90, 90, -90] as const;
const SIDEWAYS = [-90, 0, 90] as const;
/** Rotation around the vertical axis with which the viewer sees a face-up tile upside down. */
const UPSIDE_DOWN = 270;

/** Distances from the middle of the table. Negative `z` is on the player's side, positive `x` to their left. */
const HAND_Z = -1.42;
const OWN_HAND_Z = -1.5;
interface MeldsPlace {
  x: number;
  z: number;
}
const OWN_MELDS: MeldsPlace = { x: 1.15, z: -1.12 };
/** Height of a standing tile's center, which is also the distance from there to its upper edge. */
export const STANDING_HEIGHT = TILE_LENGTH / 2;
const LYING_HEIGHT = TILE_DEPTH / 2;
/** Position of the drawn tile, which is apart from the hand and close to the right edge. */
const OWN_DRAWN_X = -0.878;
/** The number of tiles in the player's hand that fill the width of the screen. */
export const TILES_ACROSS_SCREEN = 14;
const GAP = 0.03;
const RAISE_HEIGHT = 0.045;
/**
 * Position of a row of tiles, such as the discards. It starts on the left and continues in lines towards its player.
 */
interface RowPlace {
  /** How many tiles lie in each line of a player's discards or other laid-out tiles. */
  tilesPerLine: number;
  /** How many lines of tiles there are before the next layer starts on top. */
  linesPerLayer: number;
  x: number;
  z: number;
}
/**
 * Distance between two tiles that lie next to each other, for example as discards, and between two in another player's
 * hand.
 */
const TILE_STEP = TILE_WIDTH + 0.002;
const HAND_TILE_STEP = TILE_WIDTH + 0.0006;

/** Returns where a player's discards lie: in front of them, near the middle of the table. */
export const discardPlace = (tilesPerLine: number, linesPerLayer: number): RowPlace => ({
  tilesPerLine,
  linesPerLayer,
  x: ((tilesPerLine - 1) / 2) * TILE_STEP,
  z: -0.522,
});

/** How a game arranges its tiles. */
export interface Arrangement {
  /**
   * Positions of rows of tiles, by the name of the row, such as `discards` or `won`. Flowers without an entry here are
   * placed next to the melds.
   */
  readonly rowPlaces: Readonly<Record<string, RowPlace>>;
  /** Returns the tiles of a seat's hand in the order in which they are shown, starting on the right. */
  sortTiles(seat: SeatTiles): Tile[];
  /** Returns the hand tiles that lie in the middle, in front of their player: face down, unless they are revealed. */
  putForward?(site: number): readonly Tile[];
  /** Places of tiles that belong to no player, such as a wall that stays on the table for the whole hand. */
  readonly commonPlaces?: ReadonlyMap<Tile, TilePose>;
  /** Where the first meld of the player at the front of the table starts, if not in the usual place. */
  readonly ownMelds?: MeldsPlace;
}

export const ROW_PLACES = {
  discards: discardPlace(6, 3),
  won: { tilesPerLine: 3, linesPerLayer: 3, x: -0.62, z: -0.6 },
};
const FORWARD_PLACE = discardPlace(3, 1);
/**
 * Shift of each player's hand and melds along their side. Those on the left and the right leave room for the viewer's
 * buttons.
 */
const SIDE_SHIFT = [0, -0.1, 0, 0.1];
/**
 * How far each player's line may extend to their right from the middle of their side. Beyond that, the name panel of the
 * player opposite would hide a drawn tile.
 */
const MAX_REACH_RIGHT = [Infinity, Infinity, 0.94, Infinity];
/**
 * Gap between melds and hand, for each side. On the left it is larger, because the standing tiles would hide a meld.
 */
const MELDS_GAP = [0, 0.03, 0.03, 0.14];

/** Places a tile. The position and turn are given as for the player's own side. */
type PlaceTile = (tile: Tile, pose: OwnSidePose) => void;

/** Returns the places of the players' tiles. `viewOf` returns the side of the screen on which a seat is. */
export function placesOf(
  board: Board,
  hand: HandState,
  viewOf: (seat: number) => View,
  arrangement: Arrangement,
): Map<Tile, TilePose> {
  const places = new Map(arrangement.commonPlaces);
  for (const [site, seat] of board.seats.entries()) {
    const view = viewOf(site);
    if (view < 0) continue;
    const placeTile = createTilePlacer(view, places);

    // The discards, and the other rows that this game lays out on the table.
    const rows: SeatTiles['rows'] = { ...seat.rows, discards: seat.discards };
    for (const [name, rowPlace] of Object.entries(arrangement.rowPlaces)) {
      placeRow(rows[name] ?? [], rowPlace, placeTile);
    }

    // Hand tiles that the player has put forward lie in front of the others.
    const forwardTiles = arrangement.putForward?.(site) ?? [];
    placeRow(forwardTiles, FORWARD_PLACE, placeTile, { isCovered: forwardTiles[0]?.facing !== 'up' });

    // Everything else lies in one line directly in front of the player.
    const isHeld = (tile: Tile) => !forwardTiles.includes(tile);
    const flowersHaveOwnRow = !!arrangement.rowPlaces.flowers;
    const line: Line = {
      hand: arrangement.sortTiles(seat).filter(isHeld),
      drawn: seat.drawn.filter(isHeld),
      groups: seat.melds.map((meld) => groupOf(meld, view, viewOf)),
      flowers: flowersHaveOwnRow ? [] : (rows.flowers ?? []),
    };
    if (view === 0) placeOwnLine(line, hand, placeTile, arrangement.ownMelds);
    else placeOtherLine(line, view, placeTile);
  }

  return places;
}

interface WallPlace {
  /** The number of stacks on each side. A stack consists of two tiles. */
  stacks: number;
  z: number;
  /** How far each side is shifted to its player's right. */
  shift: number;
}
/** The wall of most games is slightly to the right, so that its sides touch neither the hands nor each other. */
const WALL: WallPlace = { stacks: 17, z: -1.19, shift: 0.09 };
const SIDE_TILES = 2 * WALL.stacks;
export const WALL_TILES = 4 * SIDE_TILES;
/** The sides of the wall, in the order in which their tiles are taken. */
const SIDES: readonly View[] = [0, 3, 2, 1];

/**
 * Returns the index of the first tile to take if a number of stacks on this side of the wall is skipped. Stacks are
 * counted from the right of the player on that side.
 */
export const wallIndexAfter = (side: View, skippedStacks: number): number =>
  SIDES.indexOf(side) * SIDE_TILES + 2 * skippedStacks;

/**
 * Returns the places of the wall's tiles. `tiles` contains them in their order around the table, one side after the
 * other, with null for those already taken. Each side consists of stacks of two tiles. The upper one comes first, because
 * it is taken first.
 */
export function wallPlaces(tiles: readonly (Tile | null)[], { stacks, z, shift } = WALL): Map<Tile, TilePose> {
  const sideTiles = 2 * stacks;
  const places = new Map<Tile, TilePose>();
  for (const [index, tile] of tiles.entries()) {
    if (!tile) continue;

    const side = SIDES[Math.floor(index / sideTiles)]!;
    const indexOnSide = index % sideTiles;
    const stack = Math.floor(indexOnSide / 2);
    const isBelow = indexOnSide % 2 === 1;

    const middleStack = (stacks - 1) / 2;
    const stacksFromMiddle = stack - middleStack;
    const placeTile = createTilePlacer(side, places);
    placeTile(tile, {
      x: stacksFromMiddle * TILE_STEP - shift,
      y: isBelow ? LYING_HEIGHT : LYING_HEIGHT + TILE_DEPTH,
      z,
      turn: tile.value ? LYING : COVERED,
      hasShadow: isBelow,
    });
  }

  return places;
}

/**
 * Returns where a new discard is shown enlarged before it joins the player's other discards: in front of its player,
 * and turned so that the viewer can read it.
 */
export function shownDiscardPose(view: View): TilePose {
  return { ...turnToSide(view, { x: 0, y: 0.35, z: -0.95, turn: LYING }), turn: LYING };
}

/** A tile's pose as its player sees it, before it is turned to their side of the table. */
type OwnSidePose = Pick<TilePose, 'x' | 'y' | 'z' | 'turn'> & Partial<TilePose>;

/**
 * Turns a pose on the player's own side around the middle of the table to the side of `view`. Face-up tiles that the
 * viewer would see upside down are turned around: those of the player opposite, and those that lie sideways in a meld
 * of the player on the left.
 */
export function turnToSide(view: View, { x, z, turn, ...others }: OwnSidePose): TilePose {
  // For quarter turns, both values are -1, 0 or 1. Rounding removes the inaccuracy of the calculation.
  const angle = (view * Math.PI) / 2;
  const cos = Math.round(Math.cos(angle));
  const sin = Math.round(Math.sin(angle));

  const [turnX, turnY, turnZ] = turn;
  const direction = turnY + 90 * view;
  const isFaceUp = turnZ === LYING[2];
  const isUpsideDown = isFaceUp && direction === UPSIDE_DOWN;

  return {
    hasShadow: true,
    isHand: false,
    ...others,
    x: x * cos + z * sin,
    z: z * cos - x * sin,
    turn: [turnX, isUpsideDown ? direction - 180 : direction, turnZ],
  };
}

/** Returns a function that adds tiles to `places`, at the side of `view`. */
function createTilePlacer(view: View, places: Map<Tile, TilePose>): PlaceTile {
  return (tile, pose) => places.set(tile, turnToSide(view, pose));
}

/** Places a row of tiles, such as the discards, in lines and, if there are many, in layers. */
function placeRow(tiles: readonly Tile[], row: RowPlace, placeTile: PlaceTile, { isCovered = false } = {}): void {
  const { tilesPerLine, linesPerLayer } = row;
  for (const [index, tile] of tiles.entries()) {
    const column = index % tilesPerLine;
    const line = Math.floor(index / tilesPerLine) % linesPerLayer;
    const layer = Math.floor(index / (tilesPerLine * linesPerLayer));
    const isFaceDown = isCovered || tile.flag === FACE_DOWN;

    placeTile(tile, {
      x: row.x - column * TILE_STEP,
      y: LYING_HEIGHT + layer * TILE_DEPTH,
      z: row.z - line * (TILE_LENGTH + 0.003),
      turn: isFaceDown ? COVERED : LYING,
      hasShadow: layer === 0,
    });
  }
}

/** The tiles that lie in one line in front of a player: hand, melds and flowers. The hand is sorted. */
type Line = Pick<SeatTiles, 'hand' | 'drawn'> & { groups: Group[]; flowers: Tile[] };

/** The column of each tile in a meld. From the fourth on, the tiles lie on top of the others. */
const COLUMNS = [0, 1, 2, 1, 0, 2];
/**
 * How much wider a sideways tile is, and how much nearer to its player it lies, so that its edge is in line with the
 * meld's other tiles.
 */
const [EXTRA_WIDTH, SIDEWAYS_OFFSET] = [TILE_LENGTH - TILE_WIDTH, (TILE_LENGTH - TILE_WIDTH) / 2];

/**
 * A meld as it is laid out: the tile from another seat lies sideways and, except in runs, on the side of the player who
 * gave it.
 */
interface Group {
  tiles: readonly Tile[];
  /** Column of the tile that lies sideways in a meld; -1 if there is none. */
  sidewaysColumn: number;
}

/**
 * Arranges the tiles of a meld. A tile that another player gave lies sideways, and its column shows who that was.
 * `holder` is the side of the screen on which the meld's owner sits.
 */
function groupOf({ code, tiles }: Meld, holder: View, viewOf: (seat: number) => View): Group {
  const giverOf = ({ owner = -1 }: Tile) => viewOf(owner);
  const claimed = tiles.find((tile) => giverOf(tile) >= 0 && giverOf(tile) !== holder);
  if (!claimed) return { tiles, sidewaysColumn: -1 };
  // Runs (three tiles in sequence) keep their order, because only the previous player can give a tile for them.
  if (code === Opt_Enum_MJ.OPT_CHI) return { tiles, sidewaysColumn: tiles.indexOf(claimed) };

  // The number of seats from the holder to the giver: 1 if the giver sits to the right, 2 opposite, 3 to the left.
  const seatsToGiver = (giverOf(claimed) - holder + 4) % 4;
  // Columns are counted from the holder's left, so a tile from the left is in column 0, and one from the right in 2.
  const sidewaysColumn = 3 - seatsToGiver;
  const others = tiles.filter((tile) => tile !== claimed);
  return { tiles: others.toSpliced(sidewaysColumn, 0, claimed), sidewaysColumn };
}

function widthOf({ sidewaysColumn }: Group): number {
  const hasSidewaysTile = sidewaysColumn >= 0;
  const widthOfThreeTiles = 3 * TILE_WIDTH + (hasSidewaysTile ? EXTRA_WIDTH : 0);
  return widthOfThreeTiles + GAP;
}

/**
 * Places a meld, and returns where the next one starts. Tiles are placed from the owner's left, where `x` is largest, to
 * their right. From the fourth tile on, they lie on top of the first three.
 */
function placeMeld(group: Group, startX: number, z: number, placeTile: PlaceTile): number {
  const { tiles, sidewaysColumn } = group;
  for (const [index, tile] of tiles.entries()) {
    const column = COLUMNS[index]!;
    const isSideways = column === sidewaysColumn;
    const isAfterSideways = sidewaysColumn >= 0 && column > sidewaysColumn;

    // The sideways tile is wider than the others. This moves its center by half the difference, and the tiles after it by
    // all of it.
    let x = startX - column * TILE_WIDTH;
    if (isSideways) x -= EXTRA_WIDTH / 2;
    if (isAfterSideways) x -= EXTRA_WIDTH;

    const isCovered = tile.flag === FACE_DOWN || tile.facing === 'down';
    const faceUpTurn = isSideways ? SIDEWAYS : LYING;
    const isOnTop = index > 2;
    placeTile(tile, {
      x,
      y: isOnTop ? LYING_HEIGHT + TILE_DEPTH : LYING_HEIGHT,
      z: isSideways ? z - SIDEWAYS_OFFSET : z,
      turn: isCovered ? COVERED : faceUpTurn,
      hasShadow: !isOnTop,
    });
  }

  return startX - widthOf(group);
}

/** Places the player's own tiles: the hand at the right edge, then the melds and the flowers from the left edge. */
function placeOwnLine(line: Line, hand: HandState, placeTile: PlaceTile, melds = OWN_MELDS): void {
  const placeHandTile = (tile: Tile, x: number) => placeTile(tile, { x, z: OWN_HAND_Z, ...ownTilePose(tile, hand) });

  // `x` grows from right to left. The drawn tile is at the right edge. If several tiles were drawn, the others are on the
  // right of the first one, which makes room for them.
  const furtherDrawnTiles = Math.max(0, line.drawn.length - 1);
  // Tiles that don't fit on the screen extend beyond both edges equally, and the camera widens its view.
  const surplusTiles = Math.max(0, line.hand.length + line.drawn.length - TILES_ACROSS_SCREEN);
  const firstDrawnX = OWN_DRAWN_X + (furtherDrawnTiles - surplusTiles / 2) * TILE_WIDTH;
  for (const [index, tile] of line.drawn.entries()) placeHandTile(tile, firstDrawnX - index * TILE_WIDTH);

  // The hand is to the left of the first drawn tile, after a gap.
  for (const [index, tile] of line.hand.entries()) placeHandTile(tile, firstDrawnX + GAP + (index + 1) * TILE_WIDTH);

  let meldX = melds.x;
  for (const group of line.groups) meldX = placeMeld(group, meldX, melds.z, placeTile);

  for (const [index, tile] of line.flowers.entries()) {
    placeTile(tile, { x: meldX - index * TILE_WIDTH, y: LYING_HEIGHT, z: melds.z, turn: LYING });
  }
}

/** Returns how a tile of the player's own hand stands. Selected tiles are raised. */
function ownTilePose(tile: Tile, hand: HandState): Pick<TilePose, 'y' | 'turn' | 'isHand' | 'raisedBy'> {
  const isRaised = tile === hand.raised || hand.picks?.includes(tile);
  const raisedBy = isRaised ? RAISE_HEIGHT : 0;
  // Onlookers don't know the tiles of the hand in front of them. Their blank faces would look like white dragons.
  const standingTurn = tile.value ? STANDING : TURNED_AWAY;
  return {
    y: STANDING_HEIGHT + raisedBy,
    turn: tile.facing === 'up' ? LEANING : standingTurn,
    isHand: true,
    raisedBy,
  };
}

/**
 * Places the melds on the player's left, then the hand, and centers the whole line if there is room. A revealed hand
 * stays in this line.
 */
function placeOtherLine({ hand, drawn, groups, flowers }: Line, view: View, placeTile: PlaceTile): void {
  const gapAfterMelds = groups.length || flowers.length ? MELDS_GAP[view]! : 0;
  // The line always has room for a drawn tile, so that the hand doesn't move whenever its player draws or discards.
  const handTiles = hand.length + drawn.length;
  const isWaitingForTile = handTiles % 3 === 1;
  const singleTiles = flowers.length + handTiles + (isWaitingForTile ? 1 : 0);
  let lineLength = singleTiles * TILE_WIDTH + GAP + gapAfterMelds;
  for (const group of groups) lineLength += widthOf(group);

  // `x` is the center of the next tile. It starts on the player's left and decreases towards their right.
  const lineCenter = Math.max(SIDE_SHIFT[view]!, lineLength / 2 - MAX_REACH_RIGHT[view]!);
  let x = lineCenter + lineLength / 2 - TILE_WIDTH / 2;
  for (const group of groups) x = placeMeld(group, x, HAND_Z, placeTile);

  for (const tile of flowers) {
    placeTile(tile, { x, y: LYING_HEIGHT, z: HAND_Z, turn: LYING });
    x -= TILE_WIDTH;
  }

  const handStartX = x - gapAfterMelds;
  const placeHandTile = (tile: Tile, tileX: number) => placeTile(tile, { x: tileX, z: HAND_Z, ...handTilePose(tile) });

  // The hand is sorted from the right, but is placed here from the left.
  for (const [index, tile] of hand.toReversed().entries()) placeHandTile(tile, handStartX - index * HAND_TILE_STEP);

  // The drawn tiles follow after a gap.
  for (const [index, tile] of drawn.entries()) {
    placeHandTile(tile, handStartX - (hand.length + index) * HAND_TILE_STEP - GAP);
  }
}

/** Returns how a tile of another player's hand is placed: upright, or lying after the hand has been laid down. */
function handTilePose({ facing }: Tile): Pick<TilePose, 'y' | 'turn'> {
  if (facing === undefined) return { y: STANDING_HEIGHT, turn: STANDING };
  return { y: LYING_HEIGHT, turn: facing === 'up' ? LYING : COVERED };
}
