import { hub } from '../../../hub.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { exchangeTiles, type Trade } from '../rules/exchange.ts';
import { type Game, type Tile, tilesOf } from '../rules/Game.ts';
import { revealNextTiles, shuffleTiles } from '../rules/moves.ts';
import { playSound } from '../sounds.ts';
import type { TileMove } from '../versus/c10ttlExchangeAni.ts';
import type { c10ttlGameDesk } from './c10ttlGameDesk.ts';
import { removeSelectedPair } from './playerMoves.ts';

/**
 * How long a hint is shown, how long tiles take to change places, and how long to wait before a shuffle, in seconds.
 */
const [HINT_SECONDS, EXCHANGE_SECONDS, SHUFFLE_SECONDS] = [0.5, 0.7, 0.5];
/** Seconds between one tile and the next when shuffled tiles turn over. */
const SHUFFLE_TURN_INTERVAL = 0.03;

/** Shows a pair for a moment, then removes it. */
export async function takeHint(desk: c10ttlGameDesk): Promise<void> {
  const pair = desk.hintPair;
  if (!pair) return;

  desk.selectTiles(pair);
  const release = desk.lockBoard();
  await desk.wait(HINT_SECONDS);
  release();
  if (pair.every((tile) => desk.isSelected(tile))) removeSelectedPair(desk, pair);
}

/** Shows the player the face of the next hidden tile in each column. The tile stays face down. */
export async function look(desk: c10ttlGameDesk): Promise<void> {
  const tiles = revealNextTiles(desk.game!);
  desk.observer?.onTilesRevealed(desk.game!, tiles);
  await desk.runMove(desk.grid.animateLook(tiles));
}

/**
 * Locks the board, deselects all tiles and stops the time limit for the next pair of a chain. The returned function
 * lets the game go on.
 */
function pauseGame(desk: c10ttlGameDesk): () => Promise<void> {
  const isSameRound = desk.trackRound();
  const { combo } = desk.game_Data;
  const release = desk.lockBoard();

  combo.pause();
  desk.selectTiles([]);
  desk.grid.showLandings(null);

  return async () => {
    release();
    combo.resume();
    if (isSameRound()) await desk.runMove(Promise.resolve());
  };
}

/** Swaps open tiles with hidden ones. */
export async function exchange(desk: c10ttlGameDesk): Promise<void> {
  const isSameRound = desk.trackRound();
  const game = desk.game!;
  const trades = exchangeTiles(game);
  if (!trades.length) {
    hub.UiToast.showToast('暂无可交换的牌');
    return;
  }

  const resumeGame = pauseGame(desk);
  desk.observer?.onTilesExchanged(game, trades);

  const tileMoves = trades.flatMap((trade) => tileMovesOf(desk, trade));
  showForm('c10ttlExchangeAni', tileMoves);
  await desk.wait(EXCHANGE_SECONDS);
  if (!isSameRound()) return;

  // Show the new faces on the board once the animation has ended.
  const changedTiles = trades.flatMap(({ openTile, hiddenTile }) => [openTile, hiddenTile]);
  for (const tile of changedTiles) desk.viewOf(tile).showTile(tile, desk.grid.backPicture);
  await resumeGame();
}

/** Returns the movements of two tiles that have changed places. */
function tileMovesOf(desk: c10ttlGameDesk, { openTile, hiddenTile, previousOpenValue }: Trade): TileMove[] {
  const { tileScale: scale } = desk;
  const [topPosition, hiddenPosition] = [desk.worldPositionOf(openTile), desk.worldPositionOf(hiddenTile)];
  return [
    { value: previousOpenValue, from: topPosition, to: hiddenPosition, scale },
    { value: openTile.value, from: hiddenPosition, to: topPosition, scale },
  ];
}

/** Shuffles the tiles. This also continues a lost game. */
export async function shuffle(desk: c10ttlGameDesk): Promise<void> {
  const isSameRound = desk.trackRound();
  const game = desk.game!;
  desk.revive();

  const resumeGame = pauseGame(desk);
  playSound('shuffle');
  showForm('c10ttlTips');
  await desk.wait(SHUFFLE_SECONDS);
  if (!isSameRound()) return;

  const openTiles = shuffleTiles(game);
  desk.observer?.onShuffled(game);
  await showShuffledTiles(desk, game, openTiles);
  if (!isSameRound()) return;

  hub.uiManager.HideFrm('c10ttlTips', false);
  desk.topLayer.showTimeNode();
  await resumeGame();
}

/** Shows the new values of the tiles after a shuffle. */
function showShuffledTiles(desk: c10ttlGameDesk, game: Game, openTiles: readonly Tile[]): Promise<unknown> {
  // Some hidden tiles show a small picture of their face, because the player has looked at them.
  const seenTiles = tilesOf(game).filter(({ isLooked }) => isLooked);
  for (const tile of seenTiles) desk.viewOf(tile).showTile(tile, desk.grid.backPicture);

  // Open tiles turn over. One of them may be the supply tile, the extra tile next to the grid.
  const { supply } = game;
  const openGridTiles = openTiles.filter((tile) => tile !== supply);
  return Promise.all([
    desk.grid.turnTiles(openGridTiles, SHUFFLE_TURN_INTERVAL),
    supply && desk.supplySlot.turnOver(supply),
  ]);
}
