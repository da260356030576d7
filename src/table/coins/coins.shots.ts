/*
 * Puts coin tables and their windows into fixed example states, one for each entry of `shots`. An
 * entry first seats four players through `openTable`, directly or by way of another entry, then
 * fills in the rules, items and table data for its window and opens it. The config in `D` and the
 * replaced methods of `hub` are shared between entries. `offerStarts` has to run after
 * `openTable`, because it adds to `D.roomRule` and `D.itemList`, which `openTable` replaces.
 */
import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import { setSession } from '../../demo/setSession.ts';
import { openForm } from '../../demo/shots.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { me } from '../../services/player/me.ts';
import { emptyBoard } from '../board/Board.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { createExampleBoard, showBoard } from '../exampleTable.ts';
import { common } from '../protocol/common.ts';
import { recordHandProfit } from './profit.ts';

/** Opens the table of a coin room with four players. */
async function openTable(board = createExampleBoard()): Promise<void> {
  await showBoard(board);
  setSession({ goldSiteID: 1 });
  D.roomRule = { 1: { rulename: '大众麻将', roomname: '新手场', ruletype: 0, noless: [906, 0, 200, 60] } } as any;
  D.itemList = { 906: { itemId: 906, itemName: '保赔卡', itemType: 13, itemIcon: 'art://item-card-shield' } };

  const names = ['小麻雀', '清一色的陈师傅', '阿福', '杠上开花'];
  // Seat 0 gets the uid 500001 and seat 3 gets 500004. `player` and the entries below count in the
  // same way, so a change here has to be made there too.
  setSession({ deskPlayers: names.map((nick, site) => ({ uid: 500001 + site, site, score: 9000, nick, head: '' })) });
  await openForm('UiGameUser');
}

/**
 * Settlement row for the seat `at`, with the uid and the starting score of 9000 that `openTable`
 * gives this seat. Callers spread it first and then override single fields.
 */
const player = (at: number) => ({ user_id: 500001 + at, init_score: 9000, is_double: 0 });

/**
 * Prepares the data for all options at the start of a hand: doubling for free or with cards, here or in a higher room.
 */
function offerStarts(free: number, cards: number): void {
  const room = { gameid: 1001, personnum: 4, mincoins: 100, maxcoins: -1, playId: 1, roomlve: 1, itemuse: [104, 1, 1] };
  // Room 1 keeps its names and `noless` from `openTable` and only gains the fields of `room`. Room
  // 2 is new and needs a name of its own.
  Object.assign(D.roomRule, { 1: { ...D.roomRule[1], ...room }, 2: { ...room, roomid: 2, rulename: '大众麻将' } });
  D.gameRule = { 1: { ruleid: 1, gameid: 1001, roomid: [1, 2], rulename: '大众麻将' } };
  // Well above the `mincoins` of 100 in both rooms.
  me().gold_bean = 20_000;
  Object.assign(hub.doubleCardHelper, {
    canshowDoubleCard: async (onResult: (isAllowed: boolean, hands: number) => void) => onResult(true, 20),
    getDoubleUnLockInfo: async () => ({ ex_tm: clock.now(), tm: free, total_tm: 5 }),
    getInfiniteInfo: async () => null,
  });

  Object.assign(D.itemList, { 104: { itemId: 104, itemName: '加倍卡' } });
  hub.userBagManager.getValidItemCountById = (id) => (id === common.OPT_REFLASH_SITE ? cards : 0);
}

