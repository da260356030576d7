import type { ResultWords } from '../../table/protocol/resultWords.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { type kwxData, RAISE_TEXTS } from './kwxData.ts';

/**
 * Words for a seat in the details of a hand: its patterns, whether it was revealed, whether the player pays for others,
 * the raise, and the value.
 */
export function resultOf(data: kwxData, site: Seat): ResultWords {
  const { results, raises } = data;
  // `playArr` and `liangbao` list the players in the same order.
  const playerIndex = results?.playArr.findIndex((player) => player.site === site) ?? -1;
  const player = results?.playArr[playerIndex];
  const { txt_1: patterns = '', txt_0: otherPatterns = '', txt_2: valueText = '', piao: raise = 0 } = player ?? {};
  const isRevealed = results?.liangbao?.[playerIndex]?.liangdao;
  const hasRaise = site in raises;
  // Some servers already name this among the winner's patterns.
  const isRevealNamed = patterns.includes('亮倒');

  const words = [
    patterns,
    otherPatterns,
    isRevealed && !isRevealNamed ? '亮倒' : '',
    data.paysForOthers(site) ? '包' : '',
    (hasRaise && RAISE_TEXTS[raise]) || '',
  ];

  return { patterns: words, details: [valueText] };
}
