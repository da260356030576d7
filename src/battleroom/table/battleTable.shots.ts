/*
 * Sets up example scenes of the battle room's table, one for each entry of shots. An entry calls
 * openTable, which fills the session, loads the table and opens the main windows; most entries
 * then open one more window on top. Wins and payments are put into the battleData before the
 * window that shows them opens: fillWithWins mostly runs as the prepare callback, fillFlow on the
 * data that openTable returns.
 */
import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { setSession } from '../../demo/setSession.ts';
import { openForm } from '../../demo/shots.ts';
import { trackLoad } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { tiles } from '../../table/board/notation.ts';
import { createExampleBoard, showBoard } from '../../table/exampleTable.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { battleData } from './battleData.ts';
import type { BattleScores, Pay } from './payments.ts';

/** One item of each kind that takes effect without being chosen, such as insurance against a loss. */
const HELD = [100131, 100135, 100302, 100305].map((id) => ({ id, num: 3, endtime: 0 }));
const NAMES = ['小麻雀', '清一色的陈师傅', '阿福', '杠上开花'];
const ROOM = { name: '新手场', stake: 10, cap: 320 };

/** Seats four players at a battle room's table. */
async function openTable(prepare: (data: battleData) => void = () => {}, cards: number[] = []): Promise<battleData> {
  const data = new battleData();
  // One list of cards sets both fields, read forwards for redouble and backwards for upperlimit.
  // With [3, 0, 0, 2], seat 0 gets redouble 3 and upperlimit 2, and seat 3 gets them the other way
  // round.
  const players = NAMES.map((nick, site) => {
    return { id: 500001 + site, nick, gold: 1_284_000, redouble: cards[site] ?? 0, upperlimit: cards[3 - site] ?? 0 };
  });
  // battleData matches these players with those of the model by uid to find the coins on the
  // screen, so both lists must use the same uids.
  const deskPlayers = NAMES.map((nick, site) => ({ uid: 500001 + site, site, score: 1_284_000, nick, head: '' }));

  setSession({
    myUid: 500001,
    gameID: 4148,
    deskPlayers,
    entergame: { game_id: 4148, room_id: 1 },
    gameClient: { model: { players } },
  });

  hub.GameModel.role.backpack = HELD;
  Object.assign(D, { roomRule: {}, gameInfo: { 4148: { name: '红中血流' } } });

  const { default: table } = await trackLoad(import('./table.ts'));
  const config = globalData.getMjconfig(4148)!;

  config.table = table;
  config.Overload();
  await showBoard(
    createExampleBoard(),
    (own: battleData) => {
      // prepare runs after these defaults, so a scene can override them.
      own.room = ROOM;
      own.board.wild = [5];
      own.currZhuangSite = 1;
      prepare(own);
    },
    data,
  );
  for (const name of ['UiGameMain', 'UiGameUser', 'uigamebgbjgBtns'] as const) await openForm(name);

  return data;
}

/** Fills the table as if there had been many wins in the hand. */
function fillWithWins({ board, huSites }: battleData): void {
  const won = tiles('123456789条 123456789万 123456789筒 中');
  const discards = tiles('7筒 4条 2万 8筒 9条 1筒 5万 3条 6万 8万 2筒 7条 1万 9筒 5条 4筒');
  for (const [site, seat] of board.seats.entries()) {
    // The seats get 18, 29, 40 and 51 tiles, 138 in all. Steps of 7 through the 28 tiles of won
    // reach positions 0, 7, 14 and 21 and then repeat. Spreading makes a new object for each tile,
    // so no two places share one.
    const copies = Array.from({ length: 18 + 11 * site }, (_, at) => ({ ...won[(at * 7) % won.length]! }));
    seat.rows.won = copies;
    seat.discards = discards.map((tile) => ({ ...tile }));
    seat.givenUpSuit = (site % 3) + 1;
    huSites.push(site);
  }
}

/**
 * Amounts that aren't given are 0, so a scene names only those that it wants to show.
 */
const pay = (p_id: number, gold_num: number, details: Partial<Pay> = {}): Pay => ({
  p_id,
  gold_num,
  ioType: 0,
  extra_gold_double: 0,
  blessing_hit_gold: 0,
  criticalhit_gold: 0,
  criticalhit_value: 0,
  playouts_count: 0,
  criticalhit_goodsid: 0,
  playouts_gold: 0,
  playouts_goodsid: 0,
  ...details,
});

