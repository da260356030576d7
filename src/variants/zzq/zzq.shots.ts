/*
 * Builds ready-made scenes of the game from invented data. `showMarket` is their common base: it
 * sets prices and session, creates data and client, fills the board and then lets the client draw
 * it. The shots change that board and align the client again, or open a window on top. Since
 * players, scores and board live in shared state, `showMarket` has to run before anything that
 * reads them.
 */
import { D } from '../../core/config/D.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { hub } from '../../hub.ts';
import { tileValues } from '../../table/board/notation.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';
import { MARKED, type MarketTile, MERGED } from './Market.ts';
import table from './table.ts';
import type { zzqClient } from './zzqClient.ts';

const tiles = (text: string, flag = 0): MarketTile[] => tileValues(text).map((value) => ({ value, flag }));
const NAMES = ['清风明月', '老王爱打牌', '江南烟雨', '一路向西'];
/**
 * The merged 2条 counts as a kong and replaces three tiles, so 14 - 3 = 11 plain tiles are needed.
 * The marked 白 completes a set with the other two, next to 345条, 123万 and the pair 中中.
 */
const OWN_HAND = [...tiles('白', MARKED), ...tiles('2条', MERGED), ...tiles('345条 123万 中中 白白')];

/** Shows the middle of a round, with a winning hand. */
function showMarket(hand = OWN_HAND): zzqClient {
  D.roomRule = { 1421: { rulename: '自走麻将', roomname: '新手场', roomticket: 10, roomrule: [] } as any };
  // `zzqData` reads the first row once, when it is constructed, so the prices have to be set
  // before the data is made.
  D.behaviorCost = {
    1: { id: 1, resetting: 1, buy1: 2, buy2: 4, extend1: 3, extend2: 5, sale1: 1, sale2: 2, sale3: 4 },
  };

  const data = table.makeData();
  const client = table.makeClient();

  // With any other desk state than `playing`, the client refuses moves and doesn't request the
  // last hands of players.
  setSession({
    gameID: 4119,
    goldSiteID: 1421,
    mySite: 0,
    pNumMax: 4,
    deskStateType: DeskState.playing,
    myUid: 600_000,
  });

  setSession({ gameClient: client, gameData: data, gameSound: table.makeVoice() });
  setSession({
    deskPlayers: NAMES.map((nick, site) => ({ uid: 600_000 + site, site, score: 12_800 * (site + 1), nick })),
  });

  const config = globalData.getMjconfig(4119)!;
  config.table = table;
  config.Overload();

  const { board } = data;
  Object.assign(board, { round: 2, rounds: 6, endsAt: globalData.getServerTime() + 31_000 });
  // Seat 1 gets the mark for being ready and seat 3 is out. The entry for seat 0 has no effect on
  // its mark, because the player's own comes from `market.isReady`.
  Object.assign(board, { ready: [false, true, false, false], out: [false, false, false, true] });
  Object.assign(board, { worth: { score: 2, huName: '平胡 合成×2', canHu: 1, score_1: 2 }, advice: ADVICE });
  // The market is changed in place because `moves` was constructed with this very object. A new
  // one would leave `moves` working on the old market.
  Object.assign(board.market, {
    crystals: 7,
    shop: [...tiles('中 5筒 8万 西 8条'), ...tiles('白', MARKED)],
    boxes: [...tiles('3万'), { value: 0, flag: 0 }, ...tiles('东')],
    hand,
  });

  table.fill(app.scene.root);
  client.load_game();
  showAndSetUp('UiGameUser', () => client.align());

  return client;
}

const toSentTiles = (hand: readonly MarketTile[]) =>
  hand.map(({ value: paiVal, flag: paiFlag }) => ({ paiVal, paiFlag }));
/**
 * `showMarket` can use this constant although it is declared further down, because it only runs
 * once a shot is called. `toSentTiles` has to come first, since it is needed while the module
 * loads.
 */
