/*
 * Sets up two example scenes of game 4137: the choice of operations, and the animation of a win
 * with a kong. Both start from `showTable`, which needs the session first, then fills the board
 * and opens the panel with the wild tile.
 */
import { setSession } from '../../demo/setSession.ts';
import { openForm } from '../../demo/shots.ts';
import { tileValues } from '../../table/board/notation.ts';
import { showExampleTable } from '../../table/exampleTable.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { KONG_WIN_CODE, WINNING_WILD_FLAG } from './ciHu.ts';
import { lymjData } from './table.ts';

const [NINE] = tileValues('9条') as [number];
const KONG = tileValues('5555筒').map((paiVal) => ({ paiVal, paiflg: 0, paiOwner: 0 }));

async function showTable(): Promise<void> {
  setSession({ gameID: 4137 });
  await showExampleTable(new lymjData(), ({ board }) => {
    board.wild = [NINE];
  });
  const wildPanel = (await openForm('uigameLaizi_lymj'))!;
  wildPanel.showLeftPai({ paiVal: NINE, piziVal: [], kind: 'ci' });
}

export const shots = {
  lymj: async () => {
    await showTable();

    const panel = (await openForm('uiGamelymjOper'))!;
    // The options are winning with the kong, making just the kong, and passing. Passing involves
    // no tiles, so its list is empty.
    const options = [KONG_WIN_CODE, Opt_Enum_MJ.OPT_MGANG, Opt_Enum_MJ.OPT_GUO].map((operCode) => ({
      operCode,
      flgAuto: 0,
      paiNum: 4,
      paiArr: operCode === Opt_Enum_MJ.OPT_GUO ? [] : KONG,
    }));
    panel.ask_oper_select(options, () => {});
  },
  /** The animation for a player who has won with a kong and a wild tile. */
  lymjWin: async () => {
    await showTable();
    const form = await openForm('uigamelymjfly', {
      PaiArr: KONG,
      paiArr: [{ paiVal: NINE, paiflg: WINNING_WILD_FLAG, paiOwner: 0 }],
    });
    // The form's timer calls `this.hide()` after `FLIGHT_SECONDS`. Replacing the method keeps the
    // form open for the picture.
    form!.hide = () => {};
  },
};
