/*
 * Builds example hands for screenshots of the game in which winners play on: the table late in a
 * hand, its settlement and its list of payments. Payments are fed in through `analysis_Details`,
 * with one score per seat and a text whose comma-separated parts belong to the seats in the same
 * order.
 */
import { setSession } from '../../demo/setSession.ts';
import { openForm } from '../../demo/shots.ts';
import { hub } from '../../hub.ts';
import { tiles } from '../../table/board/notation.ts';
import { storeWinnerTexts } from '../../table/client/end.ts';
import { createExampleBoard, showBoard, showExampleTable } from '../../table/exampleTable.ts';
import { flowData } from '../../table/flow/flowData.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import table from './table.ts';

/** Fills the board as if every player had already won several times. */
function fillLateHand(data: flowData): void {
  const won = tiles('1条 4条 7条 2万 5万 8万 3筒');
  for (const [site, seat] of data.board.seats.entries()) {
    // Copies each tile, so that the seats don't share tile objects.
    seat.rows.won = won.map((tile) => ({ ...tile }));
    // Gives seats 0 to 3 the suits 1, 2, 3 and 1, so the value stays between 1 and 3.
    seat.givenUpSuit = 1 + (site % 3);
    data.huSites.push(site);
  }

  const ownSeat = data.board.seats[0]!;
  ownSeat.hand = tiles('345万 33筒');
  ownSeat.drawn = [];
  ownSeat.melds = ['1111万', '555筒', '999筒'].map((text) => ({ code: Opt_Enum_MJ.OPT_PENG, tiles: tiles(text) }));
}

export const shots = {
  flowTable: async () => {
    await showExampleTable(new flowData(), fillLateHand);
    await openForm('uigamehzxlBtns');
  },
  /** The settlement of a hand with many wins. It shows the patterns of each player's last win, and then sums. */
  flowResult: async () => {
    const data = table.makeData() as flowData;
    await showExampleTable(data, fillLateHand);
    // The text before the first comma is empty, so the win belongs to seat 1, which gains the 3600
    // that the other three pay.
    data.analysis_Details([-1200, 3600, -1200, -1200], ',自摸 清一色;8;1,,');
    for (let k = 0; k < 3; k++) data.analysis_Details([600, -200, -200, -200], '自摸;1;1,,,');
    data.analysis_Details([-100, 100, 0, 0], ',刮风;2;0,,');
    data.analysis_Details([-1600, 800, 800, 0], ',查花猪;32;2,查花猪;32;2,');

    storeWinnerTexts(data, [
      { pSite: 0, strContent: '平胡 自摸:1倍' },
      { pSite: 1, strContent: '自摸 清一色:8倍' },
    ]);

    // These must be the sums of the payments above. For seat 0: -1200 + 3 × 600 - 100 - 1600 =
    // -1100.
    const scores = [-1100, 3900, -1000, -1800];
    const players = scores.map((real_score, at) => {
      return { user_id: 500001 + at, init_score: 9000, real_score, is_double: 0 };
    });
    await openForm('uiGamediss', () => {}, { players, is_last_ju: 0 });
  },
  /** The list of all wins and payments in a hand. */
  flow: async () => {
    await showBoard(createExampleBoard());

    const data = new flowData();
    // The session must refer to this data before the window opens below, since no example table is
    // shown that would set it.
    setSession({ gameData: data, mySite: 0, pNumMax: 4 });
    data.analysis_Details([-100, 200, -100, 0], '查大叫,刮风;2;0,,');
    data.analysis_Details([1200, -200, -200, -200], '自摸 清一色 杠上开花 海底捞月;8;1,;0;1,;0;1,;0;1', [true]);
    // Two seats win in one payment: seat 0 pays 1600, and seats 1 and 2 receive 800 each.
    data.analysis_Details([-1600, 800, 800, 0], ';0;1,接炮 七对;4;1,接炮;1;1,;0;1');

    const form = await hub.uiManager.getUiFrmPromise('uigamehzxlLiuShui');
    form!.show();
  },
};
