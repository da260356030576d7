/*
 * Prepares scenes of the table with animals for screenshots. A scene usually starts from
 * lateBoard, which showZodiac puts on the desk together with treasures, stars, anger and players;
 * then a window is opened and filled with example data. Session, D and hub are shared, so the
 * windows must be opened after showZodiac has stored the hand there. Calls that play an animation
 * are often not awaited, so the scene is ready while it is still showing.
 */
import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { setSession } from '../../demo/setSession.ts';
import { openForm } from '../../demo/shots.ts';
import { app } from '../../engine/app.ts';
import { hub } from '../../hub.ts';
import type { Board } from '../../table/board/Board.ts';
import { tiles, tileValues } from '../../table/board/notation.ts';
import type { Option } from '../../table/client/offer.ts';
import { GameDesk } from '../../table/desk/GameDesk.ts';
import { createExampleBoard, showBoard } from '../../table/exampleTable.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Table } from '../../table/table.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { CODE } from './codes.ts';
import { zodiacData } from './zodiacData.ts';

const ANIMALS = 4146;

/** Returns a board late in a hand: all players have already won, and the user has drawn three tiles at once. */
function lateBoard(): Board {
  const board = createExampleBoard();
  const [ownSeat, right, across, left] = board.seats as [any, any, any, any];

  // The hand has 13 tiles without melds, and the three drawn ones come on top of them.
  Object.assign(ownSeat, { hand: tiles('鼠鼠鼠牛牛牛 234567筒 虎'), drawn: tiles('虎龙 5筒'), melds: [] });
  ownSeat.rows = { won: tiles('虎虎'), flowers: tiles('春梅'), bao: tiles('元宝') };
  Object.assign(right, { hand: tiles('猴猴猴鸡鸡鸡 123筒 马'), declared: 0, melds: [] });
  for (const tile of right.hand) tile.facing = 'up';
  // The rows are created anew for each seat, so that no two seats share tile objects.
  for (const seat of [right, across, left])
    seat.rows = { won: tiles('龙 5筒 羊狗'), flowers: tiles('夏菊'), bao: tiles('宝') };

  return board;
}

/** Shows a table with animals on its tiles, including the windows and marks that only this game has. */
async function showZodiac(board: Board, prepare: (data: zodiacData) => void = () => {}): Promise<zodiacData> {
  const { default: table } = (await import('./animals.ts')) as { default: Table };
  setSession({ gameID: ANIMALS });
  // The table must be in the configuration before the board is shown, because this is where the
  // table of the current game is looked up.
  globalData.getMjconfig(ANIMALS)!.table = table;

  const data = new zodiacData();
  // The desk is first built with plain data. Both data objects get the same board, so the tiles
  // stay the same when the session changes to zodiacData below.
  await showBoard(board, (plain) => Object.assign(plain, { board }));
  // The values cover different badges: stars worth 16 are sky blue, 48 violet and 6 jade, while 0
  // gives no badge. Anger is different: seat 2 still shows it at 0.
  Object.assign(data, {
    board,
    treasures: [4, 0, 2, 0],
    treasureKinds: [1, 0, 2, 0],
    starWorth: [16, 0, 48, 6],
    anger: [50, 25, 0, 75],
  });

  data.stars = [{ stars: tileValues('鼠牛虎龙鸡'), maps: [1, 4] }];
  // Runs before the data enters the session, so the desk and the windows only see the finished
  // hand.
  prepare(data);
  setSession({ gameData: data });
  // Lays the tiles out again, now that the session holds zodiacData with its own places for
  // flowers, treasures and won tiles.
  app.scene.root.componentBelow(GameDesk)!.align();

  const players = ['我', '清风明月', '山高水长', '一路繁花'];
  // The user at seat 0 has uid 1. Scenes that set myUid or list players by user_id rely on this
  // offset of 1.
  setSession({ deskPlayers: players.map((nick, site) => ({ uid: 1 + site, site, nick, score: 123_456 })) });

  const seats = await hub.uiManager.getUiFrmPromise('UiGameUser');
  seats!.show();
  seats!.showMarks();

  return data;
}

function nameHands(data: zodiacData): void {
  const texts = ['七对 自摸:16倍', '平胡:2倍', '', '肖一色 自摸:64倍'];
  const scoreArr = texts.map((strContent, pSite) => ({ pSite, strContent, fennumber: 0, fenArr: [] }));
  data.wonWith = tiles('虎虎?狗');
  // Seat 2 has no text above and no won tiles here, so resultWords counts 0 wins and shows 未胡牌 for
  // it.
  data.board.seats[2]!.rows.won = [];
  data.currSuanfen302 = { zhuangSite: 0, playerNum: 4, scoreArr, showtime: 0 };
}

