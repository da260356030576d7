import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { common } from '../protocol/common.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf, TableMessages } from '../protocol/TableMessages.ts';
import {
  BOUNTY_BIT,
  type Board,
  COVERED_FLAG,
  emptyBoard,
  handOf,
  hasDeclared,
  isHandOpen,
  type Meld,
  type SeatTiles,
  type Tile,
  wonTilesOf,
} from './Board.ts';
import { sortHand } from './order.ts';

type Operation = MessageOf<typeof common.OPT_CHU_PAI>;
type SentTile = { paiVal: number; paiflg: number };

export const tileOf = ({ paiVal, paiflg }: SentTile): Tile => ({ value: paiVal, flag: paiflg });

function revealTile(tile: Tile, { paiVal, paiflg }: SentTile): Tile {
  if (paiVal > 0) Object.assign(tile, { value: paiVal, flag: paiflg });
  return tile;
}

/** Turns the tile face up, even if the server sends it with the flag for face-down tiles. */
function turnFaceUp(tile: Tile, sent: SentTile): void {
  revealTile(tile, sent);
  if (sent.paiVal > 0 && tile.flag === COVERED_FLAG) tile.flag = 0;
}

/**
 * Returns the tiles that a message about a move contains. If a player declares a ready hand at a level (上台), the level
 * is sent in place of a second tile.
 */
export const tilesOfMove = <Sent extends { paiVal: number }>(code: number, sent: readonly Sent[]): readonly Sent[] =>
  code === Opt_Enum_MJ.SHANG_DA_TAI ? sent.slice(0, 1) : sent;

export const seatOf = (board: Board, seat: Seat): SeatTiles => {
  const tiles = board.seats[seat];
  if (!tiles) throw new Error(`there is no seat ${seat}`);
  return tiles;
};

/** Returns a function that tells whether a tile has this flag. Bounties are ignored, because they may be added later. */
export const hasFlag =
  (sentFlag: number) =>
  ({ flag }: Tile): boolean =>
    (flag | BOUNTY_BIT) === (sentFlag | BOUNTY_BIT);

/** Finds the tile with this value and flag, otherwise one with this value. */
function findKnownTile(tiles: readonly Tile[], { paiVal, paiflg }: SentTile): Tile | undefined {
  const equalTiles = tiles.filter(({ value }) => value === paiVal);
  return equalTiles.findLast(hasFlag(paiflg)) ?? equalTiles.at(-1);
}

/**
 * Finds the tile with this value and flag, otherwise one with this value, otherwise a hidden one. The choice among
 * hidden tiles ignores which one was just drawn, so that other players can't see whether the drawn tile is discarded.
 */
function findTile(tiles: readonly Tile[], sent: SentTile): Tile | undefined {
  const knownTile = findKnownTile(tiles, sent);
  if (knownTile) return knownTile;

  // Any hidden tile will do. The sent value picks one, so the result doesn't depend on chance.
  const hiddenTiles = tiles.filter(({ value }) => !value);
  const anyIndex = sent.paiVal % hiddenTiles.length;

  return hiddenTiles[anyIndex];
}

/** Takes a tile out of a hand. Players who have declared or won play the tile they have drawn. */
export function takeFromHand(seat: SeatTiles, sent: SentTile): Tile {
  const tiles = handOf(seat);
  const mustPlayDrawnTile = hasDeclared(seat) || wonTilesOf(seat).length > 0;
  const drawnTile = mustPlayDrawnTile ? findTile(seat.drawn, sent) : undefined;
  const tile = drawnTile ?? findTile(tiles, sent);
  if (!tile) throw new Error(`no tile ${sent.paiVal} in the hand`);

  seat.hand = tiles.filter((other) => other !== tile);
  seat.drawn = [];
  // The tile may have been turned face up or down in the hand. Outside the hand, it lies like the tiles next to it.
  delete tile.facing;

  return revealTile(tile, sent);
}

