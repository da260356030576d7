import { D } from '../../core/config/D.ts';
import { shuffleArray } from '../../core/tools/random.ts';
import type { ReadyOption } from '../../table/client/mjDataBase.ts';
import type { MaipaiLogic } from './MaipaiLogic.ts';
import { adjustAllPaiData } from './wall.ts';

/**
 * Changes the order of the wall so that the next tile agrees with the server's decision: `score` is the multiplier with
 * which that tile wins, or null if it doesn't win. `waits` are the remaining tiles that complete the hand.
 */
export function arrangeWall(logic: MaipaiLogic, score: number | null, waits: ReadyOption['paiArr']): void {
  const mustNotWin = score === null;
  if (mustNotWin) {
    const winsWithNextTile = () => logic.checkHu([...logic.handpaiData, logic.allPaiData[0]!]);
    while (winsWithNextTile()) logic.allPaiData = shuffleArray(logic.allPaiData);
    return;
  }

  const tileWithScore = waits.findLast(({ paiBeiShu }) => paiBeiShu === score);

  // If no tile has this multiplier, prefers one that completes the patterns for which the opening hand was dealt.
  const dealtPatterns = String(D.drawinghand[logic.ting_id]?.Brand_type ?? []);
  const completesDealtPatterns = ({ paiVal }: { paiVal: number }) =>
    String(logic.getHuTimes([...logic.handpaiData, paiVal])) === dealtPatterns;

  const winningTile = tileWithScore ?? waits.find(completesDealtPatterns) ?? waits[0];
  if (winningTile) adjustAllPaiData(logic.allPaiData, [winningTile.paiVal]);
}