/** Keeps a window open for the screenshot, even if it would normally close automatically. */
const keepOpen = <Form extends object>(form: Form): Form => Object.assign(form, { hide: () => {} });

const option = (operCode: number, text = '', flgAuto = 0): Option => ({
  operCode,
  flgAuto,
  paiNum: 1,
  paiArr: tileValues(text).map((paiVal) => ({ paiVal, paiflg: 0 })),
});

/** Shows the tiles that a ready hand waits for, and the buttons next to the table. */
async function showReady(text: string): Promise<void> {
  // Room 1 gets a highest multiple of 64, and the next line makes it the current room. reachesCap
  // needs both.
  D.roomRule = { ...D.roomRule, 1: { ceilingmultiple: 64 } as never };
  setSession({ goldSiteID: 1 });

  const data = await showZodiac(lateBoard());
  // The multiples run 4, 8, 16, 32, 64 and then start over, while the tiles left run from 0 to 4.
  // So the fifth tile reaches the maximum of 64, and the first has no copies left.
  const waits = tileValues(text).map((paiVal, at) => ({
    paiVal,
    paiflg: 0,
    leavenum: at % 5,
    paiBeiShu: 4 << (at % 5),
  }));
  data.canHuArr = { chuPai: 0, tingcnt: waits.length, paiArr: waits };

  const form = await hub.uiManager.getUiFrmPromise('uigame12xzting' as 'uiGameting');
  form!.show();
  form!.setbtn_ting(true);
  // The list behind the button uses canHuArr, the one for a discard uses tingArr. Both get the
  // same tiles, so that either way of opening the list shows them.
  data.tingArr.set(1, data.canHuArr);
  form!.click_tingByval(1);
  showForm('uigame12xzBtns');
  showForm('uigamehzxlBtns');
}

