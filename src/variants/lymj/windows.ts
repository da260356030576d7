/*
 * Registers the wild tile panel, the operation buttons and the hand result of this game as soon as
 * the module is imported. The import of `uigamelymjfly.ts` is there for its side effect, which
 * registers the animation in the same way. `forms.ts` loads all of this as the bundle `ui_lymj`.
 */
import type { Option } from '../../table/client/offer.ts';
import { recordWords } from '../../table/families/handRecord.ts';
import { type HandResult, handResult, handResultLayout } from '../../table/families/handResult.ts';
import { BUTTONS, type OperPanel, operLayout, operPanel } from '../../table/families/operPanel.ts';
import { WildPanel, wildPanelLayout } from '../../table/families/wildPanel.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { isKongWinTile, KONG_WIN_CODE } from './ciHu.ts';
import './uigamelymjfly.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameLaizi_lymj: WildPanel;
    uiGamelymjOper: OperPanel;
    UiGamelymjResult: HandResult;
  }
}

const { OPT_MGANG, OPT_AGANG, OPT_BGANG } = Opt_Enum_MJ;

const WIN_BUTTON = {
  ...BUTTONS.hu,
  art: {
    from: ['ci', 'hu'],
    // The last tile decides the picture. With the flag 75, which lies between 50 and 99, it is
    // `ci`. With 25, or without any tiles, it is `hu`.
    choose: ({ paiArr }: Option) => {
      const winningTile = paiArr.at(-1);
      return winningTile && isKongWinTile(winningTile) ? 'ci' : 'hu';
    },
  },
};
/**
 * This operation has its own code, so it gets a button besides the one for plain kongs.
 */
const KONG_AND_WIN_BUTTON = { codes: [KONG_WIN_CODE], art: 'ci', size: 114 };
const KONG_BUTTON = { ...BUTTONS.gang, codes: [OPT_MGANG, OPT_AGANG, OPT_BGANG] };
const panel = {
  buttons: [BUTTONS.pass, WIN_BUTTON, KONG_AND_WIN_BUTTON, KONG_BUTTON, BUTTONS.peng, BUTTONS.chi],
  asksBeforePassing: true,
};

window('ui_lymj://uigameLaizi_lymj', wildPanelLayout)(class extends WildPanel {});
window('ui_lymj://uiGamelymjOper', operLayout)(operPanel(panel));
window('ui_lymj://UiGamelymjResult', handResultLayout)(handResult({ wordsOf: recordWords }));
