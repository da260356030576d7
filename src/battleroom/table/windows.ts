import './screens/uiGameBgbjgUser.ts';
import './screens/uiGamebgbjgMain.ts';
import './screens/uiGamebgbjgdiss.ts';
import './screens/uigamebgbjgLiuShui.ts';
import './screens/uigamebgbjggoldscore.ts';
import { registerPictures } from '../../engine/assets/pictures.ts';
import { winnerPlaceOf } from '../../table/blood/bloodData.ts';
import { layout as suitLayout, UiGamexuezdingq } from '../../table/blood/UiGamexuezdingq.ts';
import { layout as exchangeLayout, UiGamexuezhuansz } from '../../table/blood/UiGamexuezhuansz.ts';
import { anotherDeskLayout, uiGamexuezuserflg } from '../../table/blood/uiGamexuezuserflg.ts';
import { wonTilesOf } from '../../table/board/Board.ts';
import { fallingWords, wordsLayout } from '../../table/families/FallingWords.ts';
import { type HandResult, handResult, handResultLayout } from '../../table/families/handResult.ts';
import { BUTTONS, type OperButton, type OperPanel, operLayout, operPanel } from '../../table/families/operPanel.ts';
import { type ReadyList, readyLayout, readyList } from '../../table/families/readyList.ts';
import { layout as sideLayout, uigamehzxlBtns } from '../../table/flow/uigamehzxlBtns.ts';
import { uiGamerain_windy, layout as weatherLayout } from '../../table/overlays/uiGamerain_windy.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import type { battleData } from './battleData.ts';

/**
 * Merges these names into the shared `Forms` interface. This affects types only, so each name has
 * to match the end of an address passed to `window` below.
 */
declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    /**
     * `fallingWords` returns a class that has no name here, so the window's type is derived from
     * the function's return type.
     */
    uigamebgbjgJssk: InstanceType<ReturnType<typeof fallingWords>>;
    uiGamebgbjgOper: OperPanel;
    uiGametingbgbjg: ReadyList;
    UiGamebgbjghuansz: TileExchange;
    UiGamebgbjgdingq: SuitChoice;
    uiGamebgbjguserflg: uiGamexuezuserflg;
    uigamebgbjgBtns: uigamehzxlBtns;
    uiGamehzxlrainWindy: uiGamerain_windy;
    UiGamebgbjgResult: HandResult;
    UiGamehzxlResult: HandResult;
  }
}

registerPictures({
  'battle://wild-kong': {
    width: 102,
    height: 102,
    source: {
      files: ['/art/tiles/op-gang.svg', '/art/tiles/tile-body.svg', '/art/tiles/tile-5.svg'],
      // The images arrive in the order of `files`. The tile is painted after the kong and
      // therefore covers it: it spans 68 to 101 across and 4 to 49 down, which is the upper right
      // of the 102 by 102 picture.
      paint: (canvas, [kong, body, dragon]) => {
        canvas.drawImage(kong!, 0, 0, 102, 102);
        for (const part of [body!, dragon!]) canvas.drawImage(part, 68, 4, 33, 45);
      },
    },
  },
});

const { OPT_MGANG, OPT_AGANG, OPT_BGANG, YING_GANG, JING_GANG } = Opt_Enum_MJ;

/** A kong that uses a red dragon (the wild tile) has its own button. */
const KONG: OperButton = { ...BUTTONS.gang, codes: [OPT_MGANG, OPT_AGANG, OPT_BGANG] };
/**
 * `art` has to equal the key passed to `registerPictures` above. The spread comes first, so that
 * `codes` and `art` replace the values of the ordinary kong button.
 */
const WILD_KONG: OperButton = { ...BUTTONS.gang, codes: [YING_GANG, JING_GANG], art: 'battle://wild-kong' };

window(
  'ui_bgbjg://uiGamebgbjgOper',
  operLayout,
)(operPanel({ buttons: [BUTTONS.pass, KONG, WILD_KONG, BUTTONS.peng, BUTTONS.chi, BUTTONS.hu] }));
window('ui_bgbjg://uiGametingbgbjg', readyLayout)(readyList({}));

/** The server determines the direction of the exchange, so no die is thrown. */
class TileExchange extends UiGamexuezhuansz {
  /**
   * A subclass field is set only after the base constructor has returned, so code in that
   * constructor wouldn't see this value. The same applies to `confirmsLongestSuit` below.
   */
  protected override readonly hasDie = false;
}

/** The first tap chooses a suit, without asking the player to confirm. */
class SuitChoice extends UiGamexuezdingq {
  protected override readonly confirmsLongestSuit = false;
}

// Windows that every blood battle has, registered under this table's names.
window('ui_bgbjg://UiGamebgbjghuansz', exchangeLayout)(TileExchange);
window('ui_bgbjg://UiGamebgbjgdingq', suitLayout)(SuitChoice);
// The empty subclass gives this address a class of its own, while the behaviour stays that of the
// shared class.
window('ui_bgbjg://uiGamebgbjguserflg', anotherDeskLayout)(class extends uiGamexuezuserflg {});
window('ui_bgbjg://uigamebgbjgBtns', sideLayout)(class extends uigamehzxlBtns {});
window('ui_bgbjg://uiGamehzxlrainWindy', weatherLayout)(class extends uiGamerain_windy {});
window('ui_bgbjg://uigamebgbjgJssk', wordsLayout)(fallingWords('疯狂时刻'));

/** Shows how many times each player has won, and marks the first three winners in their order. */
const result = handResult({
  // The count comes from the tiles the seat has won: three tiles give 胡3次, and a seat without a
  // win shows 胡0次.
  wordsOf: ({ board }: battleData, site) => ({
    patterns: [`胡${wonTilesOf(board.seats[site]!).length}次`],
    details: [],
  }),
  markOf: winnerPlaceOf,
  highlightsWinners: true,
});
// Both names get the same behaviour and layout, but each has its own subclass.
for (const name of ['UiGamebgbjgResult', 'UiGamehzxlResult']) {
  window(`ui_bgbjg://${name}`, handResultLayout)(class extends result {});
}
