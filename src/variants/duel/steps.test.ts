/*
 * Runs single steps of the two-player game against a small fake client and compares what they
 * leave behind. The fakes write answers, tips and highlighted seats into shared arrays, which are
 * emptied before each test. Play handlers are called directly to check what the player sees or
 * sends, and change handlers to check the board. Two tests skip the steps and ask the game's data
 * for its tile marks.
 */
import { beforeEach, expect, test } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import { emptyBoard } from '../../table/board/Board.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { OpenOffer } from '../../table/client/offer.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { duelData } from './duelData.ts';
import { messages } from './messages.ts';
import { duelSteps } from './steps.ts';

let client: mjClientBase;
let sent: unknown[];
let tips: string[];
let highlighted: Seat[];

beforeEach(() => {
  [sent, tips, highlighted] = [[], [], []];
  // The limit tip is shown only for the player's own seat, so the offers below, made to seat 0,
  // need this seat.
  setSession({ mySite: 0, bfID: 1 });

  const tip = { show: (words: string) => void tips.push(words) };
  // Only the tip window exists here; a callback for any other window is never run.
  const getUiFrm = (name: string, use: (form: typeof tip) => void) => void (name === 'uiGametips' && use(tip));

  hub.uiManager = { HideFrm: () => {}, getUiFrm } as never;
  client = {
    data: new duelData(),
    gameDesk: {
      deskLight_show: (seat: Seat) => void highlighted.push(seat),
      endChoice: () => {},
      deskLeftNum: { stopTimer: () => {} },
    },
    sendAnswer: (code: number, { paiArr }: { paiArr: number[] }) => void sent.push([code, paiArr]),
    steps: {},
    align: () => {},
  } as unknown as mjClientBase;
  Object.assign(client, { offer: new OpenOffer(client) });
});

function sendOffer(operCode: number, paiArr: { paiVal: number; paiflg: number }[]): void {
  duelSteps[messages.OPT_OPERLIST]!.play!(client, {
    pSite: 0,
    operIndex: 1,
    optArr: [{ operCode, flgAuto: 1, paiArr }],
  });
  // Leaves no offer open for the next call, as one test sends six in a row.
  client.offer.close();
}

test('flower tiles from the deal are laid aside automatically, before a move of the opponent can close the offer to do so', () => {
  sendOffer(
    Opt_Enum_MJ.OPT_BUHUA_DUO,
    [46, 49].map((paiVal) => ({ paiVal, paiflg: 0 })),
  );
  expect(sent).toEqual([[Opt_Enum_MJ.OPT_BUHUA_DUO, [46, 49]]]);
});

test('the light moves to a player who may claim a discard, because the table waits for them', () => {
  sendOffer(Opt_Enum_MJ.OPT_CHI, []);
  expect(highlighted).toEqual([0]);
});

test('the player is told why a win can no longer be doubled, even if the winning tile is a treasure tile', () => {
  // Flags from 5 up are reduced by 5 first, so 6 and 7 give the same reasons as 1 and 2, while 0
  // and 5 give none. That makes four tips from six offers.
  for (const paiflg of [0, 1, 2, 5, 6, 7]) sendOffer(Opt_Enum_MJ.OPT_HU, [{ paiVal: 21, paiflg }]);
  const reasons = ['已达加倍上限', '对家死听，已达加倍上限'];
  expect(tips).toEqual([...reasons, ...reasons]);
});

test('the last drawn tile of an opened hand is set apart, wherever it is in the message', () => {
  const board = emptyBoard(2);
  const seat = board.seats[1]!;
  const hidden = (count: number) => Array.from({ length: count }, () => ({ value: 0, flag: 0 }));
  Object.assign(seat, { hand: hidden(4), drawn: hidden(1) });

  // Tile 22 comes second, so a step that simply split off the last tile would set 24 apart
  // instead. Both 24s must stay in the hand.
  const handpaiArr = [21, 22, 23, 24, 24].map((paiVal) => ({ paiVal, paiflg: 0 }));
  duelSteps[messages.OPT_HANDPAI_ERRENMJ]!.change!(board, {
    pSite: 1,
    PaiNum: 5,
    handpaiArr,
    lastpai: 22,
    lastpaiflg: 0,
  });
  expect([seat.hand, seat.drawn].map((tiles) => tiles.map(({ value }) => value))).toEqual([[21, 23, 24, 24], [22]]);
});

test('a flower tile is shown with the other flowers even if it was never in the hand', () => {
  const board = emptyBoard(2);
  board.seats[0]!.hand = [{ value: 46, flag: 0 }];
  const paiArr = [46, 49].map((paiVal, at) => ({ paiVal, paiflg: 0, paiOwner: -at }));
  duelSteps[messages.OPT_BUHUA_DUO]!.change!(board, { pSite: 0, paiNum: 2, paiArr, flgReconn: 0 });
  expect([board.seats[0]!.hand, board.seats[0]!.rows.flowers!.map(({ value }) => value)]).toEqual([[], [46, 49]]);
});

test('only the first treasure tile is turned up, but all tiles that the server marks as treasures count', async () => {
  const shown: number[][] = [];
  const main = { show_laizi: async (values: number[]) => void shown.push(values) };

  hub.uiManager = { getUiFrmPromise: async () => main } as never;
  Object.assign(client.gameDesk, { wait: async () => {} });

  // Flags 5, 5 and 0 belong to tiles 21, 22 and 23: tile 23 is not stored, and only 21 is shown.
  const baopaiArr = [5, 5, 0].map((paiflg, at) => ({ paiVal: 21 + at, paiflg, paiOwner: 0 }));
  await duelSteps[messages.OPT_BAIPAI_ERRENMJ]!.play!(client, { baopaiArr });
  expect([shown, (client.data as duelData).currBaopaiArr]).toEqual([[[21]], [21, 22]]);
});

test('treasure tiles keep their mark outside the player’s hand, even if the server sends them without a flag', () => {
  const data = client.data as duelData;
  data.currBaopaiArr = [21];
  // Both flags are 0, so the mark can only come from the stored treasure values.
  const marks = [21, 22].map((value) => data.markOf({ value, flag: 0 }));
  expect(marks).toEqual(['bao', null]);
});

test('a treasure tile keeps its mark next to advice to discard it', () => {
  const data = client.data as duelData;
  const treasure = { value: 21, flag: 0 };
  data.board.seats[0]!.hand = [treasure, { value: 22, flag: 0 }];
  data.currBaopaiArr = [21];
  // The advice takes the tile's main mark, so the treasure mark has to come from the second
  // method.
  data.hand.ready = [21];
  expect([data.markOf(treasure, true), data.worthMarkOf(treasure)]).toEqual(['ting', 'bao']);
});

test('a drawn hand has no details, even if the server sends some', () => {
  // The first record has a winner and is stored, so the second one, with -1, must clear it rather
  // than merely be ignored.
  for (const husite of [0, -1]) duelSteps[messages.PIAOFEN]!.play!(client, { husite, scoreArr: [] });
  expect((client.data as duelData).record).toBeNull();
});
