import { CHI, GANG, HU, operLayout, operPanel, PASS, PENG, withTile } from '../../table/families/operPanel.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { FanSheet, fanSheetLayout } from './FanSheet.ts';

const DOUBLE = { codes: [Opt_Enum_MJ.OPT_JIABEI], art: 'jiabei' };
const DECLARE = { codes: [Opt_Enum_MJ.OPT_BAOTING], art: 'bao', selects: withTile('请选择出牌完成报听') };
const buttons = [PASS, HU, DOUBLE, DECLARE, GANG, PENG, CHI];

window('ui_errenmj://UiGameErrenmjOper', operLayout)(operPanel({ buttons }));
window('ui_errenmj://UiGameErrenmjResult', fanSheetLayout)(class extends FanSheet {});
