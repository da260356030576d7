/*
 * Opens the details of a blood battle with example data: a table with two winners, their texts,
 * and four payments.
 */
import { openForm } from '../../demo/shots.ts';
import type { bloodData } from '../../table/blood/bloodData.ts';
import { tiles } from '../../table/board/notation.ts';
import { showExampleTable } from '../../table/exampleTable.ts';
import table from './table.ts';

export const shots = {
  /** The payments of a blood battle, and what they were for. */
  bloodDetails: async () => {
    const data = table.makeData() as bloodData;
    await showExampleTable(data, ({ board, huSites }) => {
      // Seat 2 wins first, then seat 0. These are also the seats with a text below.
      huSites.push(2, 0);
      for (const seat of board.seats) seat.hand = tiles('234678条 345万 33筒').slice(0, seat.hand.length);
    });

    const texts = ['清一色 杠上开花:24倍', '', '平胡:1倍', ''];
    const scoreArr = texts.map((strContent, pSite) => ({ pSite, strContent, fennumber: 0, fenArr: [] }));

    data.currSuanfen302 = { zhuangSite: 0, playerNum: 4, scoreArr, showtime: 0 };
    // Each list holds the changes by seat and adds up to zero. The reason stands at the position
    // of the seat that is paid.
    data.analysis_Details([0, -50, 50, 0], ',,平胡,');
    // Seat 2 has already won, so its change is 0 from here on.
    data.analysis_Details([200, -100, 0, -100], '下雨,,,');
    data.analysis_Details([2400, -1200, 0, -1200], '清一色,,,');
    data.analysis_Details([0, -1600, 0, 1600], ',,,查花猪');
    await openForm('UiGamexzResult');
  },
};
