import {
  type Board,
  COPIED_FLAG,
  handOf,
  isHandOpen,
  type SeatTiles,
  type Tile,
  wonTilesOf,
} from '../../table/board/Board.ts';
import { changes, seatOf, setAsideTiles, takeFromHand, tileOf } from '../../table/board/changes.ts';
import { wonTileChanges } from '../../table/flow/wonTiles.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { discardCode, FLIP_CODES, isFlower, isTreasure, STAGE_CODES, WIN_CODES } from './codes.ts';
import { animals, type dbxl } from './messages.ts';

type Operation = MessageOf<typeof animals.TREASURE_SET_ASIDE>;
type Change = (board: Board, message: Operation) => void;
/** A player turns over the tiles that they have drawn. */
export type FlipMessage = Pick<MessageOf<typeof animals.OPT_JSSK_HU>, 'pJsskSite' | 'paiJsskArr'>;

/** Maximum number of tiles that a player draws and turns over together. */
const MAX_DRAWN_TILES = 3;

/**
 * Returns the tiles that a winner has drawn at once, which are up to three in the last phase of a hand. Those that aren't
 * set aside or used for a kong stay apart from the hand, because the player still has to turn them over.
 */
function drawnTogether(seat: SeatTiles): readonly Tile[] {
  // For players who haven't won, a tile that they have touched in their hand may be next to the drawn one.
  const hasWon = wonTilesOf(seat).length > 0;
  return hasWon && seat.drawn.length > 1 ? seat.drawn : [];
}

/** Separates those of the tiles that the player still holds from the rest of the hand. */
function keepApart(seat: SeatTiles, tiles: readonly Tile[]): void {
  const heldTiles = handOf(seat);
  const tilesApart = heldTiles.filter((tile) => tiles.includes(tile));
  if (!tilesApart.length) return;
  seat.hand = heldTiles.filter((tile) => !tilesApart.includes(tile));
  seat.drawn = tilesApart;
}

/** Extends a change that takes tiles out of a hand, so that other tiles drawn together with them stay apart. */
const keepOthersApart =
  (change: Change): Change =>
  (board, message) => {
    const seat = seatOf(board, message.pSite);
    const tiles = drawnTogether(seat);
    change(board, message);
    keepApart(seat, tiles);
  };

/** Handles a draw. A tile that replaces another one joins those that were drawn together with that one. */
function draw(board: Board, message: MessageOf<typeof animals.OPT_MO_PAI>): void {
  const seat = seatOf(board, message.pSite);
  const isReplacement = message.showAni > 0;
  const earlierTiles = isReplacement ? seat.drawn : [];
  changes[animals.OPT_MO_PAI]!(board, message);
  keepApart(seat, [...earlierTiles, ...seat.drawn]);
}

const setAsideFlowers = keepOthersApart(setAsideTiles('flowers'));
const setAsideOneTreasure = keepOthersApart(setAsideTiles('bao'));
const makeConcealedKong = keepOthersApart(changes[animals.OPT_AGANG]!);

/**
 * Sets treasures (tiles that multiply the player's wins) aside. The second entry of the message may contain their
 * number.
 */
function setAsideTreasures(board: Board, message: Operation): void {
  const [sentTile, countEntry] = message.paiArr;
  const count = Math.max(1, countEntry?.paiVal ?? 1);
  for (let index = 0; index < count; index++) setAsideOneTreasure(board, { ...message, paiArr: [sentTile!] });
}

function addToRow({ rows }: SeatTiles, row: 'flowers' | 'bao' | 'won', tile: Tile): void {
  rows[row] = [...(rows[row] ?? []), tile];
}

/** Places a turned-over tile that nobody has won on. */
function placeUnclaimedTile(flipper: SeatTiles, tile: Tile): void {
  if (isFlower(tile.value)) addToRow(flipper, 'flowers', tile);
  else if (isTreasure(tile.value)) addToRow(flipper, 'bao', tile);
  else flipper.discards.push(tile);
}

/** Gives a tile to everybody who wins on it. The first winner gets the tile itself, the others get copies. */
function giveToWinners(board: Board, tile: Tile, winnerSites: readonly number[]): void {
  for (const [order, site] of winnerSites.entries()) {
    addToRow(seatOf(board, site), 'won', order === 0 ? tile : { ...tile, flag: COPIED_FLAG });
  }
}

/** Returns the tiles that a player has turned over together, each with the seats that win on it. */
export function flippedTilesIn({ paiJsskArr: entries }: FlipMessage): FlipMessage['paiJsskArr'] {
  // If there are more entries than a player can turn over, the first one isn't a tile.
  const isFirstTile = entries.length <= MAX_DRAWN_TILES;
  return isFirstTile ? entries : entries.slice(1);
}

/**
 * Turns over all drawn tiles. Players who have already won automatically get the tiles that they wait for. The other
 * players can still decide to win on the rest.
 */
function flipTiles(board: Board, message: FlipMessage): void {
  const flipperSite = message.pJsskSite;
  const flipper = seatOf(board, flipperSite);
  let drawnTiles = flipper.drawn;
  flipper.drawn = [];
  const unclaimedTiles: Tile[] = [];

  for (const sentTile of flippedTilesIn(message)) {
    // Other players' drawn tiles have no value until they are turned over.
    const drawnTile = drawnTiles.find(({ value }) => value === sentTile.paiVal || value === 0);
    const tile = drawnTile ?? takeFromHand(flipper, sentTile);
    drawnTiles = drawnTiles.filter((other) => other !== tile);
    Object.assign(tile, tileOf(sentTile));
    delete tile.facing;

    const winnerSites = sentTile.siteArr;
    if (winnerSites.length) giveToWinners(board, tile, winnerSites);
    else unclaimedTiles.push(tile);
  }

  for (const tile of unclaimedTiles) placeUnclaimedTile(flipper, tile);

  // Flowers and treasures were set aside, so players can only win on the discards.
  const claimableTiles = unclaimedTiles.filter((tile) => flipper.discards.includes(tile));
  board.latest = { seat: flipperSite, tiles: claimableTiles };
}