export const shots = {
  /** Everything that a row of the settlement can contain. */
  settlement: async () => {
    await openTable();
    setSession({ myUid: 500001 });
    // `defineProperty` works even if `danOnOff` is a getter without a setter, where an assignment
    // would throw.
    Object.defineProperty(hub.danManager, 'danOnOff', { value: true });
    D.VQrankgame = { [globalData.gameID]: {} };
    // Each rank needs 500 points. The step below from 420 points in rank 2 to 40 in rank 3 thus
    // stands for a gain of 120: 80 complete rank 2, and 40 are left over.
    D.VQrankConfig = Object.fromEntries(
      [1, 2, 3].map((Id) => [Id, { Id, danLV: 1, danName: '雀徒', danIcon3: 'rank-1-bronze', needScore: 500 }]),
    ) as any;
    for (const [at, level] of [3, 0, 9, 1].entries()) hub.userManager.getLocalUserData(500001 + at).vip_level = level;

    const data = tableData(mjDataBase);
    // The winners have to be the seats with a text and a positive score below.
    data.huSites = [0, 2];

    const texts = ['清一色 自摸 杠上开花:24倍', '', '平胡:1倍', ''];
    const scoreArr = texts.map((strContent, pSite) => ({ pSite, strContent, fennumber: 0, fenArr: [] }));
    data.currSuanfen302 = { zhuangSite: 0, playerNum: 4, scoreArr, showtime: 0 };

    // The scores add up to 0, as 12,400 + 1200 = 9000 + 4600. Seat 1 loses exactly the 9000 with
    // which it started.
    const scores = [12_400, -9000, 1200, -4600];
    const place = { old_rank: 0, cur_rank: 0, change_exp: 0 };

    offerStarts(0, 2);
    await openForm('uiGamediss', () => {}, {
      players: scores.map((real_score, at) => ({ ...player(at), real_score, is_double: at ? 0 : 1 })),
      is_last_ju: 0,
      new_grade_info: { 500001: { old_dan_id: 2, old_score: 420, cur_dan_id: 3, cur_score: 40, ...place } },
    });
  },
  doubleStart: async () => {
    await openTable(emptyBoard());
    offerStarts(3, 2);
    const form = (await openForm('uigameDoubleStart'))!;
    form.setData(1);
  },
  doubleStartCards: async () => {
    await openTable(emptyBoard());
    // With no free doublings left, unlike the 3 of 5 in `doubleStart`.
    offerStarts(0, 2);
    const form = (await openForm('uigameDoubleStart'))!;
    form.setData(1);
  },
  /**
   * The player has too few cards that double the score. The window offers to buy the missing ones, or a bundle or a
   * weekly card instead.
   */
  doubleStartBuy: async () => {
    await openTable(emptyBoard());

    const goods = { currency: 1, goods_reward: 1, goods_nums: 1 };
    Object.assign(D.shopGoods, {
      9001: {
        ...goods,
        goods_id: 9001,
        goods_name: '加倍礼包',
        goods_price: 60,
        dash_price: 90,
        goods_icon: 'art://item-lucky-bag-red',
      },
      9002: {
        ...goods,
        goods_id: 9002,
        goods_name: '加倍周卡',
        goods_price: 120,
        goods_icon: 'art://item-card-double',
      },
    });

    // Each `shop_id` has to be a key of `D.shopGoods` above.
    const double_cards = [
      { shop_id: 9001, item_id: 1 },
      { shop_id: 9002, item_id: 112 },
    ];
    // `act_data` is itself JSON text inside the object, so the cards are turned into a string
    // first.
    const detail = { act_id: 1, act_type: 84, act_data: JSON.stringify({ double_cards }) };
    hub.activityManager.getActivityDetailInfo = async () => detail as never;

    const tip = (await openForm('uigameDoubleStartBuyTip')) as any;
    tip.setMessage('你的加倍卡不够了,本局是否消耗20钻石，获得2张加倍卡并立即使用。');
    tip.setBuyNum(20);
  },
  insurance: async () => {
    await openTable();
    await openForm('uigameBaoPeiUseTip', -1850);
  },
  /** The settlement after a hand in which the player has won a key. Three of these keys open a special room. */
  beastBall: async () => {
    await openTable();
    offerStarts(0, 2);
    // The id 911 links the loot, the room's key, the item's name and icon, and the `ball_id` of
    // the win below. It has to be the same in all of them.
    D.godBeastItem = { 1: { lootItemId: 911 } };
    D.godBeastRoom = { 2001: { roomid: 2001, keyItemId: 911, keyItemNum: 3 } };
    Object.assign(D.itemList, { 911: { itemId: 911, itemName: '钥匙', itemIcon: 'art://item-key' } });
    setSession({ myUid: 500001 });
    hub.shenshouService = { getShenshouRoomList: async () => null } as never;
    tableData(mjDataBase).start_ball_num = 1;
    // Opened before the settlement and left open, because `beastHand` later fetches this form as
    // one that is already loaded.
    await openForm('UiGameMain');

    // By seat: seat 0 has seat 2 as its target, and seat 2 is the anchor. The scores below run
    // 300, 100, -100, -300.
    const hunt = [{ target: 500003 }, {}, { is_anchor: 1 }, {}];
    const form = (await openForm('uiGamediss', () => {}, {
      players: [0, 1, 2, 3].map((at) => ({ ...player(at), real_score: 300 - 200 * at, ...hunt[at] })),
      is_last_ju: 0,
    }))!;
    // Continues from `start_ball_num`: 1 key before the hand and 1 won make 2. The limit of 3
    // equals the room's `keyItemNum`, so one key is still missing.
    const won = { room_id: 2001, ball_id: 911, change_num: 1, ball_num: 2, limit_num: 3 };

    tableData(mjDataBase).ballrecordData = won;
    await form.ball.flyIn();
  },
  /** The table during the next hand. It shows how many keys for the special room (see `beastBall`) the player has. */
  beastHand: async () => {
    await shots.beastBall();
    hub.uiManager.HideFrm('uiGamediss');
    tableData(mjDataBase).start_ball_num = 1;
    await hub.uiManager.get_loaded_ui('UiGameMain')!.ball.refresh({ countsLastHand: true });
  },
  insuranceCards: async () => {
    await openTable();
    const tip = await openForm('uigameBaoPeiCardBuyTip');
    (tip as any).setMessage(
      '你的钻石不够了, 是否花费6元充值60钻石？\n充值成功以后将会消耗40钻石，获得8张保赔卡并立即使用？',
    );
  },
  deskRecord: async () => {
    await openTable();

    // One row for each hand, with the scores in the order of `user_list`. Every row adds up to 0.
    const hands = [
      [-50, 150, -50, -50],
      [0, 0, 0, 0],
      [12800, -12000, -400, -400],
    ];

    const score_list = hands.map((hand) => hand.map((score) => ({ score })));
    // The last uid isn't one of those that `openTable` seats, so this player's name can't come
    // from `deskPlayers`.
    await openForm('uiGameGoldRecord', { ret: 1, user_list: [500001, 500002, 500003, 100777], score_list });
  },
  knockedOut: async () => {
    await openTable();
    await openForm('uigameHitFly');
    await openForm('uiGameGoldReady', 3);
    await openForm('uiGamegoldflytip', 1, 0);
    await openForm('uiGamegoldflytip', 0, 0);
    await openForm('uiGamegoldflytip', 2, 1);
  },
  profit: async () => {
    await openTable();
    D.accountLevel = { 1: { level: 1, exp: 0 }, 2: { level: 2, exp: 100 }, 3: { level: 3, exp: 300 } };
    globalData.clearProfitData();

    // Records 11 hands, from 40 to 240 points. Level 2 begins with the fourth hand, at 100 points,
    // and level 3 would need 300. An item is added at 60, 120, 180 and 240, which makes 4 × 2 = 8.
    for (let exp = 40; exp <= 240; exp += 20) {
      const gain = { account_exp: 20, final_account_exp: exp, final_account_level: exp < 100 ? 1 : 2 };
      recordHandProfit(gain, exp % 40 === 0, exp % 60 ? null : { desk_id: 0, type: 0, num: 2 });
    }

    await openForm('uigameProfit');
  },
};
