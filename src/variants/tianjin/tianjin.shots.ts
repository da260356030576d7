/*
 * Puts made-up Tianjin tables on screen and opens one window over most of them, so that each state
 * can be captured as a screenshot. Every entry of `shots` first awaits `showTable`, which fills
 * the data of one variant with shared defaults and then lets the entry adjust them. After that,
 * the entry opens a form directly, offers moves through a panel of buttons, or passes scores to a
 * score form. The session and the table data are shared state, so the table has to be there before
 * its windows.
 */
import { setSession } from '../../demo/setSession.ts';
import { openForm } from '../../demo/shots.ts';
import { hub } from '../../hub.ts';
import { tiles } from '../../table/board/notation.ts';
import type { mjDataBase } from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { showExampleTable } from '../../table/exampleTable.ts';
import type { OperPanel } from '../../table/families/operPanel.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Table } from '../../table/table.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import gdf from './gdf.ts';
import tdh from './tdh.ts';
import tg from './tg.ts';
import tjfk from './tjfk.ts';

/**
 * Shows a table where the player is the banker and has doubled the payments, and the other players have chosen whether
 * to raise them further.
 */
const showTable = ({ makeData, makeClient }: Table, prepare: (data: mjDataBase) => void = () => {}): Promise<void> =>
  showExampleTable(makeData() as mjDataBase, (tableData) => {
    setSession({ gameID: 4023 });
    tableData.board.wild = [12, 13];
    Object.assign(tableData, { raises: [1, 2, 0, 1], currZhuangSite: 0 });
    setSession({ gameClient: makeClient() });
    // Runs last, so that a screenshot can override the defaults above: `tianjinWinds` replaces the
    // wild tiles 12 and 13 with the four winds.
    prepare(tableData);
  });

/**
 * The order of the values matters: for `SHANG_DA_TAI`, `35, 2` means tile 35 and level 2, because
 * `levelOf` in `tg.ts` reads the level from the second entry.
 */
const option = (operCode: number, ...values: number[]) =>
  ({ operCode, flgAuto: 0, paiArr: values.map((paiVal) => ({ paiVal, paiflg: 0 })) }) as Option;

async function offer(panel: WindowName, ...options: Option[]): Promise<void> {
  const form = (await hub.uiManager.getUiFrmPromise(panel)) as unknown as OperPanel;
  // The empty callback means that a choice in the panel has no effect here.
  form.ask_oper_select(options, () => {});
}

/** Shows the winner's hand, its patterns, and the parts of everybody's score. */
const showResult = (windowName: WindowName) => async () => {
  await showTable(tg, (data) => {
    // These are 13 tiles in hand plus the drawn one, 14 in total. The declared level 2 also gives
    // the winner a multiplier, because `winMultipliers` reads it.
    Object.assign(data.board.seats[0]!, { hand: tiles('12345678万 555筒 中中'), drawn: tiles('9万'), declared: 2 });
    data.huSites = [0];

    // Each row is a seat, and the position in the row becomes the `flag` of the part. The second
    // row thus gives seat 1 a count of 2 for flag 0 and of 1 for flag 3.
    const parts = [
      [1, 1, 1, 0, 2],
      [2, 1, 0, 1, 0],
      [0, 0, 0, 0, 0],
      [1, 2, 0, 0, 0],
    ];

    const scoreArr = parts.map((counts, pSite) => ({
      pSite,
      fennumber: counts.length,
      fenArr: counts.map((count, flag) => ({ flag, count })),
      strContent: pSite ? '' : '杠开 龙 :4倍',
    }));
    data.currSuanfen302 = { zhuangSite: 0, playerNum: 4, scoreArr, showtime: 0 };
  });
  await openForm(windowName);
};

export const shots = {
  tianjinLevels: async () => {
    await showTable(tg, ({ board }) => {
      // `null` means that seat 0 hasn't declared and gets no badge, whereas level 0 is a
      // declaration and does get one.
      for (const [site, level] of [null, 0, 1, 6].entries()) board.seats[site]!.declared = level;
    });

    const kong = option(Opt_Enum_MJ.FENGTOU_GANG_ZFB, 5, 6, 7);
    await offer(
      'uiGameTianjtgOper',
      option(Opt_Enum_MJ.OPT_GUO),
      option(Opt_Enum_MJ.OPT_HU, 35),
      option(Opt_Enum_MJ.SHANG_DA_TAI, 35, 2),
      option(Opt_Enum_MJ.DU_BAO, 35),
      kong,
    );
  },
  tianjinLetGo: async () => {
    // Seat 1 has the factor 1 and therefore shows no badge. The 4800 coins appear as a note for
    // `OPT_HU` only.
    await showTable(tjfk, (data) => Object.assign(data, { fanbei: [2, 1, 4, 8], winValue: 4800 }));
    await offer('UiGameOperTjfk', option(Opt_Enum_MJ.OPT_HU, 35), option(Opt_Enum_MJ.GUO_HU, 35));
  },
  tianjinStakes: async () => {
    // A stake of 0 still has a badge, in red instead of gold.
    await showTable(tdh, (data) => Object.assign(data, { stakes: [0, 2, 4, 1] }));
    await openForm('UiGameTianjtdhjiapiao', () => {});
  },
  /** The scores that friends see after a hand. The next screenshot shows those for a kong during a hand. */
  tianjinScores: async () => {
    await showTable(tg);

    const parts = [['胡分:24', '杠分:3', '上台分:12'], ['胡分:-8', '杠分:-1', '上台分:-4'], ['胡分:-8'], ['胡分:-8']];
    // The changes add up to zero: the winner's 39 (24 + 3 + 12) is paid by three players with 13
    // each.
    const scores = [39, -13, -13, -13].map((change, pSite) => ({
      pSite,
      change,
      txt: pSite ? '' : '龙',
      parts: parts[pSite],
    }));

    const form = (await hub.uiManager.getUiFrmPromise('uigametgscore'))!;
    form.setpiaofen(scores);
  },
  tianjinKong: async () => {
    await showTable(tdh, (data) => Object.assign(data, { stakes: [0, 2, 4, 1] }));

    const form = (await hub.uiManager.getUiFrmPromise('uigamescoretdh'))!;
    form.setpiaofen(
      [-1, 3, -1, -1].map((change, pSite) => ({ pSite, change, txt: '' })),
      3,
    );
    // Keeps the scores visible for the screenshot.
    form.show();
  },
  /** A wind was turned up, so all winds are wild. */
  tianjinWinds: async () => {
    await showTable(gdf, ({ board }) => {
      board.wild = [3, 1, 2, 4];
      Object.assign(board.seats[0]!, { hand: tiles('东南西北 234678条 345万'), drawn: tiles('4筒') });
    });
    await openForm('uigameLaizi', [3, 1, 2, 4]);
  },
  tianjinResult: showResult('UiGametgResult'),
  tableResult: showResult('UiGameResult'),
};