/** Sets one tile apart if the player has to discard. */
function separateDiscard(board: Board, seat: SeatTiles): void {
  const tiles = sortHand(handOf(seat), board.wild, seat.givenUpSuit);
  const mustDiscard = tiles.length % 3 === 2;
  seat.drawn = mustDiscard ? tiles.splice(0, 1) : [];
  seat.hand = tiles;
}

/**
 * Takes the tile that was just discarded, or added to a kong, away from the player who put it out. It stays in
 * `latest`, because other players may win on it, too.
 */
function claimTile(board: Board, sent: SentTile): Tile {
  const { latest } = board;
  const tile = latest?.tiles.find(({ value }) => value === sent.paiVal);
  if (!latest || !tile) throw new Error(`nobody has just put out a tile ${sent.paiVal}`);

  const giver = seatOf(board, latest.seat);
  const rows = [giver.discards, giver.drawn, ...giver.melds.map((meld) => meld.tiles)];
  const row = rows.find((tiles) => tiles.includes(tile));
  // Another player has already won on this tile and taken it. Each further winner gets a copy.
  if (!row) return { ...tile };

  row.splice(row.indexOf(tile), 1);

  // Without the added tile, a kong is a pung again.
  const robbedKong = giver.melds.find(({ code, tiles }) => code === Opt_Enum_MJ.OPT_BGANG && tiles === row);
  if (robbedKong) robbedKong.code = Opt_Enum_MJ.OPT_PENG;

  return tile;
}

/** Returns the change for a new meld: a chow, a pung, or a kong that isn't added to a pung. */
export function addMeld(code: number) {
  return (board: Board, { pSite, paiArr }: Operation): void => {
    const seat = seatOf(board, pSite);
    const tiles: Tile[] = [];
    for (const sent of paiArr) {
      const isFromHand = sent.paiOwner === pSite;
      const tile = isFromHand ? takeFromHand(seat, sent) : claimTile(board, sent);
      tile.flag = sent.paiflg;
      tile.owner = sent.paiOwner;
      tiles.push(tile);
    }

    seat.melds.push({ code, tiles });
    separateDiscard(board, seat);
    board.latest = null;
  };
}

/** Adds a tile to an open pung. Players who are waiting for that tile may win on it. */
function addToPung(board: Board, { pSite, paiArr }: Operation): void {
  const seat = seatOf(board, pSite);
  // The message may contain all tiles of the kong. The last one is the tile that is added now, and may be a wild tile.
  const pung = findPung(seat, paiArr[0]!.paiVal);
  const addedTile = paiArr.at(-1)!;

  const tile = takeFromHand(seat, addedTile);
  tile.owner = pSite;
  pung.code = Opt_Enum_MJ.OPT_BGANG;
  pung.tiles.push(tile);

  separateDiscard(board, seat);
  board.latest = { seat: pSite, tiles: [tile] };
}

function findPung({ melds }: SeatTiles, value: number): Meld {
  const meldsOfValue = melds.filter(({ code, tiles }) => code !== Opt_Enum_MJ.OPT_CHI && tiles[0]!.value === value);
  // In games with eight copies of each tile, the player may already have a kong of it.
  const pung = meldsOfValue.find(({ tiles }) => tiles.length < 4) ?? meldsOfValue[0];
  if (!pung) throw new Error(`no pung of ${value}`);
  return pung;
}

/** Functions that change the board, by message id. */
export type Changes = Readonly<Record<number, ((board: Board, message: any) => void) | undefined>>;

/** Defines how messages change the tiles on the table, by the messages' names. */
export const defineChanges = <Messages extends TableMessages<any>>(
  messages: Messages,
  changesByName: { readonly [Name in keyof Messages]?: (board: Board, message: MessageOf<Messages[Name]>) => void },
): Changes => messages.byId(changesByName as Record<string, any>);

/**
 * How each message changes the tiles on the table. An impossible change throws an error; the whole table then has to be
 * fetched again.
 */
