import { handResult, handResultLayout } from '../../table/families/handResult.ts';
import { CHI, GANG, HU, operLayout, operPanel, PASS, PENG } from '../../table/families/operPanel.ts';
import { WildPanel, wildPanelLayout } from '../../table/families/wildPanel.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import type { kkfData } from './kkfData.ts';
import type { kkf } from './messages.ts';
import './uigameSelectBupai_kkf.ts';

const { OPT_MGANG, OPT_AGANG, OPT_BGANG } = Opt_Enum_MJ;
/** Skins and wild tiles are laid aside by a touch. */
const KONG = { ...GANG, codes: [OPT_MGANG, OPT_AGANG, OPT_BGANG] };

window(
  'ui_kkf://uigameLaizi_kkf',
  wildPanelLayout,
)(
  class extends WildPanel {
    protected override readonly showsAll = true;
  },
);
window('ui_kkf://uigameoper_kkf', operLayout)(operPanel({ buttons: [PASS, HU, KONG, PENG, CHI], showsKongs: true }));

/** The kinds of a hand, and the fans with which it ended. */
function textOf({ currSuanfen302 }: kkfData, site: number): string {
  const { scoreArr, scoreArr1 } = (currSuanfen302 ?? {}) as Partial<MessageOf<typeof kkf, 302>>;
  const [kinds = '', worth = ''] = (scoreArr?.[site]?.strContent ?? '').split(':');
  const fans = scoreArr1?.[site]?.fanshu;
  const words = fans ? [kinds ? `${fans}番出门` : `合计${fans}番`] : [];
  return `${[kinds, ...words].join(' ')}:${worth}`;
}
window('ui_kkf://uiGameResult_kkf', handResultLayout)(handResult(textOf));