async function showScores(wins: BattleScores['wins'], pays: readonly Pay[]): Promise<void> {
  await openTable(fillWithWins, [3, 0, 0, 2]);

  const players = pays.map((own) => ({
    user_id: own.p_id,
    real_score: own.gold_num,
    cur_score: 1_284_000,
    pays: [own],
  }));
  const form = await hub.uiManager.getUiFrmPromise('uigamebgbjggoldscore');
  form!.show();

  const scores = { desk_id: 0, is_over: 0, extradata: '', players, wins };
  // The scores follow once showHuType has finished. Nothing waits for this chain, so the scene
  // counts as open while it's still running.
  void form!.showHuType(scores).then(() => form!.showScore(scores));
}

/**
 * An empty text gives an option without tiles, as for OPT_GUO.
 */
const option = (operCode: number, text: string) => {
  const paiArr = tiles(text).map(({ value: paiVal }) => ({ paiVal, paiflg: 0 }));
  return { operCode, flgAuto: 0, paiNum: paiArr.length, paiArr };
};

/**
 * The amounts are in seat order and add up to 0 in each entry. Split at its commas, a text has
 * four parts, as many as there are seats. The loop brings the list to 15 entries.
 */
function fillFlow(data: battleData): void {
  data.analysis_Details([-200, 200, 0, 0], '刮风;2;1,;0;1,,');
  data.analysis_Details([6400, -2100, -2100, -2200], '自摸(清一色 对对胡 三暗刻 门清 断幺九);64;1,,,');
  data.analysis_Details([-1_280_000, 640_000, 640_000, 0], ',胡(七对);4;1,胡(平胡);1;1,');
  for (let at = 0; at < 12; at++) data.analysis_Details([80, -80, 0, 0], '胡(平胡);8;1,,,');
}

export const shots = {
  battleTable: () => openTable(() => {}, [3, 4, 2, 3]),
  /** The table after about 140 wins. */
  battleFlood: () => openTable(fillWithWins),
  // The winner's 12,600 is three times 4200. The second player's own amount is 0, and their 4200
  // appears as playouts_gold with item 100131, which is also in the backpack.
  battleScores: () =>
    showScores(
      [{ site: 0, cTypes: [7] }],
      [
        pay(500001, 12_600, { extra_gold_double: 8000, criticalhit_gold: 1200, criticalhit_goodsid: 100136 }),
        pay(500002, 0, { playouts_gold: 4200, playouts_goodsid: 100131 }),
        pay(500003, -4200, { blessing_hit_gold: 1800 }),
        pay(500004, -4200),
      ],
    ),
  battleGreat: () => showScores([{ site: 0, cTypes: [16] }], [pay(500001, 12_600), pay(500002, -12_600)]),
  battleOffer: async () => {
    // canWin is set through prepare, so it's in place before the windows open.
    await openTable(({ hand }) => {
      hand.canWin = true;
    });

    const form = await hub.uiManager.getUiFrmPromise('UiGameOper');
    const { OPT_AGANG, JING_GANG, OPT_PENG, OPT_HU, OPT_GUO } = Opt_Enum_MJ;
    const offered = [option(OPT_AGANG, '3333条'), option(JING_GANG, '444万 中'), option(OPT_PENG, '555条')];
    form!.ask_oper_select([...offered, option(OPT_HU, '5条'), option(OPT_GUO, '')], () => {});
  },
  battleFlow: async () => {
    fillFlow(await openTable());
    await openForm('uigamebgbjgLiuShui');
  },
  battleResult: async () => {
    fillFlow(await openTable(fillWithWins));

    // The scores add up to 0. Seat 0 ends with 1,284,000 + 1,284,600 = 2,568,600 coins, while seat
    // 1 is shown with none left.
    const scores = [1_284_600, -640_000, -4600, -640_000];
    const golds = [2_568_600, 0, 1_279_400, 644_000];
    await openForm(
      'uiGamebgbjgdiss',
      scores.map((score, site) => ({ site, score, gold: golds[site]! })),
    );
  },
  battleOrder: async () => {
    await openTable(fillWithWins);
    await openForm('UiGamehzxlResult');
  },
  crazyHours: async () => {
    await openTable(fillWithWins);
    const form = await hub.uiManager.getUiFrmPromise('uigamebgbjgJssk');
    form!.show();
    // Not awaited, unlike in beginCrazyHours, so the scene is ready while the animation plays.
    void form!.play_ani();
  },
};
