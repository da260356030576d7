import { Opt_Enum_MJ as Code } from '../protocol/codes.ts';

/** What is called out over the table, by operation. */
const SIGNS: Record<number, string | undefined> = {
  [Code.OPT_CHI]: 'chi',
  [Code.OPT_PENG]: 'peng',
  [Code.OPT_MGANG]: 'gang',
  [Code.OPT_AGANG]: 'gang',
  [Code.OPT_BGANG]: 'gang',
  [Code.YING_GANG]: 'gang',
  [Code.JING_GANG]: 'gang',
  [Code.FENGTOU_GANG_ZFB]: 'gang',
  [Code.FENGTOU_GANG_DNXB]: 'gang',
  [Code.OPT_HU]: 'hu',
  [Code.OPT_TING]: 'ting',
  [Code.OPT_BAOTING]: 'baoting',
  [Code.OPT_JIABEI]: 'jiabei',
  [Code.LIANG_DAO]: 'liang',
  [Code.CHAN]: 'chan',
  [Code.OPT_BUHUA]: 'buhua',
  [Code.OPT_BUHUA_DUO]: 'buhua',
  [Code.BU_PAI]: 'buhua',
  [Code.CHAQI_PAI]: 'buhua',
  [Code.GANG_SHANG_GANG]: 'gangshanggang',
};

/** The name of its lettering. */
export const signNameOf = (code: number): string => SIGNS[code] ?? '';

export const signOf = (code: number): string | null => (SIGNS[code] ? `art://tiles/call-${SIGNS[code]}` : null);
