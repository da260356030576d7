import { handResult, handResultLayout } from '../../table/families/handResult.ts';
import { WildPanel, wildPanelLayout } from '../../table/families/wildPanel.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';

window('ui_datonggsj://uigameLaizi_datonggsj', wildPanelLayout)(class extends WildPanel {});
window('ui_datonggsj://UiGamedatonggsjResult', handResultLayout)(handResult());
