import { globalData } from '../../core/state/GlobalData.ts';
import { openForm } from '../../demo/shots.ts';
import { hub } from '../../hub.ts';
import { tiles } from '../../table/board/notation.ts';
import type { mjDataBase } from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { middle, showBoard } from '../../table/exampleTable.ts';
import type { OperPanel } from '../../table/families/operPanel.ts';
import { tianjtdhData } from './tdh.ts';
import { tianjtgData } from './tg.ts';
import { tianjfkData } from './tjfk.ts';

const NAMES = ['小麻雀', '清一色的陈师傅', '阿福', '杠上开花'];

/** The player is the banker, who stays; the others have raised. */
async function table<Data extends mjDataBase>(data: Data, prepare: (data: Data) => void = () => {}): Promise<void> {
  const set = (own: Data) => {
    own.board.wild = [12, 13];
    Object.assign(own, { raises: [1, 2, 0, 1], currZhuangSite: 0 });
    prepare(own);
  };
  await showBoard(middle(), set, data);
  Object.assign(globalData, { gameClient: { data }, goldSiteID: 1 });
  globalData.deskPlayers = NAMES.map((nick, site) => ({ uid: 500001 + site, site, score: 9000, nick, head: '' }));
  await openForm('UiGameUser');
}

const option = (operCode: number, ...values: number[]) =>
  ({ operCode, flgAuto: 0, paiArr: values.map((paiVal) => ({ paiVal, paiflg: 0 })) }) as Option;

async function offer(panel: string, ...options: Option[]): Promise<void> {
  const form = (await hub.uiManager.getUiFrmPromise(panel)) as unknown as OperPanel;
  form.ask_oper_select(options, () => {});
}

/** The winner's hand, what it is called, and what everybody scores for. */
const result = (window: string) => async () => {
  await table(new tianjtgData(), (data) => {
    Object.assign(data.board.seats[0]!, { hand: tiles('12345678万 555筒 中中'), drawn: tiles('9万'), declared: 2 });
    data.currHuSite = 0;
    data.huSites = [0];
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
      strContent: pSite ? '' : '杠开 龙 ',
    }));
    data.currSuanfen302 = { zhuangSite: 0, playerNum: 4, scoreArr, showtime: 0 };
  });
  await openForm(window);
};

export const shots = {
  tianjinLevels: async () => {
    await table(new tianjtgData(), ({ board }) => {
      for (const [site, level] of [null, 0, 1, 6].entries()) board.seats[site]!.declared = level;
    });
    const kong = option(257, 5, 6, 7);
    await offer('uiGameTianjtgOper', option(250), option(206, 35), option(262, 35, 2), option(261, 35), kong);
  },
  tianjinLetGo: async () => {
    await table(new tianjfkData(), (data) => Object.assign(data, { fanbei: [2, 1, 4, 8], worth: 4800 }));
    await offer('UiGameOperTjfk', option(206, 35), option(256, 35));
  },
  tianjinStakes: async () => {
    await table(new tianjtdhData(), (data) => Object.assign(data, { stakes: [0, 2, 4, 1] }));
    await openForm('UiGameTianjtdhjiapiao', () => {});
  },
  tianjinResult: result('UiGametgResult'),
  tableResult: result('UiGameResult'),
};
