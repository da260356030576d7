/*
 * Plays at a table with the whole client and a local hall, and injects further messages through
 * the event manager as if the server had sent them. One client serves all tests, and they have to
 * run in order: the first one enters the room and waits for the deal, and the others use the forms
 * and the hand that are open by then. Tests that switch auto-play on or open a form therefore undo
 * this at the end. The test with the lost coins stops the desk for good, so those after it depend
 * on injected messages alone.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { MahjongDesk } from '../../../localhall/mahjong/MahjongDesk.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient, tableData } from '../../core/state/openTable.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { tileValues } from '../../table/board/notation.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { CODE } from './codes.ts';
import { dbxl } from './messages.ts';
import { zodiacData } from './zodiacData.ts';

const client = new WholeClient();
beforeAll(() => client.start());
afterAll(() => client.stop());

// Both messages are sent without a pause, so the choice arrives before the client has had time to
// show the offered tiles. They must still appear before they go away.
test('the last tiles of the wall are shown and disappear again, even if another player chooses one of them immediately', async () => {
  // Entering isn't awaited. The wait for the buttons of the dealt hand covers it and gets a much
  // higher limit than the other waits.
  void hub.deskManager.checkAndEnterGameByRoomId(1051);
  await client.until('the deal', () => hub.uiManager.get_loaded_ui('UiGameOper')?.node.active, 120);

  const areTilesShown = () => hub.uiManager.getUIVisible('uigamedbxlTMSelect');
  const receive = (id: number, message: object) => eventMananger.sendEvent(EventName.on_deal_gamemsg, id, message);

  receive(dbxl.FATE_OFFER, { pSite: (globalData.mySite + 1) % 4, num: 3, PaiVal: [10, 11, 12] });
  receive(dbxl.FATE, { PaiVal: 11 });
  // Without this wait, the next one would succeed at once, because the tiles aren't visible before
  // they have been opened either.
  await client.until('the tiles', areTilesShown, 10);
  await client.until('the table', () => !areTilesShown(), 10);
  expect(client.problems).toEqual([]);
});

test('after a reconnect before the first discard, the first advice on which hand to aim for opens automatically', async () => {
  const main = hub.uiManager.get_loaded_ui('UiGameMain')!;
  client.line.cut();
  await client.time.pass(5000);
  main.requestAutoPlay();
  await client.until('the advice', () => hub.uiManager.getUIVisible('uigame12xzTuiJian'), 30);
  // Ends the auto-play requested above, so that it doesn't go on playing during the next tests.
  UIEventListener.Get(main.btn_cancle).click();
  await client.time.pass(300);
});

// The player at this client wins on the first and the third tile, and the opposite player on the
// third. Two announcements are expected rather than three: one for view 0, the own seat, and one
// for view 2.
test('announces every player who wins on tiles that were turned over together', async () => {
  const announce = vi.spyOn(hub.uiManager.get_loaded_ui('UiGameMain')!, 'show_oper');
  const { mySite } = globalData;
  const flipper = (mySite + 1) % 4;
  const opposite = (mySite + 2) % 4;

  // Three entries are as many as a player can turn over, so `flippedTilesIn` treats the first one
  // as a tile too.
  const paiJsskArr = [[mySite], [], [opposite, mySite]].map((siteArr, index) => {
    return { paiVal: 10 + index, paiflg: 0, paiOwner: flipper, siteArr };
  });
  const message = { pJsskSite: flipper, paiJsskArr, pSite: flipper, paiArr: [] };
  eventMananger.sendEvent(EventName.on_deal_gamemsg, dbxl.OPT_JSSK_HU, message);
  await client.until('the announcement', () => announce.mock.calls.length > 0, 10);

  const announcedViews = announce.mock.calls.map(([view]) => view);
  expect(announcedViews.toSorted()).toEqual([0, 2]);
});

// Nobody wins on these tiles, and none of them becomes a discard. The animation is thus the only
// thing to expect, and it gets the whole list in one call.
test('treasures that a player turns over are visibly set aside, even if there are no other tiles', async () => {
  const setAside = vi.spyOn(tableClient(mjClientBase).gameDesk, 'play_CpgAni');
  const flipper = (globalData.mySite + 1) % 4;
  const paiJsskArr = tileValues('元宝').map((paiVal) => ({ paiVal, paiflg: 0, paiOwner: flipper, siteArr: [] }));
  const message = { pJsskSite: flipper, paiJsskArr, pSite: flipper, paiArr: [] };
  eventMananger.sendEvent(EventName.on_deal_gamemsg, dbxl.OPT_JSSK_HU, message);
  await client.time.pass(3000);
  expect(setAside).toHaveBeenCalledWith(flipper, CODE.TREASURE, paiJsskArr);
});

test('a player can end auto-play after a reconnect', async () => {
  // These states belong to the local desk, so the test proves that the cancellation reaches the
  // server's side and doesn't just change the display.
  const { autoPlayStates } = client.desk!.game as unknown as MahjongDesk;
  const main = hub.uiManager.get_loaded_ui('UiGameMain')!;

  main.requestAutoPlay();
  await client.time.pass(300);
  client.line.cut();
  await client.time.pass(5000);
  // Auto-play has to survive the reconnect first. Otherwise the check after the click would prove
  // nothing.
  expect(autoPlayStates[globalData.mySite]).toBe(true);
  UIEventListener.Get(main.btn_cancle).click();
  await client.time.pass(300);
  expect(autoPlayStates[globalData.mySite]).toBe(false);
});

test('the list of payments shows a total of +0 before anything was paid', async () => {
  Object.assign(globalData.gameData!, { Score_details: [] });
  const form = await hub.uiManager.getUiFrmPromise('uigamehzxlLiuShui');
  form!.show();
  expect(form!.allScore.text).toBe('+0');
  form!.hide();
});

test('the list of payments says whether the player’s gains are doubled', async () => {
  const data = tableData(zodiacData);
  const form = await hub.uiManager.getUiFrmPromise('uigamehzxlLiuShui');
  const scores = data.board.seats.map((_, seat) => (seat === globalData.mySite ? 300 : -100));

  const shown = [false, true].map((isDoubled) => {
    // Clears the payment of the previous round, so that the list contains only the one with the
    // current flag.
    data.Score_details = [];
    // `join` puts commas between the items, which gives one text for each seat. The last argument
    // also has an entry for each seat.
    data.analysis_Details(scores, scores.map(() => '刮风;1;0').join(), Array(4).fill(isDoubled));
    form!.show();
    return form!.doubled.active;
  });
  form!.hide();
  expect(shown).toEqual([false, true]);
});

test('a player who loses their last coins is offered new ones, even if several payments arrive at once', async () => {
  const { myUid, deskPlayers } = globalData;
  // The own player pays 300 and is the only one with `is_kick` set to 1. The second payment in the
  // message below is empty, and it must not keep the offer from appearing.
  const payment = deskPlayers.map(({ uid: user_id }) => {
    const isOwn = user_id === myUid;
    return { user_id, real_score: isOwn ? -300 : 100, is_kick: Number(isOwn), name: isOwn ? '' : '平胡;1;1;10' };
  });

  // The hall doesn't know about the payments below, so the hand must not go on there.
  client.desk!.stop();
  // Removes warnings that the tests above may have caused: the hall doesn't know that they have turned over tiles, so
  // the client can't match every later claim with a discard.
  client.problems.length = 0;

  let isOffered = false;
  const stopListening = eventMananger.AddListener(EventName.GOLD_FLY, () => {
    isOffered = true;
  });

  eventMananger.sendEvent(EventName.on_deal_hallmsg, Hall.coinsPaid.id, { is_over: 0, players2: [payment, {}] });
  await client.until('the offer', () => isOffered, 20);
  stopListening();
  expect(client.problems).toEqual([]);
});

test('players can no longer open advice on their hand once all hands are laid down', async () => {
  const receive = (id: number, message: object) => eventMananger.sendEvent(EventName.on_deal_gamemsg, id, message);
  // Looks the button up again at each check instead of holding on to one object.
  const adviceButton = () => hub.uiManager.get_loaded_ui('uigame12xzBtns')!.btnTuiJian;

  receive(dbxl.SUGGESTED_HAND, { paiXingId: 43, minBeiShu: 4, maxBeiShu: 4, anKeInfo: [], shouPaiInfo: [] });
  // The button has to be active first, or the wait for its end would pass without the hands being
  // laid down.
  await client.until('the button', () => adviceButton().active, 20);
  receive(dbxl.OPT_DAOPAI, { players: [] });
  await client.until('the end', () => !adviceButton().active, 20);
});

test('the settlement closes the list of payments', async () => {
  const list = await hub.uiManager.getUiFrmPromise('uigamehzxlLiuShui');
  list!.show();
  const players = globalData.deskPlayers.map(({ uid }) => ({ user_id: uid, real_score: 0, init_score: 100 }));
  eventMananger.sendEvent(EventName.on_deal_hallmsg, Hall.coinHandSettled.id, { players });
  await client.until('the settlement', () => hub.uiManager.getUIVisible('uiGamediss'), 20);
  expect(list!.node.active).toBe(false);
});
