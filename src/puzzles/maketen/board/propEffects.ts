import { hub } from '../../../hub.ts';
import { exchangeTiles, type Trade } from '../rules/exchange.ts';
import { lookBelow, shuffleTiles } from '../rules/moves.ts';
import { playSound } from '../sounds.ts';
import type { TileMove } from '../versus/c10ttlExchangeAni.ts';
import type { c10ttlGameDesk } from './c10ttlGameDesk.ts';
import { takePair } from './playerMoves.ts';

/**
 * How long a hint is shown, how long tiles take to change places, and how long to wait before a shuffle, in seconds.
 */
const [HINT_SECONDS, EXCHANGE_SECONDS, SHUFFLE_SECONDS] = [0.5, 0.7, 0.5];
/** Seconds between one tile and the next when shuffled tiles turn over. */
const SHUFFLE_TURN_INTERVAL = 0.03;

/** Shows a pair for a moment, then removes it. */
export async function takeHint(desk: c10ttlGameDesk): Promise<void> {
  const pair = desk.hint;
  if (!pair) return;
  desk.choose(pair);
  const release = desk.hold();
  await desk.wait(HINT_SECONDS);
  release();
  if (pair.every((tile) => desk.isChosen(tile))) takePair(desk, pair);
}

/** Shows the player the hidden tile below each open one. */
export async function look(desk: c10ttlGameDesk): Promise<void> {
  const tiles = lookBelow(desk.game!);
  desk.observer?.onTilesRevealed(desk.game!, tiles);
  await desk.play(desk.grid.look(tiles));
}

/** Locks the board, deselects all tiles and pauses the chain. The returned function lets the game go on. */
function pauseGame(desk: c10ttlGameDesk): () => Promise<void> {
  const isSameRound = desk.sameRound();
  const { combo } = desk.game_Data;
  const release = desk.hold();
  combo.pause();
  desk.choose([]);
  desk.grid.showLandings(null);
  return async () => {
    release();
    combo.resume();
    if (isSameRound()) await desk.play(Promise.resolve());
  };
}

/** Swaps open tiles with hidden ones. */
export async function exchange(desk: c10ttlGameDesk): Promise<void> {
  const isSameRound = desk.sameRound();
  const game = desk.game!;
  const trades = exchangeTiles(game);
  if (!trades.length) {
    hub.UiToast.showToast('暂无可交换的牌');
    return;
  }
  const resumeGame = pauseGame(desk);
  desk.observer?.onTilesExchanged(game, trades);
  const tileMoves = trades.flatMap((trade) => tileMovesOf(desk, trade));
  hub.uiManager.getUiFrm('c10ttlExchangeAni', (form) => form.show(tileMoves));
  await desk.wait(EXCHANGE_SECONDS);
  if (!isSameRound()) return;
  for (const { top, hidden } of trades) for (const tile of [top, hidden]) desk.viewOf(tile).align(tile, desk.grid.back);
  await resumeGame();
}

/** Returns the movements of two tiles that have changed places. */
function tileMovesOf(desk: c10ttlGameDesk, { top, hidden, before }: Trade): TileMove[] {
  const { tileScale: scale } = desk;
  const [topPosition, hiddenPosition] = [desk.placeOf(top), desk.placeOf(hidden)];
  return [
    { value: before, from: topPosition, to: hiddenPosition, scale },
    { value: top.value, from: hiddenPosition, to: topPosition, scale },
  ];
}

/** Shuffles the tiles. This also continues a lost game. */
export async function shuffle(desk: c10ttlGameDesk): Promise<void> {
  const isSameRound = desk.sameRound();
  const game = desk.game!;
  desk.revive();
  const resumeGame = pauseGame(desk);
  playSound('shuffle');
  hub.uiManager.getUiFrm('c10ttlTips', (form) => form.show());
  await desk.wait(SHUFFLE_SECONDS);
  if (!isSameRound()) return;
  const changedTiles = shuffleTiles(game);
  desk.observer?.onShuffled(game);
  const seenTiles = game.columns.flat().filter((tile) => tile?.isLooked);
  for (const tile of seenTiles) desk.viewOf(tile!).align(tile!, desk.grid.back);
  const { supply } = game;
  const changedGridTiles = changedTiles.filter((tile) => tile !== supply);
  await Promise.all([desk.grid.turn(changedGridTiles, SHUFFLE_TURN_INTERVAL), supply && desk.supply.turn(supply)]);
  if (!isSameRound()) return;
  hub.uiManager.HideFrm('c10ttlTips', false);
  desk.topLayer.showTimeNode();
  await resumeGame();
}
