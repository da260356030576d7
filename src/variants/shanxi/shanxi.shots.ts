import { setSession } from '../../demo/setSession.ts';
import { openForm } from '../../demo/shots.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { COVERED_FLAG } from '../../table/board/Board.ts';
import { tiles } from '../../table/board/notation.ts';
import { storeResultTexts } from '../../table/client/end.ts';
import type { Option } from '../../table/client/offer.ts';
import { showExampleTable } from '../../table/exampleTable.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { shanxkddData } from './table.ts';

/** Shows a table where the player opposite has declared a ready hand, so that their last discard lies face down. */
const showTable = (prepare: (data: shanxkddData) => void = () => {}): Promise<void> =>
  showExampleTable(new shanxkddData(), (data) => {
    setSession({ gameID: 4134 });
    const opposite = data.board.seats[2]!;
    opposite.declared = 0;
    opposite.discards.at(-1)!.flag = COVERED_FLAG;
    prepare(data);
  });

const option = (operCode: number, ...values: number[]) =>
  ({ operCode, flgAuto: 0, paiArr: values.map((paiVal) => ({ paiVal, paiflg: 0 })) }) as Option;

export const shots = {
  /** The player can declare a ready hand (报听), win, or declare a kong. The wild tile has been turned up. */
  shanxiOffer: async () => {
    await showTable(({ board }) => {
      board.wild = [35];
    });

    const wildPanel = (await openForm('uigameLaizi_fkkdd'))!;
    wildPanel.showLeftPai({ paiVal: 35, piziVal: [34] });

    const form = (await hub.uiManager.getUiFrmPromise('uiGamefkkddOper'))!;
    form.ask_oper_select(
      [
        option(Opt_Enum_MJ.OPT_GUO),
        option(Opt_Enum_MJ.OPT_HU, 35),
        option(Opt_Enum_MJ.OPT_BAOTING, 11),
        option(Opt_Enum_MJ.OPT_AGANG, 12, 12, 12, 12),
      ],
      () => {},
    );
  },
  /** The wild tile in the middle of the screen, before it moves to its corner. */
  shanxiFlip: async () => {
    await showTable(({ board }) => {
      board.wild = [35];
    });
    const panel = (await openForm('uigameLaizi_fkkdd'))!;
    panel.wait = (seconds) => new Promise((resolve) => seconds < 0.8 && clock.after(1000 * seconds, resolve));
    void panel.showLaizi({ paiVal: 35, piziVal: [] });
  },
  /** The tiles that complete a declared hand. They are shown while the button is held. */
  shanxiReady: async () => {
    const waits = [10, 13, 16, 35].map((paiVal, at) => ({
      paiVal,
      leavenum: at,
      paiflg: Number(at > 2),
      paiBeiShu: 4,
    }));

    await showTable((data) => {
      data.board.wild = [35];
      Object.assign(data.board.seats[0]!, { declared: 0, hand: tiles('234678条 345万 3345筒'), drawn: [] });
      data.canHuArr = { chuPai: 0, tingcnt: waits.length, paiArr: waits };
    });

    const list = (await openForm('uiGameting_fkkdd'))!;
    list.setbtn_ting(true);
    UIEventListener.Get(list.btnting).onPress!(true);
  },
  shanxiResult: async () => {
    await showTable((data) => {
      Object.assign(data.board.seats[0]!, { hand: tiles('123456789万 456筒 2条'), drawn: tiles('2条'), declared: 0 });
      data.huSites = [0];
      storeResultTexts(data, [{ pSite: 0, strContent: '一条龙 自摸:4倍' }]);
    });
    await openForm('uiGameshanxkddResult');
  },
};
