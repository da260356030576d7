import { showForm } from '../../../ui/forms/showForm.ts';
import { c10ttlConditionManager } from '../c10ttlConditionManager.ts';
import { addPairToChain } from '../rules/Combo.ts';
import { c10_condition_type } from '../rules/conditions.ts';
import type { Tile } from '../rules/Game.ts';
import { dropSupply, type Outcome, removePair } from '../rules/moves.ts';
import { playSound } from '../sounds.ts';
import type { c10ttlGameDesk } from './c10ttlGameDesk.ts';
import type { RemovedTile } from './c10ttlRemoveAni.ts';

/** How long a dropped tile takes to fall to each row, in seconds. Lower rows use the last value. */
const FALL_SECONDS = [0.1, 0.2, 0.2, 0.3];
/** How long after a removed pair new tiles drop into the columns that it has emptied, in seconds. */
const REFILL_DELAY = 0.5;
/** Number of sounds for chains of pairs removed in quick succession. Longer chains repeat the last sound. */
const COMBO_SOUND_COUNT = 5;

/** Returns the value, position and scale of each tile for the animation in which it leaves the board. */
export const flightsOf = (desk: c10ttlGameDesk, tiles: readonly Tile[]): RemovedTile[] =>
  tiles.map((tile) => {
    const { node } = desk.viewOf(tile);
    return { value: tile.value, from: node.worldPosition, scale: node.worldScale.x };
  });

export function removeSelectedPair(desk: c10ttlGameDesk, pair: [Tile, Tile]): void {
  const game = desk.game!;
  // Read where the tiles are shown before their views are removed.
  const flights = flightsOf(desk, pair);
  const outcome = removePair(game, pair);

  const blastedTiles = outcome.removedTiles.slice(pair.length);
  const blasts = desk.grid.showBlasts(blastedTiles);
  for (const { tile } of outcome.removedTiles) desk.grid.removeTile(tile);
  desk.selectTiles([]);
  desk.showSupply();
  desk.grid.showLandings(null);
  desk.observer?.onPairRemoved(game, outcome);

  const gain = addPoints(desk, outcome);
  // Only the endless game shows the points next to the pair.
  const points = game.endless ? { gain, index: desk.game_Data.combo.index } : null;
  const leavesAtTop = !!desk.observer && !game.endless;
  showForm('c10ttlRemoveAni', flights, points, leavesAtTop);

  void desk.runMove(showOutcome(desk, outcome, blasts));
}

/**
 * Animates what follows from a removed pair: uncovered tiles turn up, and new ones appear. `blasts` are the explosions
 * of the pair's bombs, which have to end before other tiles move into the holes.
 */
async function showOutcome(
  desk: c10ttlGameDesk,
  { turnedUpTiles, newTiles }: Outcome,
  blasts: Promise<void>,
): Promise<void> {
  const { grid } = desk;
  const game = desk.game!;
  const turnAnimation = grid.turnTiles(turnedUpTiles.map(({ tile }) => tile));
  if (game.endless) {
    await Promise.all([turnAnimation, blasts]);
    // The next game may have begun meanwhile.
    if (game === desk.game) await grid.moveTilesToCells();
    return;
  }

  const bottomRow = game.columns[0]!.length - 1;
  const dropAnimations = newTiles.map(({ tile, column }) =>
    grid.dropTile(tile, { column, row: bottomRow }, 0.3, REFILL_DELAY),
  );
  await Promise.all([turnAnimation, ...dropAnimations]);
}

/** Adds the points for a pair to the score and returns them. Modes without a score return 0. */
function addPoints({ game_Data, topLayer, observer }: c10ttlGameDesk, outcome: Outcome): number {
  const { combo, hasScore } = game_Data;
  if (!hasScore) {
    playSound('peng_pai');
    return 0;
  }

  const gain = addPairToChain(combo, outcome);
  const { index: chainIndex } = combo;
  const isFirstPairOfChain = chainIndex === 0;
  playSound(isFirstPairOfChain ? 'peng_pai' : `combo_${Math.min(COMBO_SOUND_COUNT, chainIndex)}`);

  c10ttlConditionManager.condition_check(c10_condition_type.LIAN_JI, combo.longest);
  topLayer.Set_GameScore(gain);

  // Games against others have an observer, which reports the points. Players who play alone see their chain of pairs.
  if (observer) observer.onScored(topLayer.all_Score, chainIndex, gain);
  else showForm('c10ttlDoubleHit', combo, gain);

  return gain;
}

/**
 * Drops the supply tile (the extra tile next to the grid) onto a column. If it can't land there, it stays next to the
 * grid.
 */
export function dropSupplyTile(desk: c10ttlGameDesk, column: number): void {
  const game = desk.game!;
  const tile = game.supply!;
  const row = dropSupply(game, column);

  desk.selectTiles([]);
  desk.grid.showLandings(null);

  if (row < 0) {
    desk.showNextMoves();
    return;
  }

  desk.observer?.onSupplyDropped(tile, { column, row });
  desk.showSupply();
  playSound('select');
  void desk.runMove(desk.grid.dropTile(tile, { column, row }, FALL_SECONDS[row] ?? FALL_SECONDS.at(-1)!));
}
