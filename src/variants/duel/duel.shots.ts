/*
 * Builds example screens of the two-player table for screenshots, without a server. Most of the
 * work is in one function that fills the global session, the room configuration and a late board
 * and then opens the main forms; each shot calls it first and adds its own window or data on top.
 * The order matters, because forms and badges draw from that global state.
 */
import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { setSession } from '../../demo/setSession.ts';
import { openForm } from '../../demo/shots.ts';
import { app } from '../../engine/app.ts';
import { hub } from '../../hub.ts';
import { emptyBoard } from '../../table/board/Board.ts';
import { tiles, tileValues } from '../../table/board/notation.ts';
import { GameDesk } from '../../table/desk/GameDesk.ts';
import { showBoard } from '../../table/exampleTable.ts';
import { UI_NAME } from '../../ui/UI_NAME.ts';
import { duelData } from './duelData.ts';
import { messages } from './messages.ts';
import { duelSteps } from './steps.ts';
import table from './table.ts';

/** Late in a hand: the player has declared a ready hand and sees the opponent's tiles. */
function lateBoard() {
  const board = emptyBoard(2);
  // The cast tells the compiler that both seats exist, which indexing alone wouldn't.
  const [own, other] = board.seats as [(typeof board.seats)[0], (typeof board.seats)[0]];

  // 13 tiles in the hand and one drawn, so it is this player's turn to discard. A declaration of 0
  // still counts as declared.
  Object.assign(own, { hand: tiles('23456789万 中中中 东东'), drawn: tiles('4万'), declared: 0 });
  Object.assign(own, { discards: tiles('发西北南白 3659万 东发北'), rows: { flowers: tiles('春梅秋兰') } });
  Object.assign(other, {
    hand: tiles('南南西西 123万 3568万 白白'),
    discards: tiles('1万 北北发 7万 2万 东发西 9万 南白 8万 北'),
  });

  Object.assign(other, { rows: { flowers: tiles('夏竹') } });
  // The opponent's tiles are visible only because the player has declared.
  for (const tile of other.hand) tile.facing = 'up';
  board.wall = 18;

  return board;
}

async function showDuel(): Promise<duelData> {
  const data = new duelData();
  await showBoard(lateBoard());
  // The data gets a board of its own, separate from the one drawn above. With a multiplier of 2
  // and a maximum of 4, the player's badge reads ×2 without the red of the highest one.
  Object.assign(data, { board: lateBoard(), currBaopaiArr: tileValues('中'), multiples: [2, 1], mostOf: 4 });

  const names = ['小麻雀', '清一色的陈师傅'];
  // Seat 0 gets uid 500001, which the session below names as the player's own.
  const deskPlayers = names.map((nick, site) => ({ uid: 500001 + site, site, score: 9000, nick, head: '' }));

  setSession({ gameID: 4040, gameData: data, myUid: 500001, deskPlayers, goldSiteID: 1 });
  // The table defines where the opponent's portrait is.
  globalData.getMjconfig()!.table = table;
  D.roomRule = { 1: { rulename: '二人麻将', roomname: '新手场', ruletype: 0 } } as any;
  // Has to follow the assignment of the table, whose places decide where things go.
  app.scene.root.componentBelow(GameDesk)!.align();
  for (const name of ['UiGameMain', 'UiGameUser'] as const) await openForm(name);

  return data;
}

async function offerWin(): Promise<void> {
  // Registers this table's panel under the general name, as the table itself does when it replaces
  // forms.
  Object.assign(UI_NAME, { UiGameOper: 'UiGameErrenmjOper' });
  const panel = (await hub.uiManager.getUiFrmPromise('UiGameErrenmjOper'))!;
  const option = (operCode: number) => ({ operCode, flgAuto: 0, paiNum: 1, paiArr: [{ paiVal: 24, paiflg: 0 }] });
  panel.ask_oper_select([206, 271, 208, 204, 250].map(option), () => {});
}

export const shots = {
  duel: async () => void (await showDuel()),
  /** The opponent is deciding whether to double. */
  duelDoubt: async () => {
    await showDuel();
    // The step gets no client, so this shot works only as long as the step doesn't use it.
    duelSteps[messages.OPT_TIP_ERRENMJ]!.play!(null!, { pSite: 1 });
  },
  /** The window that shows how the winning hand was scored. */
  duelResult: async () => {
    const data = await showDuel();
    const fans = { 字一色: 88, 杠上开花: 4, 报听: 2, 自摸: 1, 宝牌: 6, 花牌: 4 };

    data.isOver = true;
    // The last three entries have no name: the player's doublings, the opponent's, and the sum of
    // the patterns, here 88 + 4 + 2 + 1 + 6 + 4 = 105.
    data.record = {
      husite: 0,
      buhuaArr: tileValues('春梅秋兰').map((paiVal) => ({ paiVal, paiflg: 0 })),
      hunameArr: [
        ...Object.entries(fans).map(([huname, fan]) => ({ huname, fan })),
        ...[4, 1, 105].map((fan) => ({ huname: '', fan })),
      ],
      scoreArr: [{ strContent: '字一色:200倍' }],
    } as unknown as NonNullable<duelData['record']>;

    const form = await hub.uiManager.getUiFrmPromise('UiGameErrenmjResult');
    form!.show();
  },
  /** The player holds the button that shows which tiles each of the two hands is waiting for. */
  duelWaits: async () => {
    await showDuel();
    await offerWin();

    const side = await hub.uiManager.getUiFrmPromise('uiGameErrenmjBtns');
    side!.show();
    side!.setbtntingState(true);

    // The position of a tile serves as the number left, so "147万" shows 0, 1 and 2 remaining
    // tiles.
    const waits = (text: string) =>
      tileValues(text).map((paiVal, at) => ({ paiVal, leavenum: at, paiflg: 0, paiBeiShu: 30 }));
    const form = await hub.uiManager.getUiFrmPromise('uiGameErrenmjTingpai');
    form!.show([
      { site: 0, tingnum: 3, tingArr: waits('147万') },
      { site: 1, tingnum: 2, tingArr: waits('南西') },
    ]);
  },
  duelOper: async () => {
    const data = await showDuel();
    // Set before the panel asks, because a win button has no note while the amount is 0.
    data.worth = 62_500;
    await offerWin();
  },
  /** The treasure window in a divine-beast room, after the second of three hands. */
  beastTreasure: async () => {
    const data = await showDuel();
    D.godBeastRoom = {
      2001: { roomid: 2001, roomname: '玄武宝藏', ticketsType: [0, 0, 2], ticketsCounts: [0, 0, 20] },
    } as any;
    Object.assign(data, { isOver: true, record: { husite: 0, scoreArr: [{ strContent: '混一色:200倍' }] } });

    const run = { room_id: 2001, ju: 2, ju_limit: 3, total_score: 86_500, cur_score: 30_000 };
    // Keeps the window from asking a hall that isn't there.
    hub.shenshouService.getShenshouRoomList = async () => null;

    const form = await hub.uiManager.getUiFrmPromise('uiGameshennbzdiss');
    form!.show({ ...run, single_type: 0, single_cost: 0, multi_n: 2, multi_cost: 30 });
  },
};
