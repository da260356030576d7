import type { Seat } from '../../table/protocol/seats.ts';
import { type kwxData, RAISE_TEXTS } from './kwxData.ts';

/**
 * Text for a seat in the details of a hand: its patterns, whether it was revealed, whether the player pays for others,
 * the raise, and the value.
 */
export function resultOf(data: kwxData, site: Seat): string {
  const { results, raises } = data;
  // `playArr` and `liangbao` list the players in the same order.
  const playerIndex = results?.playArr.findIndex((player) => player.site === site) ?? -1;
  const player = results?.playArr[playerIndex];
  const { txt_1: patterns = '', txt_0: otherPatterns = '', txt_2: valueText = '', piao: raise = 0 } = player ?? {};
  const isRevealed = results?.liangbao?.[playerIndex]?.liangdao;
  const hasRaise = site in raises;
  // Some servers already name this among the winner's patterns.
  const isRevealNamed = patterns.includes('亮倒');

  const parts = [
    patterns,
    otherPatterns,
    isRevealed && !isRevealNamed ? '亮倒' : '',
    data.paysForOthers(site) ? '包' : '',
    hasRaise ? RAISE_TEXTS[raise] : '',
  ];

  return [parts.filter(Boolean).join(' '), valueText].map(replaceColons).join(':');
}

/** Replaces colons in a server's text, because a colon separates the patterns from the value. */
const replaceColons = (text: string): string => text.replaceAll(':', '：');
