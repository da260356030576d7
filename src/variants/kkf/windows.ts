/*
 * Registers the same four windows for two games, `kkf` and `fkkkf`: the wild tile panel, the
 * operation buttons, the toggle for laying tiles aside, and the hand result. Importing the module
 * is enough, because the loop runs at once. Both sets belong to the bundle `ui_kkf` and differ
 * only in their names and in the key given to the toggle.
 */
import { type HandResult, handResult, handResultLayout } from '../../table/families/handResult.ts';
import { BUTTONS, type OperPanel, operLayout, operPanel } from '../../table/families/operPanel.ts';
import { WildPanel, wildPanelLayout } from '../../table/families/wildPanel.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { asideLayout, asideToggle } from './AsideToggle.ts';
import { wordsOf } from './results.ts';

/**
 * These names must match the ones that the loop below puts together, such as `uigameLaizi_` +
 * `fkkkf`.
 */
declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameLaizi_kkf: WildPanel;
    uigameLaizi_fkkkf: WildPanel;
    uigameoper_kkf: OperPanel;
    uigameoper_fkkkf: OperPanel;
    uigameSelectBupai_kkf: InstanceType<ReturnType<typeof asideToggle>>;
    uigameSelectBupai_fkkkf: InstanceType<ReturnType<typeof asideToggle>>;
    uiGameResult_kkf: HandResult;
    uiGameResult_fkkkf: HandResult;
  }
}

const { OPT_MGANG, OPT_AGANG, OPT_BGANG } = Opt_Enum_MJ;
/** The kong button isn't used for skin and wild tiles, because the player sets these aside by tapping them. */
const KONG = { ...BUTTONS.gang, codes: [OPT_MGANG, OPT_AGANG, OPT_BGANG] };

// `as const` keeps the type of `key` to these two names instead of any string.
for (const key of ['kkf', 'fkkkf'] as const) {
  window(
    `ui_kkf://uigameLaizi_${key}`,
    wildPanelLayout,
  )(
    class extends WildPanel {
      protected override readonly keepsTurnedTiles = true;
    },
  );
  window(
    `ui_kkf://uigameoper_${key}`,
    operLayout,
  )(operPanel({ buttons: [BUTTONS.pass, BUTTONS.hu, KONG, BUTTONS.peng, BUTTONS.chi], previewsKongs: true }));
  window(`ui_kkf://uigameSelectBupai_${key}`, asideLayout)(asideToggle(key));
  window(`ui_kkf://uiGameResult_${key}`, handResultLayout)(handResult({ wordsOf }));
}
