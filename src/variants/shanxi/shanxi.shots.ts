import { globalData } from '../../core/state/GlobalData.ts';
import { openForm } from '../../demo/shots.ts';
import { hub } from '../../hub.ts';
import { COVERED } from '../../table/board/Board.ts';
import { tiles } from '../../table/board/notation.ts';
import type { Option } from '../../table/client/offer.ts';
import { middle, showBoard } from '../../table/exampleTable.ts';
import type { OperPanel } from '../../table/families/operPanel.ts';
import type { WildPanel } from '../../table/families/wildPanel.ts';
import { shanxkddData } from './table.ts';

/** The player opposite has declared: his last discard lies on its face. */
async function table(prepare: (data: shanxkddData) => void = () => {}): Promise<void> {
  const data = new shanxkddData();
  const set = (own: shanxkddData) => {
    const opposite = own.board.seats[2]!;
    opposite.declared = 0;
    opposite.discards.at(-1)!.flag = COVERED;
    prepare(own);
  };
  await showBoard(middle(), set, data);
  Object.assign(globalData, { gameClient: { data }, goldSiteID: 1 });
  const names = ['小麻雀', '清一色的陈师傅', '阿福', '杠上开花'];
  globalData.deskPlayers = names.map((nick, site) => ({ uid: 500001 + site, site, score: 9000, nick, head: '' }));
  await openForm('UiGameUser');
}

const option = (operCode: number, ...values: number[]) =>
  ({ operCode, flgAuto: 0, paiArr: values.map((paiVal) => ({ paiVal, paiflg: 0 })) }) as Option;

export const shots = {
  /** 报听, a win and a kong; with `wild` the tile that was turned up. */
  shanxiOffer: async () => {
    await table(({ board }) => {
      board.wild = [35];
    });
    const wild = (await openForm('uigameLaizi_fkkdd')) as unknown as WildPanel;
    wild.showLeftPai({ paiVal: 35, piziVal: [34] });
    const form = (await hub.uiManager.getUiFrmPromise('uiGamefkkddOper')) as unknown as OperPanel;
    form.ask_oper_select([option(250), option(206, 35), option(208, 11), option(204, 12, 12, 12, 12)], () => {});
  },
  shanxiResult: async () => {
    await table((data) => {
      Object.assign(data.board.seats[0]!, { hand: tiles('123456789万 456筒 2条'), drawn: tiles('2条'), declared: 0 });
      data.huSites = [0];
      const scoreArr = [0, 1, 2, 3].map((pSite) => ({
        pSite,
        strContent: pSite ? '' : '一条龙 自摸:4番',
        fennumber: 0,
        fenArr: [],
      }));
      data.currSuanfen302 = { zhuangSite: 0, playerNum: 4, scoreArr, showtime: 0 };
    });
    await openForm('uiGameshanxkddResult');
  },
};