export const changes = defineChanges(common, {
  OPT_FA_PAI: (board, { zhuangSite, paiArr }) => {
    const { wild } = board;
    Object.assign(board, emptyBoard(board.seats.length), { wild });
    for (const dealt of paiArr) seatOf(board, dealt.paiOwner).hand.push(tileOf(dealt));

    // The banker begins with a discard, and so has one tile more than the others.
    const banker = seatOf(board, zhuangSite);
    const hasExtraTile = banker.hand.length % 3 === 2;
    if (hasExtraTile) banker.drawn = banker.hand.splice(-1);
  },

  OPT_MO_PAI: (board, { pSite, paiArr }) => {
    const seat = seatOf(board, pSite);
    const isOpen = isHandOpen(seat);

    // The tile that was drawn before joins the hand.
    seat.hand = handOf(seat);
    seat.drawn = paiArr.map(tileOf);
    if (isOpen) for (const tile of seat.drawn) tile.facing = 'up';

    board.latest = null;
  },

  OPT_FAN_LAIZI: (board, { laizp, laiz }) => {
    board.wild = [laizp, laiz];
  },

  OPT_SHOW_LEFT: (board, { pai_leavenum }) => {
    board.wall = pai_leavenum;
  },

  OPT_CHU_PAI: (board, { pSite, paiArr }) => {
    const seat = seatOf(board, pSite);
    const tile = takeFromHand(seat, paiArr[0]!);
    seat.discards.push(tile);
    board.latest = { seat: pSite, tiles: [tile] };
  },

  OPT_CHI: addMeld(Opt_Enum_MJ.OPT_CHI),
  OPT_PENG: addMeld(Opt_Enum_MJ.OPT_PENG),
  OPT_MGANG: addMeld(Opt_Enum_MJ.OPT_MGANG),
  OPT_AGANG: addMeld(Opt_Enum_MJ.OPT_AGANG),
  OPT_BGANG: addToPung,

  OPT_HU: (board, { pSite, paiArr }) => {
    const seat = seatOf(board, pSite);
    const winningTile = paiArr[0]!;
    const isSelfDrawn = winningTile.paiOwner === pSite;
    const tile = isSelfDrawn ? takeFromHand(seat, winningTile) : claimTile(board, winningTile);
    tile.facing = 'up';

    // The winning tile is shown apart from the hand.
    seat.hand = handOf(seat);
    seat.drawn = [tile];
  },

  Reconect_SELF: (board, { laiziArr }) => {
    board.wild = laiziArr.map(({ paiVal }) => paiVal).filter((value) => value > 0);
  },
});

/**
 * Handles a discard with which the player declares a ready hand. The rest of their hand can't be changed afterwards.
 * `level` returns the level of the declaration, in games with several. If `isCovered` is true, the discard lies face
 * down and only its owner knows it.
 */
export const declareWithDiscard =
  ({ level = () => 0, isCovered = false }: { level?(message: Operation): number; isCovered?: boolean } = {}) =>
  (board: Board, message: Operation): void => {
    changes[common.OPT_CHU_PAI]!(board, message);
    const seat = seatOf(board, message.pSite);
    seat.declared = level(message);
    if (isCovered) seat.discards.at(-1)!.flag = COVERED_FLAG;
  };

/** Moves tiles from the hand to the row with this name. The player draws new ones for them. */
export const setAsideTiles =
  (row = 'flowers') =>
  (board: Board, { pSite, paiArr }: Operation): void => {
    const seat = seatOf(board, pSite);
    const tiles = paiArr.map((sent) => takeFromHand(seat, sent));
    seat.rows[row] = [...(seat.rows[row] ?? []), ...tiles];
  };

const setAsideFlowers = setAsideTiles();

/**
 * Moves several tiles from the hand to the row of flowers. The message may also contain tiles that were never in the
 * player's hand; these are only added to the row.
 */