export const shots = {
  zodiacTable: () => showZodiac(lateBoard()),
  zodiacOffer: async () => {
    D.roomRule = { ...D.roomRule, 1: { ceilingmultiple: 64 } as never };
    setSession({ goldSiteID: 1 });
    // Equals the room's maximum of 64, so the note above the win button has both 封顶 and 64倍. No
    // coins are set; otherwise their amount would replace the multiple. The button for anger has
    // no note.
    await showZodiac(lateBoard(), (data) => Object.assign(data, { worth: { beishu: 64 } }));

    const form = await hub.uiManager.getUiFrmPromise('uiGame12xzOper' as 'UiGameOper');
    form!.ask_oper_select(
      [
        option(Opt_Enum_MJ.OPT_GUO),
        option(Opt_Enum_MJ.OPT_AGANG, '鼠鼠鼠鼠'),
        option(Opt_Enum_MJ.OPT_AGANG, '牛牛牛牛'),
        option(Opt_Enum_MJ.OPT_PENG, '虎虎虎'),
        option(CODE.ANGER, '虎'),
        option(Opt_Enum_MJ.OPT_HU, '虎'),
      ],
      () => {},
    );
  },
  zodiacFlip: async () => {
    await showZodiac(lateBoard());
    const form = await hub.uiManager.getUiFrmPromise('uiGame12xzOper' as 'UiGameOper');
    // The entry isn't a tile but the number of the stage, so it is written as a plain number.
    // Stage 2 selects the second image in STAGE_ARTS.
    form!.ask_oper_select([{ ...option(CODE.FLIP_FIRST), paiArr: [{ paiVal: 2, paiflg: 0 }] }], () => {});
  },
  zodiacCards: async () => {
    await showZodiac(lateBoard());
    const form = await hub.uiManager.getUiFrmPromise('uigame12xzAngerSelect');
    form!.show();
    // keepOpen changes the form itself and returns it, so the later call of reveal can't close the
    // window either.
    keepOpen(form!).offer(3, null);
    await form!.wait(0.6);
    void form!.reveal(1, [2, 5, 3]);
  },
  zodiacFate: async () => {
    await showZodiac(lateBoard());
    const form = await hub.uiManager.getUiFrmPromise('uigamedbxlTMSelect');
    form!.show();
    void form!.offerTiles(tileValues('5筒 虎龙鸡'), () => {});
  },
  zodiacStars: async () => {
    await showZodiac(lateBoard());
    const form = await hub.uiManager.getUiFrmPromise('uigame12xzStarSign');
    form!.show(0);
  },
  zodiacAdvice: async () => {
    await showZodiac(lateBoard(), (data) => {
      const rest = tileValues('鼠鼠牛牛虎虎兔 2246筒 龙龙');
      // With just one recommended kind, its range and the player's tiles can be given too. The
      // number 23 must match pxid in the texts below, which is how the kind gets its title.
      Object.assign(data, { advice: { kinds: [23], range: [16, 64], triplets: [], rest } });
    });
    D.gameInfo = { ...D.gameInfo, [ANIMALS]: { rule_url_new: 'rules' } as never };

    const info = [{ pxid: 23, title: '七对 4倍', des: '七个对子，没有碰和杠。' }];
    // Replaced before the window opens, so that the texts come from this example instead of being
    // loaded.
    Object.assign(hub.remoteAssetsHelper, { load_res: async () => ({ demo: { info } }) });
    showForm('uigame12xzBtns');

    const form = await hub.uiManager.getUiFrmPromise('uigame12xzTuiJian');
    form!.show();
  },
  zodiacReady: () => showReady('鼠虎 258筒'),
  zodiacReadyFlowers: () => showReady('春 鼠牛虎兔龙蛇 23568筒'),
  zodiacSums: async () => {
    await showZodiac(lateBoard(), (data) => Object.assign(data, { bells: [0, 1, 0, 0] }));
    setSession({ myUid: 1, goldSiteID: 1 });
    D.roomRule = { 1: { ruletype: 0, noless: [906, 0, 200, 60] } } as never;

    const form = await hub.uiManager.getUiFrmPromise('uigame12xzHuType' as 'uigamegoldscore');
    form!.show();

    // The sums add up to 0, as the losers pay what the winners get. The bell belongs to seat 1,
    // which pays 3200.
    const sums = [-8800, -3200, 6400, 5600];
    const players = sums.map((real_score, at) => ({ user_id: 1 + at, real_score }));
    void keepOpen(form!).showScore({ desk_id: 1, is_over: 0, extradata: '', players });
  },
  /** During a game, neither this window nor the next one opens, because the game uses the common windows instead. */
  zodiacOverview: async () => {
    await showZodiac(lateBoard(), nameHands);
    await openForm('UiGamesexzResult');
  },
  zodiacEnd: async () => {
    const data = await showZodiac(lateBoard(), nameHands);
    setSession({ myUid: 1, goldSiteID: 1 });
    D.roomRule = { 1: { ruletype: 0, noless: [906, 0, 200, 60] } } as never;
    D.itemList = { 906: { itemId: 906, itemIcon: 'art://item-card-shield' } } as never;

    // The amounts are listed by seat, and so are the words, separated by commas. Here the second
    // seat gains 150 from three payments of 50, and its part of the text names the reason.
    data.analysis_Details([-50, 150, -50, -50], ',刮风;1;0,,');
    data.analysis_Details([2400, -800, -800, -800], '自摸 七对;16;1,,,');
    data.analysis_Details([100, -100, 0, 0], '接炮;2;1,,,');
    data.analysis_Details([-3200, 100, 0, 3100], ',接炮;2;1,,接炮 肖一色;62;1');
    data.analysis_Details([-50, 250, -250, 50], ',查大叫;5;3,,查大叫;1;3');

    // These are the totals of the entries above. For seat 0: -50 + 2400 + 100 - 3200 - 50 = -800.
    // If an entry changes, the sums must change with it, or the details contradict the settlement.
    const sums = [-800, -400, -1100, 2300];
    const players = sums.map((real_score, at) => ({ user_id: 1 + at, real_score, init_score: 9000, is_double: 0 }));
    await openForm('uiGame12xzdiss', () => {}, { players, is_last_ju: 0 });
  },
  zodiacStage: async () => {
    await showZodiac(lateBoard());
    const form = await hub.uiManager.getUiFrmPromise('uigame12xzJrjd');
    form!.show();
    void keepOpen(form!).play_ani(null, 3);
  },
  zodiacPhase: async () => {
    await showZodiac(lateBoard());
    const form = await hub.uiManager.getUiFrmPromise('uigame12xzJssk');
    form!.show();
    void keepOpen(form!).play_ani();
  },
};
