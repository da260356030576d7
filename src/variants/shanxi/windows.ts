import type { mjDataBase } from '../../table/client/mjDataBase.ts';
import { handResult, handResultLayout } from '../../table/families/handResult.ts';
import { CHI, GANG, HU, operLayout, operPanel, PASS, PENG, withTile } from '../../table/families/operPanel.ts';
import { readyLayout, readyList } from '../../table/families/readyList.ts';
import { WildPanel, wildPanelLayout } from '../../table/families/wildPanel.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';

const DECLARE = {
  codes: [Opt_Enum_MJ.OPT_BAOTING],
  art: 'bao',
  selects: withTile('请选择出牌完成报听'),
};
const panel = { buttons: [PASS, HU, DECLARE, GANG, PENG, CHI], asksBeforePassing: true, showsKongs: true };
const result = handResult(({ currSuanfen302 }: mjDataBase, site) => currSuanfen302?.scoreArr[site]?.strContent);

for (const key of ['Shanxkdd', 'fkkdd']) {
  window(`ui_shanxi://uiGame${key}Oper`, operLayout)(operPanel(panel));
  window(`ui_shanxi://uiGameting_${key.toLowerCase()}`, readyLayout)(readyList({ perDiscard: false }));
  window(`ui_shanxi://uiGame${key.toLowerCase()}Result`, handResultLayout)(class extends result {});
}
window('ui_shanxi://uigameLaizi_fkkdd', wildPanelLayout)(class extends WildPanel {});
