/*
 * Checks how turn messages change the hints on the player's hand, the countdown and the open
 * offer. The handlers work on real table data, but the desk, the offer and the forms are fakes,
 * and all of them are rebuilt before each test. The order of calls within a test matters, because
 * the handlers compare a message with what earlier ones left in `data`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import { tiles, tileValues } from '../board/notation.ts';
import type { mjClientBase } from './mjClientBase.ts';
import { mjDataBase } from './mjDataBase.ts';
import { beginTurns, handleDiscard, handleDraw, updateReadyHand } from './turns.ts';

let data: mjDataBase;
let client: mjClientBase;
let shown: string[];

beforeEach(() => {
  shown = [];

  // `getUiFrm` hands out this object for every form name, so `shown` gets one entry per light over
  // the hand.
  const form = { show: () => {}, setbtn_ting: () => {}, show_wipes: () => shown.push('wipes') };
  hub.uiManager = { getUiFrm: (_: string, use: (form: object) => void) => use(form) } as never;
  data = new mjDataBase();
  // During a replay `showTurn` starts no countdown, so the faked desk can do without
  // `deskLeftNum`.
  setSession({ mySite: 0, bfID: 0, IsReplaying: true });

  const done = async () => {};
  const gameDesk = { deskLight_show: () => {}, on_oper_qipai: done, ask_oper_chupai: done };
  client = { data, gameDesk, offer: { close: () => {} }, align: () => {} } as unknown as mjClientBase;
});

/**
 * Simulates the message that lists the tiles (`waits`) for which `hand` waits after discarding `discard`, or as it is
 * if `discard` is empty.
 */
function receiveReady(hand: string, discard: string, waits: string): void {
  data.board.seats[0]!.hand = tiles(hand);
  const paiArr = tileValues(waits).map((paiVal) => ({ paiVal, leavenum: 3, paiflg: 0, paiBeiShu: 1 }));
  // Without a discard, `chuPai` is 0, the key under which `updateReadyHand` looks up the waits of
  // the hand as it is.
  const tingArr = waits ? [{ chuPai: tileValues(discard)[0] ?? 0, tingcnt: paiArr.length, paiArr }] : [];
  updateReadyHand(client, { site: 0, tingflag: Number(!!waits), CandachuNum: tingArr.length, tingArr });
}

test('a light passes over the hand when the tiles that it waits for have changed', () => {
  receiveReady('1234万', '', '14万');
  // With the surplus 9筒 the hand waits for nothing yet, so the remembered list stays and no light
  // passes.
  receiveReady('1234万 9筒', '9筒', '14万');
  expect(shown).toHaveLength(1);
  // The values are sorted before they are compared, so 41万 equals 14万.
  receiveReady('1234万', '', '41万');
  expect(shown).toHaveLength(1);
  receiveReady('2345万', '', '25万');
  expect(shown).toHaveLength(2);
  // A hand that isn't ready clears the remembered list, so the same waits are announced again
  // afterwards.
  receiveReady('1358万', '', '');
  receiveReady('2345万', '', '25万');
  expect(shown).toHaveLength(3);
});

test('the discard for the highest win isn’t one after which no tile for this win is left', () => {
  const optionFor = (discard: string, waits: [leavenum: number, paiBeiShu: number][]) => ({
    chuPai: tileValues(discard)[0]!,
    tingcnt: waits.length,
    paiArr: waits.map(([leavenum, paiBeiShu]) => ({ paiVal: 10, paiflg: 0, leavenum, paiBeiShu })),
  });
  const usedUp = optionFor('3条', [[0, 8]]);
  const partlyUsedUp = optionFor('5万', [
    [0, 8],
    [3, 1],
  ]);
  const possible = optionFor('7筒', [[1, 4]]);

  // The options score 0, 1 and 4, because a multiple of 8 with no tile left counts as 0.
  const tingArr = [usedUp, partlyUsedUp, possible];
  updateReadyHand(client, { site: 0, tingflag: 1, CandachuNum: tingArr.length, tingArr });
  expect(data.hand.biggest).toEqual(tileValues('7筒'));
});

test('a winner who plays on can still look up what their hand waits for while they hold a drawn tile', () => {
  // The fifth tile would normally empty `canHuArr`; a winner's entry in `huSites` keeps it filled.
  data.huSites = [0];
  receiveReady('1234万 9筒', '', '14万');
  expect(data.canHuArr?.paiArr).toHaveLength(2);
});

test('the list of tiles that the hand waits for is ignored if a player has won meanwhile', () => {
  data.isOver = true;
  receiveReady('1234万', '', '14万');
  expect([shown, data.isTing]).toEqual([[], false]);
});

test.each([0, 1])('after a discard, the countdown starts %i s lower than after a draw', async (less) => {
  const times: number[] = [];
  Object.assign(data, { lessAfterMove: less });
  Object.assign(client.gameDesk, { deskLeftNum: { startTimer: (seconds: number) => times.push(seconds) } });
  // The countdown starts only outside a replay.
  setSession({ IsReplaying: false });
  data.board.seats[1]!.drawn = tiles('5筒');
  await handleDraw(client, { pSite: 1, paiNum: 1, paiArr: [], showAni: 0 });
  await handleDiscard(client, { pSite: 1, paiNum: 1, paiArr: [], flgReconn: 0 });
  expect(times).toEqual([12, 12 - less]);
});

test('highlights tiles equal to the drawn one until a player has moved or the player touches another tile', async () => {
  const [drawn, other] = tiles('5筒 2条');
  const drawFor = (pSite: number) => handleDraw(client, { pSite, paiNum: 1, paiArr: [], showAni: 0 });

  data.board.seats[0]!.drawn = [drawn!];
  // The banker begins with an additional tile.
  beginTurns(client, { pSite: 0 });
  expect(data.hand.highlightedValue).toBe(drawn!.value);
  await drawFor(1);
  expect(data.hand.highlightedValue).toBe(0);
  await drawFor(0);
  expect(data.hand.highlightedValue).toBe(drawn!.value);
  // A discard passes on no drawn value, so the highlight goes even though the faked desk leaves
  // the tile in `drawn`.
  await handleDiscard(client, { pSite: 0, paiNum: 1, paiArr: [], flgReconn: 0 });
  expect(data.hand.highlightedValue).toBe(0);
  // A raised tile takes precedence over any draw.
  data.hand.raised = other!;
  await drawFor(1);
  expect(data.hand.highlightedValue).toBe(other!.value);
});

test('an offer to claim a discard closes when the next player draws', async () => {
  const close = vi.spyOn(client.offer, 'close');
  await handleDraw(client, { pSite: 1, paiNum: 1, paiArr: [], showAni: 0 });
  expect(close).toHaveBeenCalled();
});
