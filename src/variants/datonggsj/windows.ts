/*
 * Registers the two forms named in the table definition, building both from shared layouts and
 * classes.
 */
import { type HandResult, handResult, handResultLayout } from '../../table/families/handResult.ts';
import { WildPanel, wildPanelLayout } from '../../table/families/wildPanel.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';

/**
 * Affects types only; the `window` calls below do the registering.
 */
declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameLaizi_datonggsj: WildPanel;
    UiGamedatonggsjResult: HandResult;
  }
}

window('ui_datonggsj://uigameLaizi_datonggsj', wildPanelLayout)(class extends WildPanel {});
window('ui_datonggsj://UiGamedatonggsjResult', handResultLayout)(handResult());
