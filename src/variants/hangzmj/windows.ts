import { handResult, handResultLayout } from '../../table/families/handResult.ts';
import { WildPanel, wildPanelLayout } from '../../table/families/wildPanel.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import type { hangzmjData } from './table.ts';

window('ui_hangzmj://uigameLaizi_hangzmj', wildPanelLayout)(class extends WildPanel {});
window(
  'ui_hangzmj://UiGamehangzmjResult',
  handResultLayout,
)(handResult(({ currSuanfen398 }: hangzmjData, site) => currSuanfen398?.playArr[site]?.huName));