const ADVICE = {
  handInfos1: toSentTiles(tiles('123456789条 中中中 白白')),
  aGangInfos1: [],
  huName1: '混一色',
  huBei1: 2,
  handInfos2: toSentTiles(tiles('22335577条 99条 中中 白白')),
  aGangInfos2: [],
  huName2: '七对 混一色',
  huBei2: 8,
  haveTuiJian: 1,
};

function endRound(client: zzqClient): void {
  // The index is the seat. Seat 0 has 11 tiles here and a kong of 东 in `aGangInfos`, which
  // together count as 14.
  const hands = ['123条 345万 中中中 白白', '22335577条 99条 中中 白白', '1379万 258筒 东南西北 中发', '19万'];
  client.board.result = {
    playerInfos: hands.map((text, pSite) => ({
      pSite,
      handInfos: toSentTiles(tiles(text)),
      aGangInfos: pSite ? [] : toSentTiles(tiles('东')),
      score: [4, 8, 0, 0][pSite],
      huName: ['平胡', '七对', '', ''][pSite],
    })),
  } as any;
  client.align();
}
/**
 * Reads the players from the session, so call it after `showMarket`. The sums add up to 0, and the
 * ranks put seat 1 first in the result window, followed by seats 0, 2 and 3.
 */
const scores = (overrides: object = {}) =>
  globalData.deskPlayers.map(({ uid: user_id, score }, site) => ({
    user_id,
    cur_score: score,
    init_score: score,
    real_score: [40, 160, -80, -120][site]!,
    rank: [2, 1, 3, 4][site],
    is_kick: site === 3 ? 1 : 0,
    is_double: 0,
    ...overrides,
  }));

export const shots = {
  zzq: () => void showMarket(),
  /** The player can choose which four equal tiles to merge into one. The shop is locked. */
  zzqMerge: () => {
    const client = showMarket(tiles('2222345条 9999万 中中'));
    client.board.worth = null;
    client.board.market.isLocked = true;
    client.align();
    (client.market as any).signs.setMergesOpen(true);
  },
  /** Two kongs next to a winning hand. */
  zzqKongs: () => {
    // Each of the two groups replaces three tiles, so 14 - 6 = 8 tiles make a full hand.
    const client = showMarket(tiles('345条 999万 中中'));
    client.board.market.groups = tiles('1筒 东');
    client.align();
  },
  zzqGrant: () => {
    const client = showMarket([]);
    Object.assign(client.board, { worth: null, advice: null, round: 1 });
    client.board.market.hand = tiles('2222345条 123万 中中 白');
    void client.market.showGrant();
  },
  zzqMatch: async () => {
    showMarket([]);
    const form = await hub.uiManager.getUiFrmPromise('UiGameMatching');
    form!.show({ uids: [600_000], showType: 3 });
  },
  zzqStart: async () => {
    showMarket();
    (await hub.uiManager.getUiFrmPromise('uigameStartAction_zzq'))!.show('第2轮');
  },
  zzqResult: async () => {
    endRound(showMarket());
    const form = await hub.uiManager.getUiFrmPromise('zzqGameResult');
    form!.show({ desk_id: 1, is_over: 0, extradata: '', players: scores() });
  },
  zzqDiss: async () => {
    endRound(showMarket());
    const form = await hub.uiManager.getUiFrmPromise('uiGamediss');
    form!.show(() => {}, { players: scores(), is_last_ju: 1 });
  },
  zzqAdvice: async () => {
    showMarket();
    (await hub.uiManager.getUiFrmPromise('zzqGameTuiJian'))!.show(ADVICE as never);
  },
  zzqToast: async () => {
    showMarket();
    (await hub.uiManager.getUiFrmPromise('zzqToast'))!.show('背包已满，不能继续购买棋子了', 9);
  },
  zzqLast: () => {
    const client = showMarket();
    hub.uiManager.getUiFrm('UiGameUser', () =>
      client.market.showLastHand({
        playersite: 2,
        handNum: 14,
        handInfos: ADVICE.handInfos1,
        agNum: 0,
        aGangInfos: [],
      }),
    );
  },
};
