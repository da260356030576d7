/*
 * Sets up named example views of the mahjong table, each built from the example board. An entry
 * prepares its data, either in the callback passed to `showBoard` or by changing shared objects
 * such as `settingHelper`, `D` and `hub`, and then shows the board. Those changes to shared
 * objects aren't undone here, so they outlast the entry that made them.
 */
import { D } from '../core/config/D.ts';
import { settingHelper } from '../core/records/SettingHelper.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { hub } from '../hub.ts';
import { COVERED_FLAG } from './board/Board.ts';
import { tiles } from './board/notation.ts';
import { createExampleBoard, meldFrom, showBoard } from './exampleTable.ts';
import { encodePaiData } from './players/bestHand.ts';
import { Opt_Enum_MJ } from './protocol/codes.ts';

export const shots = {
  table: () =>
    showBoard(createExampleBoard(), ({ hand, board }) => {
      hand.raised = board.seats[0]!.hand.at(-2)!;
      hand.ready = [10, 14];
      hand.most = [32];
      board.wild = [23];
    }),
  /** Four melds at each seat, which show who gave a tile for them. */
  tableGroups: () => {
    const board = createExampleBoard();
    for (const [site, seat] of board.seats.entries()) {
      // Counts on from the seat itself and wraps at 4: for seat 3, right is 0, opposite is 1 and
      // left is 2.
      const [right, opposite, left] = [1, 2, 3].map((offset) => (site + offset) % 4) as [number, number, number];
      seat.melds = [
        meldFrom(Opt_Enum_MJ.OPT_CHI, '345条', left, 1),
        meldFrom(Opt_Enum_MJ.OPT_MGANG, '9999筒', opposite),
        meldFrom(Opt_Enum_MJ.OPT_PENG, '发发发', right),
        {
          code: Opt_Enum_MJ.OPT_AGANG,
          tiles: tiles('6666万').map((tile, at) => (at < 3 ? { ...tile, flag: COVERED_FLAG } : tile)),
        },
      ];
      // Four melds leave one tile in the hand. Only seat 0 gets a real tile and a drawn one.
      seat.hand = site ? [{ value: 0, flag: 0 }] : tiles('4筒');
      seat.drawn = site ? [] : tiles('7筒');
    }

    return showBoard(board, ({ hand }) => Object.assign(hand, { ready: [35, 38], most: [38], biggest: [38] }));
  },
  /** The profile of another player, with their best hand and the items that can be thrown at them. */
  playerCard: async () => {
    await showBoard(createExampleBoard());

    // A complete hand: the kong counts as three tiles, which makes 14 with the 11 others. The
    // value in `lpaiVal`, 18, is also among those 11.
    const bestHand = {
      handspaiArr: [10, 10, 11, 12, 13, 14, 15, 16, 17, 18, 18].map((val) => ({ val, flg: 0 })),
      lpaiVal: 18,
      cpgArr: [{ operCode: Opt_Enum_MJ.OPT_AGANG, paiArr: [14, 14, 14, 14].map((val) => ({ val, flg: 10 })) }],
      txt: '清一色 自摸',
    };
    const history = [
      { rule_id: 403, total_count: 1288, win_rate: 2712, max_multiple: 32, pai_data: encodePaiData(bestHand) },
    ];
    // The prices run from 0 for item 170 to 4 for item 174, so that one item is free.
    const items = [170, 171, 172, 173, 174].map((goods_id) => ({ goods_id, dress_id: 0, real_price: goods_id - 170 }));

    // There is no server, so these functions return its responses.
    Object.assign(hub.userService, {
      getGameHistorical: async () => ({ ret: 1, data: history }),
      getUserExpression: async () => ({ data: items }),
    });

    const { gameID: gameid } = globalData;
    // Both rules belong to the current game, but the history above only has a record for 403.
    D.gameRule = {
      403: { ruleid: 403, rulename: '经典玩法', roomid: [], gameid },
      404: { ruleid: 404, rulename: '不洗牌', roomid: [], gameid },
    };

    const player = { name: '清风明月入怀来', gold_bean: 123_456, account_level: 12, vip_level: 3, city_grade: 5 };
    // Changes the user's record in place, before the form is shown for the same uid.
    Object.assign(hub.userManager.getLocalUserData(600_001), player);

    const form = await hub.uiManager.getUiFrmPromise('UiGameUserInfo');
    form!.show({ uid: 600_001 });
  },
  /** The example table with a table skin and other tiles. */
  tableDressed: async () => {
    Object.assign(settingHelper, { pai_select: 1, paimian_select: false });
    // Keeps the other dresses and adds one under id 1, the value that `eff_paizhuo` gets below.
    D.itemDress = { ...D.itemDress, 1: { dressPrefab: 'desk_Node_bamboo' } };
    hub.userManager.getLocalUserData(globalData.myUid).eff_paizhuo = 1;
    await showBoard(createExampleBoard());
  },
  tableRecoloured: async () => {
    Object.assign(settingHelper, { desk_select: 2, pai_select: 3 });
    await showBoard(createExampleBoard());
  },
};
