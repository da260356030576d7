import { recordText } from '../../table/families/handRecord.ts';
import { handResult, handResultLayout } from '../../table/families/handResult.ts';
import { CHI, GANG, HU, operLayout, operPanel, PASS, PENG } from '../../table/families/operPanel.ts';
import { WildPanel, wildPanelLayout } from '../../table/families/wildPanel.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { CI, isCi } from './ciHu.ts';
import './uigamelymjfly.ts';

const { OPT_MGANG, OPT_AGANG, OPT_BGANG } = Opt_Enum_MJ;

const WIN = {
  ...HU,
  art: ({ paiArr }: { paiArr: { paiflg: number }[] }) => (paiArr.slice(-1).some(isCi) ? 'ci' : 'hu'),
};
const KONG_AND_WIN = { codes: [CI], art: 'ci', size: 114 };
const KONG = { ...GANG, codes: [OPT_MGANG, OPT_AGANG, OPT_BGANG] };

window('ui_lymj://uigameLaizi_lymj', wildPanelLayout)(class extends WildPanel {});
window(
  'ui_lymj://uiGamelymjOper',
  operLayout,
)(operPanel({ buttons: [PASS, WIN, KONG_AND_WIN, KONG, PENG, CHI], asksBeforePassing: true }));
window('ui_lymj://UiGamelymjResult', handResultLayout)(handResult({ textOf: recordText }));
