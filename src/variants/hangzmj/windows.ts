/*
 * Registers the shared wild tile panel without changes, and a result window that takes its words
 * from the hand's record, under the names that `table.ts` uses.
 */
import { recordWords } from '../../table/families/handRecord.ts';
import { type HandResult, handResult, handResultLayout } from '../../table/families/handResult.ts';
import { WildPanel, wildPanelLayout } from '../../table/families/wildPanel.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameLaizi_hangzmj: WildPanel;
    UiGamehangzmjResult: HandResult;
  }
}

window('ui_hangzmj://uigameLaizi_hangzmj', wildPanelLayout)(class extends WildPanel {});
window('ui_hangzmj://UiGamehangzmjResult', handResultLayout)(handResult({ wordsOf: recordWords }));