/** Handles a win on each of these tiles. */
function winOnEach(board: Board, message: Operation, tiles: Operation['paiArr']): void {
  for (const sentTile of tiles) wonTileChanges[animals.OPT_HU]!(board, { ...message, paiArr: [sentTile] });
}

/**
 * Handles a win. If another player has turned over several tiles, a player can win on more than one of them. The last
 * entry of the message then isn't a tile, but says whether this is the first win of the hand.
 */
function win(board: Board, message: Operation): void {
  const { pSite, paiArr } = message;
  const isOnFlippedTiles = paiArr[0]!.paiOwner !== pSite && paiArr.length > 1;
  const wonTiles = isOnFlippedTiles ? paiArr.slice(0, -1) : paiArr.slice(0, 1);
  winOnEach(board, message, wonTiles);
}

/** Handles a discard. Flowers and treasures are set aside instead. */
function discard(board: Board, message: Operation): void {
  const code = discardCode(message.paiArr[0]!.paiVal);
  const change = code === Opt_Enum_MJ.OPT_CHU_PAI ? changes[animals.OPT_CHU_PAI]! : zodiacChanges[code]!;
  change(board, message);
}

/**
 * Handles a concealed kong. It may only be announced at first, so that other players can win on its tile. If nobody
 * does, the same message follows again without `flgReconn`.
 */
function concealedKong(board: Board, message: Operation): void {
  const isOnlyAnnounced = !!message.flgReconn;
  if (!isOnlyAnnounced) {
    makeConcealedKong(board, message);
    return;
  }

  // Moves the tile to the drawn ones, where the other players can win on it. In a revealed hand, it stays face up.
  const seat = seatOf(board, message.pSite);
  const isOpen = isHandOpen(seat);
  const otherDrawnTiles = drawnTogether(seat);
  const tile = takeFromHand(seat, message.paiArr[0]!);
  if (isOpen) tile.facing = 'up';

  seat.drawn = [tile];
  keepApart(seat, [tile, ...otherDrawnTiles]);
  board.latest = { seat: message.pSite, tiles: [tile] };
}

/**
 * Returns the win of a player who wins as soon as a stage of the last phase begins, or null if tiles are turned over
 * instead. The first entry of the message, which is the number of the stage, is removed.
 */
export function winOfStage(message: object): Operation | null {
  const { paiJsskArr, paiArr = [], ...fields } = message as Partial<MessageOf<typeof dbxl.OPT_JSSK_LESS_STAGE>>;
  const isWin = paiJsskArr !== undefined && paiArr.length > 1;
  return isWin ? ({ ...fields, paiArr: paiArr.slice(1) } as Operation) : null;
}

function beginStage(board: Board, message: FlipMessage): void {
  const immediateWin = winOfStage(message);
  if (immediateWin) winOnEach(board, immediateWin, immediateWin.paiArr);
  else flipTiles(board, message);
}

/** Reveals a player's tiles for the rest of the hand. From now on, the player can only discard what they draw. */
function revealHand(board: Board, { site, paiArr, rightPai }: MessageOf<typeof animals.REVEALED_HAND>): void {
  const seat = seatOf(board, site);
  seat.declared = 0;

  for (const [index, tile] of handOf(seat).entries()) {
    // The tile that was just drawn may be sent in a separate field.
    const { val, flag } = paiArr[index] ?? { val: rightPai, flag: 0 };
    const isHidden = !tile.value;
    if (isHidden) {
      tile.value = val;
      tile.flag = flag;
    }
    tile.facing = 'up';
  }
}

/** Restores the tiles that the players have won on, their treasures, and which hands are revealed. */
function restore(board: Board, { playerData }: Pick<MessageOf<typeof dbxl.Reconect_SELF>, 'playerData'>): void {
  for (const [site, { mingpai: isRevealed, huData, baoData }] of playerData.entries()) {
    const seat = seatOf(board, site);
    seat.rows.won = huData.map(({ paiValu, huFlag }): Tile => ({ value: paiValu, flag: huFlag ? COPIED_FLAG : 0 }));
    seat.rows.bao = baoData.map(({ baoPai }): Tile => ({ value: baoPai, flag: 0 }));

    if (isRevealed) {
      seat.declared = 0;
      for (const tile of handOf(seat)) tile.facing = 'up';
    }
  }
}

const changeForAll = <Change>(codes: readonly number[], change: Change) =>
  Object.fromEntries(codes.map((id) => [id, change]));

/** Board changes of these tables, used by both the client and the server. */
export const zodiacChanges: Record<number, (board: Board, message: any) => void> = {
  [animals.OPT_MO_PAI]: draw,
  [animals.OPT_CHU_PAI]: discard,
  [animals.OPT_AGANG]: concealedKong,
  [animals.OPT_BGANG]: keepOthersApart(changes[animals.OPT_BGANG]!),
  ...changeForAll(WIN_CODES, win),
  [animals.OPT_BUHUA]: setAsideFlowers,
  [animals.TREASURE_SET_ASIDE]: setAsideTreasures,
  ...changeForAll(FLIP_CODES, flipTiles),
  ...changeForAll(STAGE_CODES, beginStage),
  [animals.Reconect_SELF]: restore,
  [animals.REVEALED_HAND]: revealHand,
};

export const hasWon = (board: Board, site: number): boolean => wonTilesOf(seatOf(board, site)).length > 0;
