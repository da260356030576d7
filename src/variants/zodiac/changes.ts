import { type Board, COPIED_FLAG, handOf, isHandOpen, type Tile, wonTilesOf } from '../../table/board/Board.ts';
import { changes, seatOf, setAsideTiles, takeFromHand, tileOf } from '../../table/board/changes.ts';
import { wonTileChanges } from '../../table/flow/wonTiles.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { discardCode, FLIP_CODES, isFlower, isTreasure, STAGE_CODES, WIN_CODES } from './codes.ts';
import { animals, type dbxl } from './messages.ts';
import { readFlip } from './recordedFlip.ts';

type Operation = MessageOf<typeof animals.TREASURE_SET_ASIDE>;

/** Sets a treasure aside. The second entry may contain the number of treasures. */
const setAsideTreasure = (board: Board, message: Operation): void => {
  const [sentTile, countEntry] = message.paiArr;
  const count = Math.max(1, countEntry?.paiVal ?? 1);
  setAsideTiles('bao')(board, { ...message, paiArr: Array(count).fill(sentTile) });
};

/** Decides where a turned-over tile is placed if nobody has won with it. */
function placeTile(board: Board, site: number, tile: Tile): void {
  const { rows, discards } = seatOf(board, site);
  const row = isFlower(tile.value) ? 'flowers' : isTreasure(tile.value) ? 'bao' : null;
  if (row) rows[row] = [...(rows[row] ?? []), tile];
  else discards.push(tile);
}

/**
 * Turns over all drawn tiles. Players who have won before take the tiles that they wait for; the others can still win
 * on the rest.
 */
function flipTiles(board: Board, message: Parameters<typeof readFlip>[0]): void {
  const { pJsskSite, paiJsskArr } = readFlip(message);
  const flipper = seatOf(board, pJsskSite);
  const drawnTiles = flipper.drawn.splice(0);
  const remaining: Tile[] = [];
  for (const sentTile of paiJsskArr) {
    const index = drawnTiles.findIndex(({ value }) => value === sentTile.paiVal || !value);
    const tile = Object.assign(
      index < 0 ? takeFromHand(flipper, sentTile) : drawnTiles.splice(index, 1)[0]!,
      tileOf(sentTile),
    );
    delete tile.facing;
    if (!sentTile.siteArr.length) remaining.push(tile);
    for (const [k, site] of sentTile.siteArr.entries()) {
      const { rows } = seatOf(board, site);
      rows.won = [...(rows.won ?? []), k ? { ...tile, flag: COPIED_FLAG } : tile];
    }
  }
  for (const tile of remaining) placeTile(board, pJsskSite, tile);
  board.latest = { seat: pJsskSite, tiles: remaining.filter((tile) => flipper.discards.includes(tile)) };
}

function winTiles(board: Board, message: Operation, tiles: Operation['paiArr']): void {
  for (const sentTile of tiles) wonTileChanges[animals.OPT_HU]!(board, { ...message, paiArr: [sentTile] });
}

/**
 * A player can win on several tiles of a flip at once. If there are several entries, the last one isn't a tile: it says
 * whether nobody has won before.
 */
function win(board: Board, message: Operation): void {
  const { pSite, paiArr } = message;
  const isOnFlip = paiArr[0]!.paiOwner !== pSite && paiArr.length > 1;
  winTiles(board, message, isOnFlip ? paiArr.slice(0, -1) : paiArr.slice(0, 1));
}

function discard(board: Board, message: Operation): void {
  const code = discardCode(message.paiArr[0]!.paiVal);
  (code === Opt_Enum_MJ.OPT_CHU_PAI ? changes[animals.OPT_CHU_PAI]! : zodiacChanges[code]!)(board, message);
}

/**
 * A concealed kong may only be announced at first. Other players can then win on its tile; if nobody does, the kong
 * follows.
 */
function concealedKong(board: Board, message: Operation): void {
  if (!message.flgReconn) {
    changes[animals.OPT_AGANG]!(board, message);
    return;
  }
  const seat = seatOf(board, message.pSite);
  const isOpen = isHandOpen(seat);
  const tile = takeFromHand(seat, message.paiArr[0]!);
  if (isOpen) tile.facing = 'up';
  seat.drawn = [tile];
  board.latest = { seat: message.pSite, tiles: [tile] };
}

/**
 * If a player wins immediately when a stage begins, returns that win without the first entry, which is the number of
 * the stage. Returns null if tiles are turned over instead.
 */
export function winOfStage(message: object): Operation | null {
  const { paiJsskArr, paiArr = [], ...rest } = message as Partial<MessageOf<typeof dbxl.OPT_JSSK_LESS_STAGE>>;
  return paiJsskArr && paiArr.length > 1 ? ({ ...rest, paiArr: paiArr.slice(1) } as Operation) : null;
}

function beginStage(board: Board, message: Parameters<typeof readFlip>[0]): void {
  const win = winOfStage(message);
  if (win) winTiles(board, win, win.paiArr);
  else flipTiles(board, message);
}

/** Reveals a player's tiles for the rest of the hand. From now on, the player can only discard what they draw. */
function revealHand(board: Board, { site, paiArr, rightPai }: MessageOf<typeof animals.REVEALED_HAND>): void {
  const seat = seatOf(board, site);
  seat.declared = 0;
  const tiles = handOf(seat);
  for (const [index, tile] of tiles.entries()) {
    // The tile that was just drawn may be sent in a separate field.
    const { val: value, flag } = paiArr[index] ?? { val: rightPai, flag: 0 };
    if (!tile.value) Object.assign(tile, { value, flag });
    tile.facing = 'up';
  }
}

function restore(board: Board, { playerData }: Pick<MessageOf<typeof dbxl.Reconect_SELF>, 'playerData'>): void {
  for (const [site, { mingpai, huData, baoData }] of playerData.entries()) {
    const seat = seatOf(board, site);
    seat.rows.won = huData.map(({ paiValu, huFlag }): Tile => ({ value: paiValu, flag: huFlag ? COPIED_FLAG : 0 }));
    seat.rows.bao = baoData.map(({ baoPai }): Tile => ({ value: baoPai, flag: 0 }));
    if (!mingpai) continue;
    seat.declared = 0;
    for (const tile of handOf(seat)) tile.facing = 'up';
  }
}

const changeForAll = <Change>(codes: readonly number[], change: Change) =>
  Object.fromEntries(codes.map((id) => [id, change]));

/** Board changes of these tables, used by both the client and the server. */
export const zodiacChanges: Record<number, (board: Board, message: any) => void> = {
  [animals.OPT_CHU_PAI]: discard,
  [animals.OPT_AGANG]: concealedKong,
  ...changeForAll(WIN_CODES, win),
  [animals.OPT_BUHUA]: setAsideTiles('flowers'),
  [animals.TREASURE_SET_ASIDE]: setAsideTreasure,
  ...changeForAll(FLIP_CODES, flipTiles),
  ...changeForAll(STAGE_CODES, beginStage),
  [animals.Reconect_SELF]: restore,
  [animals.REVEALED_HAND]: revealHand,
};

export const hasWon = (board: Board, site: number): boolean => wonTilesOf(seatOf(board, site)).length > 0;
