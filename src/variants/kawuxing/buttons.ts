import { tableData } from '../../core/state/openTable.ts';
import type { OperButton } from '../../table/families/operPanel.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { kwxData } from './kwxData.ts';

const { LIANG_DAO, LIANG_DAO_KOU, BU_PAI, QUAN_BU_PAI, OPT_JIABEI } = Opt_Enum_MJ;

/** The button with which the player begins to reveal their hand. */
export const SHOW: OperButton = {
  codes: [LIANG_DAO, LIANG_DAO_KOU],
  art: 'liang',
  selectionFor: (options) => tableData(kwxData).beginShowing(options),
};
export const ASIDE: OperButton = { codes: [BU_PAI], art: 'bu', hasButtonPerOption: true };
export const ALL_ASIDE: OperButton = { codes: [QUAN_BU_PAI], art: 'buhua' };
export const DOUBLE: OperButton = { codes: [OPT_JIABEI], art: 'jiabei' };
