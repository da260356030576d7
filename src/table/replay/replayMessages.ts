import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { ReplayData, ReplayOper, ReplayPai } from './replayFile.ts';

/** A message as the table's steps take it. */
export interface Replayed {
  id: number;
  message: any;
}

const { OPT_FA_PAI, OPT_MO_PAI, OPT_HAIDI_LAO, OPT_FAN_LAIZI, OPT_CHU_PAI, OPT_HU } = Opt_Enum_MJ;

/** What a hand was once told with: the tables show it again by the same steps. */
export function replayMessages({ operList, zhuangSite, touzArr }: ReplayData): Replayed[] {
  const first = operList.findIndex(({ operCode }) => operCode !== OPT_FA_PAI);
  const dealt = operList.slice(0, first < 0 ? operList.length : first);
  const paiArr = dealt.flatMap(({ pSite, paiArr = [] }) => paiArr.map((tile) => ({ ...tile, paiOwner: pSite })));
  const deal = { id: OPT_FA_PAI, message: { zhuangSite, touzArr, paiArr } };
  return [deal, ...operList.slice(dealt.length).flatMap((oper) => messageOf(oper) ?? [])];
}

const owned = (tile: ReplayPai) => ({ ...tile, paiOwner: tile.paifrom });

function messageOf({ operCode: id, pSite, paiArr = [] }: ReplayOper): Replayed | null {
  if (id === OPT_MO_PAI || id === OPT_HAIDI_LAO) {
    return { id: OPT_MO_PAI, message: { pSite, paiNum: paiArr.length, paiArr: paiArr.map(owned), showAni: 0 } };
  }
  if (id === OPT_FAN_LAIZI) {
    const [up, wild = up] = paiArr;
    return { id, message: { laizp: up?.paiVal ?? 0, laiz: wild?.paiVal ?? 0 } };
  }
  const isMove = id >= OPT_CHU_PAI && id <= OPT_HU;
  return isMove ? { id, message: { pSite, paiNum: paiArr.length, paiArr: paiArr.map(owned), flgReconn: 0 } } : null;
}
