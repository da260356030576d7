import type { Seat } from '../../table/protocol/seats.ts';
import { type kwxData, RAISES } from './kwxData.ts';

/** The names of a hand and what it is worth, and how its player stood to it. */
export function resultOf({ results, raises }: kwxData, site: Seat): string {
  const at = results?.playArr.findIndex((player) => player.site === site) ?? -1;
  const { txt_0 = '', txt_1 = '', txt_2 = '', piao = 0 } = results?.playArr[at] ?? {};
  const { liangdao, bao } = results?.liangbao?.[at] ?? {};
  const words = [txt_1, txt_0, liangdao && '亮倒', bao && '包', site in raises && RAISES[piao]];
  return `${words.filter(Boolean).join(' ')}:${txt_2}`;
}