export function setAsideSeveral(board: Board, message: Operation): void {
  const { pSite, paiArr } = message;
  const tilesFromHand = paiArr.filter(({ paiOwner }) => paiOwner === pSite);
  setAsideFlowers(board, { ...message, paiArr: tilesFromHand });

  const otherTiles = paiArr.filter(({ paiOwner }) => paiOwner !== pSite);
  seatOf(board, pSite).rows.flowers!.push(...otherTiles.map(tileOf));
}

/** Draws several tiles at once. Only the last one stays apart from the hand. */
export function drawSeveral(board: Board, message: MessageOf<typeof common.OPT_MO_PAI>): void {
  changes[common.OPT_MO_PAI]!(board, message);
  const seat = seatOf(board, message.pSite);
  seat.hand.push(...seat.drawn.splice(0, seat.drawn.length - 1));
}

/** Sorts a hand as the game shows it. */
interface HandOrder {
  sortTiles(seat: SeatTiles): Tile[];
}

/** Turns hands and their concealed kongs face up. */
export function revealHands(
  board: Board,
  { players }: Pick<MessageOf<typeof common.OPT_DAOPAI>, 'players'>,
  order: HandOrder,
): void {
  // If the message contains no tiles, no hand is laid down.
  if (players.every(({ paiArr }) => !paiArr.length)) return;

  for (const { pSite, paiArr, lpaiVal, lpaiflg, angArr } of players) {
    const seat = seatOf(board, pSite);
    // The drawn tile lies apart from the hand. Without its value, it would get that of any tile in the hand.
    const [drawnTile] = seat.drawn;
    if (drawnTile && !drawnTile.value) revealTile(drawnTile, { paiVal: lpaiVal, paiflg: lpaiflg });

    layDownHand(seat, paiArr, order);
    revealConcealedKongs(seat, angArr);
  }
}

/**
 * Turns a hand face up, and gives the hidden tiles their values. These are sorted, so that each tile falls over where it
 * stands.
 */
function layDownHand(seat: SeatTiles, sentTiles: SentTile[], order: HandOrder): void {
  const tiles = handOf(seat);
  const hiddenTiles = tiles.filter(({ value }) => !value);
  const knownTiles = tiles.filter(({ value }) => value);
  // Values that don't belong to a known tile belong to the hidden ones.
  const otherTiles = withoutKnownTiles(sentTiles.map(tileOf), knownTiles, hiddenTiles.length);
  const values = order.sortTiles({ ...seat, hand: otherTiles.slice(0, hiddenTiles.length) });
  for (const [index, tile] of hiddenTiles.entries()) {
    if (values[index]?.value) Object.assign(tile, values[index]);
  }

  for (const tile of tiles) tile.facing = 'up';
}

/**
 * Returns the sent tiles without those that are already known, such as the tile on which the player has won. The server
 * may have left that tile out, so no more are removed once only `hiddenCount` tiles remain.
 */
function withoutKnownTiles(sentTiles: Tile[], knownTiles: Tile[], hiddenCount: number): Tile[] {
  let remaining = sentTiles;
  for (const { value, flag } of knownTiles) {
    const hasSurplus = remaining.length > hiddenCount;
    const sentTile = findKnownTile(remaining, { paiVal: value, paiflg: flag });
    if (hasSurplus) remaining = remaining.filter((tile) => tile !== sentTile);
  }

  return remaining;
}

/** Turns the fourth tile of each concealed kong face up, which shows what the kong consists of. */
function revealConcealedKongs({ melds }: SeatTiles, sentTiles: SentTile[]): void {
  // The message contains one tile for each concealed kong, in their order.
  const concealedKongs = melds.filter(({ tiles }) => tiles[0]!.flag === COVERED_FLAG);
  for (const [index, { tiles }] of concealedKongs.entries()) {
    const sentTile = sentTiles[index];
    const fourthTile = tiles[3];
    if (sentTile && fourthTile) turnFaceUp(fourthTile, sentTile);
  }
}
