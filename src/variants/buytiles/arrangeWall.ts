import { D } from '../../core/config/D.ts';
import { shuffleArray } from '../../core/tools/random.ts';
import type { ReadyOption } from '../../table/client/mjDataBase.ts';
import type { MaipaiLogic } from './MaipaiLogic.ts';
import { adjustAllPaiData } from './wall.ts';

type Waits = ReadyOption['paiArr'];

/**
 * Changes the order of the wall so that the next tile agrees with the server's decision: `score` is the multiplier with
 * which that tile wins, or null if it doesn't win. `waits` are the remaining tiles that complete the hand.
 */
export function arrangeWall(logic: MaipaiLogic, score: number | null, waits: Waits): void {
  const mustWin = score !== null;
  if (mustWin) {
    const winningTile = chooseWinningTile(logic, score, waits);
    if (winningTile) adjustAllPaiData(logic.allPaiData, [winningTile.paiVal]);
    return;
  }

  const winsWithNextTile = () => logic.checkHu([...logic.handpaiData, logic.allPaiData[0]!]);
  while (winsWithNextTile()) logic.allPaiData = shuffleArray(logic.allPaiData);
}

/** Returns a tile that wins with the multiplier. If there is none, returns another tile that completes the hand. */
function chooseWinningTile(logic: MaipaiLogic, multiplier: number, waits: Waits): Waits[number] | undefined {
  const tileWithMultiplier = waits.findLast(({ paiBeiShu }) => paiBeiShu === multiplier);
  if (tileWithMultiplier) return tileWithMultiplier;

  // The opening hand was dealt so that it can win with certain patterns. Prefers a tile that completes exactly these.
  const dealtPatterns = D.drawinghand[logic.ting_id]?.Brand_type ?? [];
  const completesDealtPatterns = ({ paiVal }: Waits[number]) => {
    const patterns = logic.getHuTimes([...logic.handpaiData, paiVal]);
    return String(patterns) === String(dealtPatterns);
  };

  return waits.find(completesDealtPatterns) ?? waits[0];
}
