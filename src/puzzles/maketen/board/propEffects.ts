import { hub } from '../../../hub.ts';
import { exchangeTiles } from '../rules/exchange.ts';
import { lookBelow, shuffleTiles } from '../rules/moves.ts';
import { playSound } from '../sounds.ts';
import type { c10ttlGameDesk } from './c10ttlGameDesk.ts';
import { takePair } from './playerMoves.ts';

/**
 * How long a hint is shown, how long tiles take to change places, and how long to wait before a shuffle, in seconds.
 */
const [HINT_SECONDS, EXCHANGE_SECONDS, SHUFFLE_SECONDS] = [0.5, 0.7, 0.5];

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
  if (!trades.length) return void hub.UiToast.showToast('暂无可交换的牌');
  const resumeGame = pauseGame(desk);
  desk.observer?.onTilesExchanged(game, trades);
  const scale = desk.tileScale;
  const crossings = trades.flatMap(({ top, hidden, before }) => {
    const [topPlace, hiddenPlace] = [desk.placeOf(top), desk.placeOf(hidden)];
    return [
      { value: before, from: topPlace, to: hiddenPlace, scale },
      { value: top.value, from: hiddenPlace, to: topPlace, scale },
    ];
  });
  hub.uiManager.getUiFrm('c10ttlExchangeAni', (form) => form.show(crossings));
  await desk.wait(EXCHANGE_SECONDS);
  if (!isSameRound()) return;
  for (const { top, hidden } of trades) for (const tile of [top, hidden]) desk.viewOf(tile).align(tile, desk.grid.back);
  await resumeGame();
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
  for (const tile of game.columns.flat()) if (tile?.isLooked) desk.viewOf(tile).align(tile, desk.grid.back);
  const { supply } = game;
  const tiles = changedTiles.filter((tile) => tile !== supply);
  await Promise.all([desk.grid.turn(tiles, 0.03), supply && desk.supply.turn(supply)]);
  if (!isSameRound()) return;
  hub.uiManager.HideFrm('c10ttlTips', false);
  desk.topLayer.showTimeNode();
  await resumeGame();
}
