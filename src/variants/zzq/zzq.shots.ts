import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { app } from '../../engine/app.ts';
import { hub } from '../../hub.ts';
import { tileValues } from '../../table/board/notation.ts';
import { MARKED, MERGED } from './Market.ts';
import table from './table.ts';

const tiles = (text: string, flag = 0) => tileValues(text).map((value) => ({ value, flag }));
const NAMES = ['清风明月', '老王爱打牌', '江南烟雨', '一路向西'];

export const shots = {
  zzq: () => {
    D.roomRule = { 1421: { rulename: '自走麻将', roomname: '新手场', golddeposit: 10, roomrule: [0, 0, 0, 0] } as any };
    D.behaviorCost = {
      1: { id: 1, resetting: 1, buy1: 2, buy2: 4, extend1: 3, extend2: 5, sale1: 1, sale2: 2, sale3: 4 },
    };
    const data = table.makeData();
    const client = table.makeClient();
    Object.assign(globalData, {
      gameID: 4119,
      goldSiteID: 1421,
      mySite: 0,
      pNumMax: 4,
      deskStateType: 1,
      myUid: 600_000,
    });
    Object.assign(globalData, { gameClient: client, gameData: data, gameSound: table.makeVoice() });
    globalData.deskPlayers = NAMES.map((nick, site) => ({
      uid: 600_000 + site,
      site,
      score: 12_800 * (site + 1),
      nick,
    }));
    globalData.getMjconfig(4119)!.table = table;
    Object.assign(data.board, { round: 2, rounds: 6, endsAt: globalData.getServerTime() + 31_000 });
    Object.assign(data.board, { worth: { score: 4, huName: '混一色', canHu: 1, score_1: 2 } });
    Object.assign(data.board.market, {
      crystals: 7,
      shop: [...tiles('中 5筒 8万 西 8条'), ...tiles('白', MARKED)],
      boxes: [...tiles('3万'), { value: 0, flag: 0 }, ...tiles('东')],
      hand: [...tiles('白', MARKED), ...tiles('2条', MERGED), ...tiles('345条 123万 中中 白白')],
    });
    table.fill(app.scene.root);
    client.load_game();
    hub.uiManager.getUiFrm('UiGameUser', (form) => {
      form.show();
      client.align();
    });
  },
};
