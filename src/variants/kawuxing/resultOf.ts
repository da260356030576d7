import type { Seat } from '../../table/protocol/seats.ts';
import { type kwxData, RAISE_TEXTS } from './kwxData.ts';

/**
 * Text for a seat in the details of a hand: its patterns, whether it was revealed, whether the player pays for others,
 * the raise, and the value.
 */
export function resultOf({ results, raises }: kwxData, site: Seat): string {
  const playerIndex = results?.playArr.findIndex((player) => player.site === site) ?? -1;
  const { txt_0 = '', txt_1 = '', txt_2 = '', piao = 0 } = results?.playArr[playerIndex] ?? {};
  const { liangdao, bao } = results?.liangbao?.[playerIndex] ?? {};
  const parts = [txt_1, txt_0, liangdao && '亮倒', bao && '包', site in raises && RAISE_TEXTS[piao]];
  return `${parts.filter(Boolean).join(' ')}:${txt_2}`;
}
