import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { openForm } from '../../demo/shots.ts';
import { middle, showBoard } from '../exampleTable.ts';
import { recordHand } from './profit.ts';

/** A coin room with four players. */
async function table(): Promise<void> {
  await showBoard(middle());
  globalData.goldSiteID = 1;
  D.roomRule = { 1: { rulename: '大众麻将', roomname: '新手场', ruletype: 0, noless: [906, 0, 200, 60] } } as any;
  D.itemList = { 906: { itemId: 906, itemName: '保赔卡', itemType: 13, itemIcon: 'art://item-card-shield' } };
  const names = ['小麻雀', '清一色的陈师傅', '阿福', '杠上开花'];
  globalData.deskPlayers = names.map((nick, site) => ({ uid: 500001 + site, site, score: 9000, nick, head: '' }));
  await openForm('UiGameUser');
}

export const shots = {
  insurance: async () => {
    await table();
    await openForm('uigameBaoPeiUseTip', -1850);
  },
  insuranceCards: async () => {
    await table();
    const tip = await openForm('uigameBaoPeiCardBuyTip');
    (tip as any).setMessage(
      '你的钻石不够了, 是否花费6元充值60钻石？\n充值成功以后将会消耗40钻石，获得8张保赔卡并立即使用？',
    );
  },
  deskRecord: async () => {
    await table();
    const hands = [
      [-50, 150, -50, -50],
      [0, 0, 0, 0],
      [12800, -12000, -400, -400],
    ];
    const score_list = hands.map((hand) => hand.map((score) => ({ score })));
    await openForm('uiGameGoldRecord', { user_list: [500001, 500002, 500003, 100777], score_list });
  },
  knockedOut: async () => {
    await table();
    await openForm('uigameHitFly');
    await openForm('uiGameGoldReady', 3);
    await openForm('uiGamegoldflytip', 1, 0);
    await openForm('uiGamegoldflytip', 0, 0);
    await openForm('uiGamegoldflytip', 2, 1);
  },
  profit: async () => {
    await table();
    D.accountLevel = { 1: { level: 1, exp: 0 }, 2: { level: 2, exp: 100 }, 3: { level: 3, exp: 300 } };
    globalData.clearProfitData();
    for (let exp = 40; exp <= 240; exp += 20) {
      recordHand({ account_exp: 20, final_account_exp: exp, final_account_level: exp < 100 ? 1 : 2 }, exp % 40 === 0);
      Object.assign(globalData.gold_profit_recordList.at(-1), { prop_count: exp % 60 ? 0 : 2 });
    }
    await openForm('uigameProfit');
  },
};
