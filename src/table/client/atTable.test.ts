/*
 * Runs a complete client against a local hall and checks what the player sees and can do at a
 * mahjong table. The tests share one client, which leaves the table after each of them, so a test
 * that needs a table has to sit down first. Situations are provoked from both sides: through hall
 * messages, handlers and desk methods on the server's side, and through game events, touches and
 * session values on the client's. Time moves on through `time.pass` and `client.until`. Replaced
 * handlers, spies, settings and the screen size outlive a test, so the tests that change them also
 * put them back.
 */
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { deskOf } from '../../../localhall/Desk.ts';
import { leaveCoinDesk } from '../../../localhall/handlers/coinDesks.ts';
import type { Hand } from '../../../localhall/mahjong/Hand.ts';
import { MahjongDesk } from '../../../localhall/mahjong/MahjongDesk.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { D, rowsOf } from '../../core/config/D.ts';
import { ActiveType } from '../../core/constants/ActiveType.ts';
import { GameScence } from '../../core/constants/GameScence.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient } from '../../core/state/openTable.ts';
import { sleep } from '../../core/timers/sleep.ts';
import type { HallMessage } from '../../core/wire/defineMessages.ts';
import { packFrame } from '../../core/wire/frame.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { MessageHead } from '../../core/wire/MessageHead.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { preloadRequested } from '../../engine/assets/preloading.ts';
import { keys } from '../../engine/keys.ts';
import { Touch } from '../../engine/touch/Touch.ts';
import { touches } from '../../engine/touch/touches.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { me } from '../../services/player/me.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { UI_NAME } from '../../ui/UI_NAME.ts';
import { handOf, mayDiscard } from '../board/Board.ts';
import { tileValues } from '../board/notation.ts';
import { SICHUAN_PHRASES } from '../chat/phrases.ts';
import type { GameDesk } from '../desk/GameDesk.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { common } from '../protocol/common.ts';
import { allWords } from '../protocol/resultWords.ts';
import { storeWinnerTexts } from './end.ts';
import { mjClientBase } from './mjClientBase.ts';
import type { mjDataBase } from './mjDataBase.ts';
import { autoPlayOption } from './offer.ts';
import { restoreTable } from './restore.ts';

const client = new WholeClient();
/**
 * An entry of `problems` is a pair of a level, such as 'warn' or 'error', and the list of logged
 * arguments.
 */
const { time, hall, line, problems } = client;
beforeAll(() => client.start());
afterEach(() => client.leaveTable());
afterAll(() => client.stop());

/**
 * Read anew on each call, because every table brings its own data object. In the hall there is
 * none, which the cast hides, so conditions that may run early use `data()?.`.
 */
const data = () => globalData.gameData as mjDataBase;
/**
 * The hall's own record of the player. The client's copy is `me()`, and a test that changes one
 * has to change the other as well if both matter.
 */
const player = () => hall.players.find(globalData.myUid)!;
/**
 * The hand as the server knows it, undefined until a desk with a game exists. The cast hides this,
 * so callers that wait for it have to allow for undefined.
 */
const referee = () => (deskOf(hall, player())?.game as unknown as MahjongDesk | undefined)?.hand as Hand;
/**
 * Takes the seat from the server's desk and not from `globalData.mySite`, so that tests can tell
 * whether the client has the right one. Needs a desk, and throws without one.
 */
const ownSeat = () => deskOf(hall, player())!.players.indexOf(globalData.myUid);
const seats = () => hub.uiManager.get_loaded_ui('UiGameUser')!;
const others = () => globalData.deskPlayers.map(({ uid }) => uid).filter((uid) => uid !== globalData.myUid);

async function sitDown(room: number, hasBegun = () => data().board.wall > 0): Promise<void> {
  // The previous table's data may still be in place right after the request. Comparing the objects
  // makes sure that the wait ends with the new table and not with the old one.
  const before = data();
  void hub.deskManager.checkAndEnterGameByRoomId(room);
  await client.until('a hand', () => {
    if (hub.uiManager.getUIVisible('uigameguidepop')) hub.uiManager.HideFrm('uigameguidepop');
    // The order matters: `hasBegun` comes last because its default reads `data().board`, which
    // fails while there is no data.
    return !!data() && data() !== before && hasBegun();
  });
}

/**
 * Returns true once it is the player's turn to discard. Until then, passes whenever the player could claim another
 * player's discard, because the hand would wait for an answer. If the hand ends first, starts the next one.
 */
function isOwnTurn(): boolean {
  // This is a condition with side effects: it is meant to be polled by `client.until`, and each
  // call may start the next hand or pass on a claim.
  if (hub.uiManager.getUIVisible('uiGamediss')) void hub.deskManager.goldAgainPlayGame();
  const { isOpen } = tableClient(mjClientBase).offer;
  // A closed offer gives false and an open one with a tile to discard gives true. Only an open
  // offer without a discard, which is a claim, goes on to the pass button.
  if (!isOpen || mayDiscard(data().board.seats[ownSeat()]!)) return isOpen;
  // Optional steps, because the panel may still be loading or may have no pass button. The next
  // poll then tries again.
  hub.uiManager.get_loaded_ui('UiGameOper')?.root.child('guo')?.component(UIEventListener)?.click();
  return false;
}

/** True if this text, or a node with this name, is visible next to the players. */
function isVisible(target: string): boolean {
  let isFound = false;
  // The walk goes through the whole tree, and `||=` keeps the first hit. `activeInTree` leaves out
  // nodes whose parent is hidden, even if they are active themselves.
  seats().node.walk((node) => {
    isFound ||= node.activeInTree && (node.name === target || node.component(Label)?.text === target);
  });
  return isFound;
}

test('in a coin room, the score of a player is their own coin balance, even after a reload, and not the amount that the server reports for the desk', async () => {
  const { getDeskBalance: sendBalance } = hall.handlers;
  // Seven coins differ from the player's real balance, so a score taken from the desk would show
  // up in the comparison.
  hall.handlers.getDeskBalance = () => ({ number: 7 });
  await sitDown(1011);

  const score = () => globalData.getPlayerByUID(globalData.myUid)?.score;
  expect(score()).toBe(me().gold_bean);
  await client.reload();
  // The board can be there before the player's score is, so the wait covers both. Otherwise the
  // comparison could run against undefined.
  await client.until('his table', () => data()?.board.wall > 0 && score(), 60);
  expect(score()).toBe(me().gold_bean);
  hall.handlers.getDeskBalance = sendBalance;
});

test('after a reload, the player can go on and sees the others, even if the server sends only the state of the table', async () => {
  await sitDown(1011);
  await client.until('an own turn', isOwnTurn, 300);
  // A function, so that the same snapshot can be taken before and after the reload. It holds the
  // own seat and each player's id, name and score in seat order.
  const table = () => [globalData.mySite, globalData.deskPlayers.map(({ uid, nick, score }) => [uid, nick, score])];
  const before = table();

  // Replaced only after the player has sat down, because the first seating has to arrive normally.
  // After the reload, the names and seats can come only from the state of the table.
  const seating = vi.spyOn(MahjongDesk.prototype as any, 'sendSeats').mockReturnValue(undefined);
  await client.reload();
  await client.until('the table', () => data()?.board.wall > 0, 60);
  await time.pass(1000);
  // The offer has to be open again too: the player's turn was pending before the reload, and a
  // table without it would leave them stuck.
  expect([table(), tableClient(mjClientBase).offer.isOpen]).toEqual([before, true]);
  seating.mockRestore();
});

// The client is given the seat after the true one, so it is wrong at any desk: seat 1 becomes 2,
// and seat 3 becomes 0. With the seating message suppressed, only the state of the table can
// correct it.
test('a player who was seated at another desk while the connection was down can go on, even if the server sends only the state of the table', async () => {
  await sitDown(1011);
  await client.until('an own turn', isOwnTurn, 300);
  // The client still knows the seat at the previous desk.
  setSession({ mySite: (ownSeat() + 1) % 4 });

  const seating = vi.spyOn(MahjongDesk.prototype as any, 'sendSeats').mockReturnValue(undefined);
  line.cut();
  await time.pass(8000);
  expect([globalData.mySite, tableClient(mjClientBase).offer.isOpen]).toEqual([ownSeat(), true]);
  seating.mockRestore();
});

test('a player for whom a desk is found while they are signing in again can play there', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(1011);
  await client.seen('UiGameMatching');
  // Replaced only once the player is waiting for a desk, so that the first login isn't delayed,
  // but the one after the cut is.
  const { completeLogin } = hall.handlers;
  // On a slow connection, the server's first response to the login is older than the desk.
  hall.handlers.completeLogin = async (call) => {
    await sleep(4000);
    return completeLogin!(call);
  };
  line.cut();
  // Long enough for the reconnect and the four seconds by which the login response is held back.
  await time.pass(10_000);
  hall.handlers.completeLogin = completeLogin;

  expect(hub.scenceManager.isInGamesceen()).toBe(true);
  // Being in the game scene isn't enough. Only an own turn shows that the late response hasn't
  // spoilt the running hand.
  await client.until('an own turn', isOwnTurn, 300);
});

test('a player who returns to the hall before the others at the table have loaded doesn’t see them there', async () => {
  await sitDown(1011);
  // The reply names the players by id only, so the client has to look up the ones it doesn't know.
  const reply = { ret: 1, players: globalData.deskPlayers.map(({ uid }) => ({ user_id: uid })) };
  // After a reload, only the player on this device is known.
  setSession({ deskPlayers: [globalData.deskPlayers[ownSeat()]!] });

  hall.push(globalData.myUid, Hall.getDeskState as HallMessage, reply);
  // Each lookup takes 2.5 seconds, which leaves time to go to the hall while it is still running.
  const loading = vi.spyOn(hub.userManager, 'getUserBaseInfo').mockImplementation(async ({ target_user_id }) => {
    await sleep(2500);
    return hub.userManager.getLocalUserData(target_user_id);
  });
  await time.pass(500);
  // Proves that the lookup is under way. If it never started, the last check would pass without
  // testing anything.
  expect(loading).toHaveBeenCalled();

  await hub.scenceManager.enter_hall();
  // Together with the 500 ms above, at least 3.5 seconds have passed since the reply, so the
  // lookups of 2.5 seconds have ended and had their chance to open the panel.
  await time.pass(3000);
  loading.mockRestore();
  expect(hub.uiManager.getUIVisible('UiGameUser')).toBe(false);
});

test('after a reconnect, tiles that equal the drawn one are highlighted, even if it was drawn for a kong or with others, but not after a pung or a set of dragons', async () => {
  await sitDown(1011);

  const own = ownSeat();
  const [drawnTile] = tileValues('3条');
  // Restores a table on which the player has 13 tiles plus `drawnCount` drawn ones, 14 by default
  // and 16 for three, and returns the value that is highlighted afterwards. The other seats have
  // 13.
  const highlightAfter = (operCode: number, drawnCount = 1) => {
    const playerData = [0, 1, 2, 3].map((pSite) => ({
      pSite,
      handNum: pSite === own ? 13 + drawnCount : 13,
      lpaiVal: drawnTile,
    }));
    const table = { deskState: 20, mySite: own, chupaiSite: own, pSite: own, operCode, playerData };
    // Encoding and decoding the message gives `restoreTable` an object of the kind that arrives
    // over the network, instead of a literal in which fields are simply absent.
    const message = common.DecodeMsg(common.OPT_RECONECT, common.encode(common.OPT_RECONECT, table))!;
    restoreTable(tableClient(mjClientBase), message);
    return data().hand.highlightedValue;
  };
  expect([highlightAfter(Opt_Enum_MJ.OPT_AGANG), highlightAfter(0, 3)]).toEqual([drawnTile, drawnTile]);
  // Zero means that nothing is highlighted. `lpaiVal` names the same tile in all four cases, so
  // only `operCode` makes the difference here.
  expect([Opt_Enum_MJ.OPT_PENG, Opt_Enum_MJ.FENGTOU_GANG_ZFB].map((code) => highlightAfter(code))).toEqual([0, 0]);
});

test('a player who reconnects right after the end of a hand isn’t told that nobody has won', async () => {
  await sitDown(1011);

  const own = ownSeat();
  const winner = (own + 1) % 4;
  const sites = [0, 1, 2, 3];
  const texts = sites.map((pSite) => ({ pSite, strContent: pSite === winner ? '平胡:1倍' : '' }));
  // The texts are stored before the table is restored, as if they had arrived just before the
  // connection broke. Restoring must not turn the end of this hand into a draw.
  storeWinnerTexts(data(), texts);

  const playerData = sites.map((pSite) => ({ pSite, handNum: 13 }));
  // Uses the client's own `currJu`, so that the message describes the hand whose texts have just
  // been stored and not a new one.
  const table = { deskState: 60, mySite: own, currJu: data().currJu, playerData };
  const message = common.DecodeMsg(common.OPT_RECONECT, common.encode(common.OPT_RECONECT, table))!;
  restoreTable(tableClient(mjClientBase), message);
  // The player isn't the winner and their text is empty, so no words are expected. A draw would
  // put 黄庄 here.
  expect(allWords(data().resultWords(own))).toEqual([]);
});

test('shows updates from the hall about a player next to that player’s seat', async () => {
  await sitDown(1011);

  const friend = others()[0]!;
  // The pause gives the panel time to take in an update before the test looks at it.
  const sendUpdate = async (message: HallMessage, content: object) => {
    hall.push(globalData.myUid, message, content);
    await time.pass(300);
  };

  await sendUpdate(Hall.goldenBellsChanged, { players: [{ user_id: friend, now_buff: 2 }] });
  // Revive coins can't be used in this room, so none are shown.
  await sendUpdate(Hall.revivalsUsed, { players: [{ user_id: friend, num: 1 }] });
  expect([isVisible('铃2'), isVisible('复活1')]).toEqual([true, false]);
  // Players without an `is_online` value count as present.
  await sendUpdate(Hall.getDeskState, {
    ret: 1,
    players: others().map((user_id) => ({ user_id, is_online: user_id === friend ? 2 : undefined })),
  });

  const countAway = () => seats().node.children.filter((seat) => seat.child('offline@')?.active).length;
  await client.until('who is away', countAway, 10);
  // Exactly one: the friend with the value 2. The two others were sent without a value and must
  // not be counted.
  expect(countAway()).toBe(1);
  // Phrase ids start at 1 and the list at 0, so `emo_id` 3 is the phrase at index 2.
  await sendUpdate(Hall.deskChatReceived, { sender_id: friend, content: '', emo_id: 3, is_emo_id: 2 });
  expect(isVisible(SICHUAN_PHRASES[2]!.str)).toBe(true);

  // All nine throws arrive without any time passing between them. Fewer than five may be in the
  // air shortly afterwards, so that a burst doesn't flood the table.
  for (let count = 0; count < 9; count++) {
    hall.push(globalData.myUid, Hall.itemThrownAtDesk, {
      sender_id: friend,
      target_user_id: globalData.myUid,
      goods_id: 170,
    });
  }

  await time.pass(250);
  expect(seats().node.children.filter(({ name }) => name === 'thrown').length).toBeLessThan(5);
  expect(problems).toEqual([]);
});

test('catches up quickly with a backlog of messages after a slow connection', async () => {
  await sitDown(1011);
  // While the offer is open, the server waits for the player. The hand stands still, and no real
  // moves mix with the ones sent below.
  await client.until('a question that nobody answers', () => tableClient(mjClientBase).offer.isOpen, 90);

  const pSite = (globalData.mySite + 1) % 4;
  // Keeps a reference to the list itself, so the check at the end works only as long as discards
  // are added to this same list.
  const { discards } = data().board.seats[pSite]!;
  const before = discards.length;

  // Twenty draws (111), each followed by a discard (200), make forty messages. They have to be
  // shown within the seven seconds below, which leaves 175 ms for each on average.
  for (let turn = 0; turn < 20; turn++) {
    const paiArr = [{ paiVal: 1, paiflg: 0, paiOwner: pSite, paiIndex: 0 }];
    eventMananger.sendEvent(EventName.on_deal_gamemsg, 111, { pSite, paiArr, showAni: 0 });
    eventMananger.sendEvent(EventName.on_deal_gamemsg, 200, { pSite, paiArr });
  }

  await time.pass(7000);
  expect(discards.length - before).toBe(20);
});

test('a player’s assistant with enough stars suggests a discard when the player hesitates', async () => {
  // Advice needs more than one star, comes after five seconds, and stays until the player moves.
  // The two stars set below are just enough.
  Object.assign(D.gameInfo[1066]!, { assistantTips: [1, 5, -1] });
  for (const row of rowsOf(D.assisSwich)) Object.assign(row, { roomId: [1011] });
  // Set on the client's and the server's record of the player, because the server may send its record again and
  // overwrite the client's.
  for (const own of [me(), player().user]) Object.assign(own, { a_star: 2, assistant_status_4: 1, assistant_id: 1 });
  void hub.deskManager.checkAndEnterGameByRoomId(1011);
  // The tiles have to be fixed as soon as the server has a hand, before it deals them. That is why
  // this test doesn't use `sitDown`, which returns only when the client has a wall.
  await client.until('the desk', () => referee());
  // Fourteen tiles for the player: thirteen and then 3条 as the drawn one. The three winds and 5筒
  // fit nothing else in the hand, so sensible advice has to be one of these four.
  Object.assign((referee() as any).wall, { draws: { [ownSeat()]: tileValues('124578条 123万 东西北 5筒 3条') } });

  const { offer } = tableClient(mjClientBase);
  await client.until('the own turn', isOwnTurn, 90);
  // Three of the five seconds: the turn has begun, but the advice isn't due yet.
  await time.pass(3000);
  expect(data().hand.recommended).toEqual([]);

  const isTipShown = () => hub.uiManager.getUIVisible('uiGameAssistantTip');
  await client.until('her advice', isTipShown, 8);
  expect(tileValues('东西北 5筒')).toContain(data().hand.recommended[0]!.value);
  offer.startAutoPlay();
  // No time passes after auto-play starts, so the mark on the tile and the message have to go at
  // once. The `Stop` function of the assistant's help removes both.
  expect([data().hand.recommended, isTipShown()]).toEqual([[], false]);
});

test('a tap during the deal doesn’t show tiles that haven’t been dealt yet', async () => {
  // The usual condition looks at the wall. This one ends the wait during the deal, which is the
  // moment that the test needs.
  await sitDown(1011, () => data().fapai_ing);
  const { tiles } = globalData.gameClient!.gameDesk as GameDesk;
  // The board holds the player's tiles before they are shown. A tile counts as shown once it has a
  // node.
  const shownTiles = () => handOf(data().board.seats[ownSeat()]!).filter((tile) => tiles.nodeOf(tile));
  await client.until('the first tiles', () => shownTiles().length > 0);

  touches.free.emit('start', new Touch(1, { x: 0, y: 0 }));
  // Four tiles, the first portion of the deal. The touch must not make the table lay out the rest
  // of the hand early.
  expect(shownTiles()).toHaveLength(4);
});

test('a second tap on the button that ends auto-play doesn’t raise the tile behind it', async () => {
  await sitDown(1011);

  const main = hub.uiManager.get_loaded_ui('UiGameMain')!;
  const { tiles, handCamera } = globalData.gameClient!.gameDesk as any;
  // Touches the fourth tile of the hand as if the finger had come down `millisecondsAgo`, and
  // returns whether that has raised it.
  const raisedByTap = (millisecondsAgo = 0) => {
    const tile = data().board.seats[globalData.mySite]!.hand[3]!;
    const { x, y } = handCamera.toInterface(tiles.poseOf(tile));
    // Interface positions start at the centre of the screen with y pointing up, and touches at the
    // top left with y pointing down. On a screen of 1280 × 720, the point (100, -300) becomes
    // (740, 660).
    touches.start(1, app.screen.width / 2 + x, app.screen.height / 2 - y, millisecondsAgo);
    const isRaised = data().hand.raised === tile;
    touches.cancel(1);
    return isRaised;
  };

  main.btn_cancle.component(UIEventListener)!.click();
  expect(raisedByTap()).toBe(false);
  // Now 400 ms have passed since the click. A tap reported as 200 ms old was made 200 ms after the
  // click and is still ignored, while one made now counts. So the time of the tap decides, not the
  // time at which it is handled.
  await time.pass(400);
  // A busy page receives the tap late.
  expect(raisedByTap(200)).toBe(false);
  expect(raisedByTap()).toBe(true);
});

test('a raised tile can still be touched at its lower edge, where the finger was that raised it', async () => {
  await sitDown(1011);

  const desk = globalData.gameClient!.gameDesk as GameDesk;
  const tile = data().board.seats[ownSeat()]!.hand[3]!;
  const { x, y } = desk.handCamera.toInterface(desk.tiles.poseOf(tile)!)!;
  // 55 units below the middle of the tile as it lies in the hand. Once raised, the tile has moved
  // away from this point, and only a larger touch area still covers it.
  const touch = new Touch(1, { x, y: y - 55 });

  for (const event of ['start', 'end', 'start'] as const) touches.free.emit(event, touch);
  expect(data().hand.raised).toBe(tile);
  // Ends the touch, so that the table isn't left with a finger on a tile.
  touches.free.emit('end', touch);
});

test('the auto-play bar closes even if the player ends auto-play right after a reconnect', async () => {
  await sitDown(1011);

  const bar = hub.uiManager.get_loaded_ui('UiGameMain')!.tuoguan;
  // Gives every player the same status, 1 for auto-play or 0 for none, so the test doesn't depend
  // on the own seat.
  const sendUpdate = (status: number) => {
    const playerArr = globalData.deskPlayers.map(() => ({ status }));
    eventMananger.sendEvent(EventName.on_deal_gamemsg, 506, { playerArr });
  };

  sendUpdate(1);
  await client.until('that the table plays', () => bar.active, 20);
  // After a reconnect, the server may report the end of auto-play before it sends the table's full state.
  Object.assign(globalData.gameClient!, { isBehind: true });
  // Arrives while the client is marked as behind. The end of auto-play has to take effect even
  // then, or the bar would stay open.
  sendUpdate(0);
  await client.until('that he plays himself', () => !bar.active, 20);
});

test('shows flames over a hand that can win, and lowers a raised tile if the player decides not to discard it', async () => {
  await sitDown(1011);
  await client.until('the own turn', isOwnTurn, 90);

  const { hand, board } = data();
  const desk = globalData.gameClient!.gameDesk as GameDesk;
  const flames = () => app.scene.canvas.child('huAni')?.children.length ?? 0;

  hand.canWin = true;
  desk.align();
  // One flame for each tile: thirteen in the hand and the drawn one.
  expect(flames()).toBe(14);

  const tile = board.seats[ownSeat()]!.drawn[0]!;
  const touch = new Touch(1, desk.handCamera.toInterface(desk.tiles.poseOf(tile)!)!);

  // The first tap raises the tile and the second would discard it. As the hand can win, the client
  // asks first, and the tile stays raised until the player answers.
  for (const event of ['start', 'end', 'start', 'end'] as const) touches.free.emit(event, touch);
  await client.seen('UiHallTip');
  expect(hand.raised).toBe(tile);
  hub.uiManager.get_loaded_ui('UiHallTip')!.btnno.component(UIEventListener)!.click();
  await time.pass(500);
  // After a refusal the tile is down again, but the hand can still win, so the flames stay.
  expect([hand.raised, flames()]).toEqual([null, 14]);

  const { width, height } = app.screen;
  const { y } = app.scene.canvas.child('huAni')!.children[0]!;

  // The flames lie in the interface and the tiles in the scene, so a new screen shape has to move
  // the flames along with the hand.
  app.resize(1024, 768);
  expect(app.scene.canvas.child('huAni')!.children[0]!.y).toBeLessThan(y - 50);
  // The other tests share this screen and need its old size back.
  app.resize(width, height);
  tableClient(mjClientBase).offer.startAutoPlay();
  expect(flames()).toBe(0);
});

test('a discard is lit only for a moment; after a win, a light runs over the winning hand, and no discard or player stays highlighted', async () => {
  await sitDown(1011);
  await client.until('a question that nobody answers', () => tableClient(mjClientBase).offer.isOpen, 90);
  // Stops the real hand, so that the discard and the win below are the only moves that the client
  // sees.
  deskOf(hall, player())!.stop();

  const pSite = (ownSeat() + 1) % 4;
  const paiArr = [{ paiVal: 11, paiflg: 0, paiOwner: pSite }];
  const { width, height } = app.screen;

  eventMananger.sendEvent(EventName.on_deal_gamemsg, 200, { pSite, paiArr });
  await time.pass(1000);

  const isPlayerLit = () => seats().node.children.some((seat) => !!seat.child('light@')?.active);
  // In this order: the glow around the discard, the arrow over it, and the light at a player's
  // seat.
  const lights = () => {
    const glow = (globalData.gameClient!.gameDesk as GameDesk).node.child('discard glow')!;
    const arrow = app.scene.canvas.child('latest')!;
    return [glow.active, arrow.active, isPlayerLit()];
  };

  expect(lights()).toEqual([true, true, true]);
  await time.pass(1000);
  // A new size makes the table lay itself out again. That must not bring back the glow, which has
  // already gone out.
  app.resize(1024, 768);
  expect(lights()).toEqual([false, true, true]);

  eventMananger.sendEvent(EventName.on_deal_gamemsg, 206, { pSite, paiArr });
  eventMananger.sendEvent(EventName.on_deal_gamemsg, 501, { players: [{ pSite, paiArr, angArr: [] }] });
  // Before the hand is laid down, lightning strikes the winning tile.
  await client.until('the hands being laid down', () => !isPlayerLit(), 3);
  await client.until('the light', () => app.scene.canvas.child('light'), 3);

  // Resized once more after the win, for the same reason: none of the three lights may return with
  // the new layout.
  app.resize(width, height);
  expect(lights()).toEqual([false, false, false]);
});

test('payments are shown before the settlement, even if the server doesn’t wait for them', async () => {
  await sitDown(1021);
  await client.until('the own turn', isOwnTurn, 90);

  // The player at seat 0 wins 30 and the three others pay 10 each, so the amounts add up to zero.
  const players = globalData.deskPlayers.map(({ uid: user_id }, site) => ({ user_id, real_score: site ? -10 : 30 }));
  // Both messages are pushed without a pause. The client itself has to hold the settlement back
  // until the payments have been shown.
  hall.push(globalData.myUid, Hall.coinsPaid, { desk_id: globalData.deskID, is_over: 0, extradata: '', players });
  hall.push(globalData.myUid, Hall.coinHandSettled, {
    players: players.map((player) => ({ ...player, init_score: 100, is_double: 0 })),
    is_last_ju: 1,
  });

  const openForms = () => (['uigamegoldscore', 'uiGamediss'] as const).map((name) => hub.uiManager.getUIVisible(name));
  await time.pass(1000);
  expect(openForms()).toEqual([true, false]);
  // After one second only the payments are open, and after 2.5 seconds only the settlement.
  // Neither covers the other.
  await time.pass(1500);
  expect(openForms()).toEqual([false, true]);
  expect(problems).toEqual([]);
});

test('the settlement opens even if the coin animation is closed halfway', async () => {
  await sitDown(1021);
  await client.until('the own turn', isOwnTurn, 90);
  deskOf(hall, player())!.stop();

  const players = globalData.deskPlayers.map(({ uid: user_id }) => ({ user_id, real_score: 0 }));
  hall.push(globalData.myUid, Hall.coinsPaid, { desk_id: globalData.deskID, is_over: 0, extradata: '', players });
  await client.seen('uigamegoldscore');
  // Closes the payments before their animation has ended. The settlement waits for them, so
  // closing them has to end the wait too, or it would never open.
  hub.uiManager.HideFrm('uigamegoldscore', false);
  hall.push(globalData.myUid, Hall.coinHandSettled, {
    players: players.map((player) => ({ ...player, init_score: 100, is_double: 0 })),
    is_last_ju: 1,
  });

  await time.pass(9000);
  expect(hub.uiManager.getUIVisible('uiGamediss')).toBe(true);
  // The desk sends the names of the winning patterns in a message of its own, which may arrive late.
  eventMananger.sendEvent(EventName.on_deal_gamemsg, 302, { scoreArr: [{ pSite: 1, strContent: '七对 门清:8番' }] });
  await time.pass(100);

  // Looks in every row for a node named after the pattern. It must appear in a single row, since
  // the text was sent for seat 1 only, and in a settlement that is already open.
  const names = hub.uiManager.get_loaded_ui('uiGamediss')!.rows.children.map((row) => row.find('player/kinds@/七对'));
  expect(names.filter(Boolean)).toHaveLength(1);
  expect(problems).toEqual([]);
});

// The hall and the desk send their messages independently, so the payment may come shortly after
// the hands are laid down or clearly later.
test.each([200, 1500])(
  'the last payment is shown even if the hall sends it %i ms after the hands are laid down',
  async (late) => {
    await sitDown(1011);
    await client.until('the own turn', isOwnTurn, 90);
    deskOf(hall, player())!.stop();
    await time.pass(2000);
    const hand = { pSite: 0, paiArr: [{ paiVal: 11, paiflg: 0 }], angArr: [] };
    eventMananger.sendEvent(EventName.on_deal_gamemsg, 501, { players: [hand] });
    await time.pass(late);
    // Nothing has been paid yet, so a form that is already open would make the last check
    // meaningless.
    expect(hub.uiManager.getUIVisible('uigamegoldscore')).toBe(false);

    const players = globalData.deskPlayers.map(({ uid: user_id }, site) => ({ user_id, real_score: site ? -10 : 30 }));
    hall.push(globalData.myUid, Hall.coinsPaid, { desk_id: globalData.deskID, is_over: 1, extradata: '', players });
    await client.seen('uigamegoldscore');
  },
);

test('a draw is announced before the settlement, even if the server doesn’t wait for the announcement, and named in the settlement', async () => {
  await sitDown(1021);
  await client.until('the own turn', isOwnTurn, 90);
  deskOf(hall, player())!.stop();
  eventMananger.sendEvent(EventName.on_deal_gamemsg, 502, { overtype: 1, currJu: 1, maxJu: 1 });
  // The settlement comes right behind the message about the draw. Two seconds later it still has
  // to wait for the announcement.
  hall.push(globalData.myUid, Hall.coinHandSettled, { players: [], is_last_ju: 1 });
  await time.pass(2000);
  expect(hub.uiManager.getUIVisible('uiGamediss')).toBe(false);
  await client.seen('uiGamediss');
  expect(allWords(data().resultWords(ownSeat()))).toEqual(['黄庄']);
});

test("a phone's back button opens and closes the table's menu, and doesn't leave the game", async () => {
  await sitDown(1011);

  const main = hub.uiManager.get_loaded_ui('UiGameMain')!;
  const pressBack = async () => {
    // A listener that handles the press sets `taken`. The table has to do so both times, when the
    // menu opens and when it closes, or the press would count as leaving.
    const press = { taken: false };
    keys.back.emit(press);
    await time.pass(1000);
    return [press.taken, main.btns.active];
  };

  // The presses run one after the other, because the array awaits the first before it starts the
  // second.
  expect([await pressBack(), await pressBack()]).toEqual([
    [true, true],
    [true, false],
  ]);
});

test('a message about a desk where the player doesn’t sit changes nothing', async () => {
  await sitDown(1011);

  const deskState = () => [
    globalData.deskID,
    globalData.mySite,
    globalData.deskPlayers.length,
    data().board.seats.length,
  ];

  const before = deskState();
  // The list leaves the player out and moves the others to new seats, so a client that accepted it
  // would change its seats or number of players.
  const playerArr = others().map((uid, site) => ({ uid, site }));

  eventMananger.sendEvent(EventName.on_deal_gamemsg, 104, { deskId: 99, playerArr });
  await time.pass(5000);
  expect([deskState(), problems]).toEqual([before, []]);
});

test('an achievement notice closes when the hand is over and is shown again later', async () => {
  await sitDown(1011);

  const isShown = () => hub.uiManager.getUIVisible('uiAchieveTip');
  hub.uiManager.getUiFrm('uiAchieveTip', (form) => form.show([{ id: rowsOf<{ id: number }>(D.achieveTask)[0]!.id }]));
  await client.until('the note', isShown);
  // The state has to say that the hand is over before the next form opens, because the notice
  // reacts to the two together.
  setSession({ deskStateType: DeskState.over });
  hub.uiManager.getUiFrm('uiGameting', (form) => form.show());
  await client.until('its end', () => !isShown(), 0.5);
  setSession({ deskStateType: DeskState.playing });
  hub.uiManager.HideFrm('uiGameting');
  // The test doesn't call `show` again, so the notice has to remember by itself that it was
  // interrupted.
  await client.until('the note again', isShown, 1);
});

test('a player who returns to a running hand sees the loading screen, whose bar always moves forward, until the images have loaded', async () => {
  await sitDown(1011);
  void hub.scenceManager.enter_hall();
  await client.until('the hall', () => hub.scenceManager.isInHall());

  // Gets its real value while the promise is being created, as the promise runs its function at
  // once. The empty function only satisfies the type checker.
  let finishLoading = () => {};
  const pictures = new Promise<void>((done) => {
    finishLoading = done;
  });

  const isLaid = () => hub.scenceManager.isInGamesceen() && data()?.board.wall > 0;
  // Listeners may add promises to `loads`, and the loading screen waits for them. This one is
  // added only when the hand is on the table, so everything before that loads normally.
  const stopPictures = preloadRequested.on((_, loads) => {
    if (isLaid()) loads.push(pictures);
  });

  // The hall and the table have a loading screen each.
  const shares: number[] = [];
  // Notes the bar's position at the end of each frame in which the loading screen is visible.
  const stopFrames = app.frameEnd.on(() => {
    const loadingScreen = hub.uiManager.get_loaded_ui('UiHallLoading');
    if (loadingScreen?.node.active) shares.push(loadingScreen.bar.progress);
  });

  line.cut();
  await client.until('his hand', isLaid, 30);
  await time.pass(1000);

  const isCovered = () => hub.uiManager.getUIVisible('UiHallLoading');
  expect(isCovered()).toBe(true);
  finishLoading();
  await time.pass(500);
  expect(isCovered()).toBe(false);
  // Makes sure that enough frames were seen. An empty list would pass the next check.
  expect(shares.length).toBeGreaterThan(60);
  // Removing duplicates and sorting must change nothing, so every value has to be larger than the
  // one before. A bar that stands still fails too: 0.4, 0.4 would become 0.4.
  expect(shares).toEqual([...new Set(shares)].sort((a, b) => a - b));
  // Both listeners belong to shared objects and would go on working in later tests.
  stopPictures();
  stopFrames();
});

test('the choice between possible moves closes when another player has already made the next move, which is animated even if the player has raised a tile', async () => {
  await sitDown(1011);

  const { offer } = tableClient(mjClientBase);
  await client.until('the own turn', () => offer.isOpen, 90);

  const pSite = (ownSeat() + 1) % 4;
  deskOf(hall, player())!.stop();
  const { board, hand } = data();
  // Raised directly instead of by a touch. The discard below has to lower the tile as well as
  // close the offer.
  hand.raised = board.seats[ownSeat()]!.hand[0]!;

  const paiArr = [{ paiVal: 11, paiflg: 0, paiOwner: pSite }];
  eventMananger.sendEvent(EventName.on_deal_gamemsg, 200, { pSite, paiNum: 1, paiArr, flgReconn: 0 });
  await time.pass(100);
  const { tiles } = globalData.gameClient!.gameDesk as GameDesk;
  // A tile that is still flying has no pose on the table yet, so a missing pose shortly after the
  // message means that the move is animated.
  const isMoving = !tiles.poseOf(board.seats[pSite]!.discards.at(-1)!);
  expect([offer.isOpen, hand.raised, isMoving]).toEqual([false, null, true]);
});

test('a dragged tile returns to the hand when the player draws, because they haven’t seen the new tile yet', async () => {
  await sitDown(1011);
  await client.until('the own turn', isOwnTurn, 90);
  deskOf(hall, player())!.stop();
  // With the desk stopped and the offer closed, the player is no longer being asked, and a draw
  // can be sent as if it were the next move.
  tableClient(mjClientBase).offer.close();

  const { hand, board } = data();
  const desk = globalData.gameClient!.gameDesk as GameDesk;
  const { x, y } = desk.handCamera.toInterface(desk.tiles.poseOf(board.seats[ownSeat()]!.hand[3]!)!)!;

  touches.free.emit('start', new Touch(1, { x, y }));
  // Y points up here, so the finger pulls the tile 100 units out of the hand without letting go.
  touches.free.emit('move', new Touch(1, { x, y: y + 100 }));
  expect(hand.dragged).not.toBe(null);

  const paiArr = [{ paiVal: 11, paiIndex: 0, paiflg: 0 }];
  eventMananger.sendEvent(EventName.on_deal_gamemsg, 111, { pSite: ownSeat(), paiNum: 1, paiArr, showAni: 0 });
  await time.pass(100);
  expect(hand.dragged).toBe(null);
});

test('a tile that the player touched before drawing isn’t discarded when the finger is lifted after the draw', async () => {
  await sitDown(1011);
  await client.until('the own turn', isOwnTurn, 90);
  deskOf(hall, player())!.stop();
  const { offer } = tableClient(mjClientBase);
  offer.close();
  await time.pass(1000);

  const desk = globalData.gameClient!.gameDesk as GameDesk;
  const tile = data().board.seats[ownSeat()]!.hand[3]!;
  // Looks up the tile's position on every call, because the hand may have moved since the last
  // touch.
  const touch = (event: 'start' | 'end') =>
    touches.free.emit(event, new Touch(1, desk.handCamera.toInterface(desk.tiles.poseOf(tile)!)!));

  // With this setting off, a single tap discards a tile, as the end of this test shows. Lifting
  // the finger is therefore enough to lose one.
  settingHelper.chupai_click = false;
  touch('start');
  const paiArr = [{ paiVal: 11, paiIndex: 0, paiflg: 0 }];
  eventMananger.sendEvent(EventName.on_deal_gamemsg, 111, { pSite: ownSeat(), paiNum: 1, paiArr, showAni: 0 });
  await time.pass(1000);

  // Offers to discard exactly the touched tile, so nothing but the early start of the touch stands
  // in the way.
  const discard = { operCode: 200, flgAuto: 0, paiNum: 1, paiArr: [{ paiVal: tile.value, paiflg: 0 }] };
  offer.ask({ pSite: ownSeat(), operIndex: 1, operNum: 1, optArr: [discard] });
  // The finger came down before the draw. Lifting it must not answer the offer, which therefore
  // stays open.
  touch('end');
  await time.pass(100);
  expect(offer.isOpen).toBe(true);

  // Another tap discards the tile.
  touch('start');
  touch('end');
  await time.pass(100);
  expect(offer.isOpen).toBe(false);
  // The setting is shared, and other tests rely on the first tap only raising a tile.
  settingHelper.chupai_click = true;
});

test('a move that the server repeats after a reconnect appears on the table only once', async () => {
  await sitDown(1011);

  // Gives the first seat that has discarded, or -1 while there is none.
  const discarder = () => data().board.seats.findIndex(({ discards }) => discards.length);
  await client.until('a discard', () => discarder() >= 0, 120);

  // The server ignores every answer from here on, so the hand stands still. Any difference in the
  // counts can then come only from the repeated message.
  const stop = vi.spyOn(MahjongDesk.prototype as any, 'handleAnswer').mockImplementation(() => {});
  line.cut();
  await time.pass(5000);

  const told = () => data().board.seats.map(({ hand, discards }) => [hand.length, discards.length]);
  const before = told();
  const pSite = discarder();
  const { value: paiVal } = data().board.seats[pSite]!.discards.at(-1)!;
  // Repeats the latest discard of that seat, which the client already shows. Applied twice, it
  // would add a tile to the discards.
  const message = { pSite, paiNum: 1, paiArr: [{ paiVal, paiflg: 0, paiOwner: pSite }], flgReconn: 1 };

  eventMananger.sendEvent(EventName.on_deal_gamemsg, 200, message);
  await time.pass(1000);
  stop.mockRestore();
  expect([told(), problems]).toEqual([before, []]);
});

test("the player's own discard counts even if the server doesn't confirm it", async () => {
  const desk = MahjongDesk.prototype as any;
  // Kept from before the spy, which calls it for everything that it lets through.
  const { sendTo } = desk;
  // An ordinary function, because `sendTo` needs the desk as `this`, and an arrow function
  // wouldn't receive it.
  const server = vi.spyOn(desk, 'sendTo').mockImplementation(function (this: unknown, ...told: any[]) {
    const [seat, id, draft] = told;
    // Holds back only the report of a discard to the seat that made it. The other seats still hear
    // of it, and the player still gets all other messages.
    if (id !== common.OPT_CHU_PAI || draft.pSite !== seat) sendTo.apply(this, told);
  });
  await sitDown(1011);

  const own = () => data().board.seats[ownSeat()]!;
  // A meld counts as three tiles, even a kong of four, because a kong brings a replacement tile.
  // With one meld, ten tiles in the hand and one drawn, that makes 14.
  const count = () => own().hand.length + own().drawn.length + 3 * own().melds.length;
  // The test answers each offer itself instead of using auto-play. With auto-play, the server would choose the moves,
  // and the client couldn't know them, because the messages that report them are blocked in this test.
  const play = () => {
    // Takes the move that auto-play would choose or, if it has none, the last option.
    const { offer } = tableClient(mjClientBase);
    const options = offer.offer?.optArr;
    if (options) offer.answer(autoPlayOption(options) ?? options.at(-1)!);
    return own().discards.length > 3 || data().isOver;
  };

  await client.until('a few rounds', play, 120);
  server.mockRestore();
  // More than 14 would mean that a discarded tile has stayed in the hand: 14 less the discard plus
  // the next draw is 14 again, but 15 if the discard didn't count.
  expect([count() <= 14, problems]).toEqual([true, []]);
});

test('if a player requests a table that no longer exists, the log says what to check, and the next hand appears', async () => {
  await sitDown(1011);
  deskOf(hall, player())!.endHand([0, 0, 0, 0]);
  await client.seen('uiGamediss');
  tableClient(mjClientBase).requestFullTable();
  await time.pass(9000);
  // Exactly one entry, and only a warning: asking for a hand that is over isn't an error.
  expect(problems).toEqual([['warn', expect.arrayContaining([expect.stringContaining("hasn't arrived")])]]);
  hub.deskManager.goldAgainPlayGame();
  await client.until('the next hand', () => !hub.uiManager.getUIVisible('uiGamediss') && referee()?.board.wall === -1);
  await client.until('its tiles', () => data().board.wall > 0, 40);
  deskOf(hall, player())!.stop();
});

test('a player whose hand has ended while the table was loading is taken to the hall', async () => {
  // Stops all moves, so that the hand can't end while the scenes change.
  const moves = vi.spyOn(MahjongDesk.prototype as any, 'handleAnswer').mockReturnValue(undefined);
  await sitDown(1011);
  void hub.scenceManager.enter_hall();
  await client.until('the hall', () => hub.scenceManager.isInHall());
  line.cut();
  // `isLoadGameScence` is true while the table's scene is loading, which is when the player has to
  // lose their place.
  await client.until('the way back', () => globalData.isLoadGameScence);
  leaveCoinDesk({ hall, player: player() });
  // The client still arrives at the table first and learns only there that the hand is gone. It
  // then has to find the way back by itself.
  await client.until('the table', () => hub.scenceManager.isInGamesceen());
  await client.until('the hall again', () => hub.scenceManager.isInHall(), 20);
  moves.mockRestore();
});

test('a game for which the client has no table shows a message and leads back to the hall', async () => {
  // No table belongs to this id. The scene of another game is opened below, so that the scene
  // itself loads and only the table is lacking.
  setSession({ gameID: 9999, entergame: { isNormal: true, game_id: 9999 } });
  void app.showScene(GameScence[1066]!);
  await client.seen('UiHallTip');
  hub.uiManager.get_loaded_ui('UiHallTip')!.mainButton!.component(UIEventListener)!.click();
  await client.until('the hall', () => hub.scenceManager.isInHall());
});

test('the buttons for moves close the chat window, and keep their places while they appear, so that a quick tap hits the right one', async () => {
  await sitDown(1011);
  showForm('Mjchat');
  await client.seen('Mjchat');
  const panel = await hub.uiManager.getUiFrmPromise('UiGameOper');
  const { OPT_HU, OPT_GUO } = Opt_Enum_MJ;
  // Asks directly, without the server, whether to win or pass. The answer doesn't matter here, so
  // the callback is empty.
  panel!.ask_oper_select(
    [OPT_HU, OPT_GUO].map((operCode) => ({ operCode, flgAuto: 0, paiNum: 1, paiArr: [{ paiVal: 21, paiflg: 0 }] })),
    () => {},
  );

  expect(hub.uiManager.getUIVisible('Mjchat')).toBe(false);
  // Names and positions are read right after the question and again half a second later. Buttons
  // that slid into place would differ between the two.
  const placesOfButtons = () => panel!.root.children.map(({ name, x }) => [name, x]);
  const firstPlaces = placesOfButtons();
  await time.pass(500);
  expect(placesOfButtons()).toEqual(firstPlaces);
});

test('the player can go straight from one table to another', async () => {
  for (const [room, panel] of [
    [1201, 'uigamecjwfkwxoper'],
    [1011, 'UiGameOper'],
  ] as const) {
    await sitDown(room);
    // Each table puts the name of its own panel into `UI_NAME.UiGameOper`. The second table has to
    // replace the name that the first one left there.
    expect(UI_NAME.UiGameOper).toBe(panel);
    // The server no longer counts the player as sitting at a desk, as if the hand were over, so that they may go to
    // another table.
    hall.setPlace(globalData.myUid, {});
  }

  // Requests that the first table had already sent no longer find its desk. That must not be reported as an error.
  expect(problems.filter(([level]) => level === 'error')).toEqual([]);
});

test('the data of the last hand is gone when the player is back in the hall', async () => {
  await sitDown(1011);
  await client.leaveTable();
  // `gameData` has to be undefined and not merely empty, because `data()` is used to tell whether
  // there is a table.
  expect([hub.scenceManager.isInHall(), globalData.gameData, globalData.deskPlayers]).toEqual([true, undefined, []]);
});

test('an activity for players who return from a coin room opens in the hall', async () => {
  const { getSceneActivities } = hall.handlers;
  hall.handlers.getSceneActivities = (call) => {
    // Only the request for the return to the hall gets the activity. All others go to the usual
    // handler, so the activity can't open earlier and hide a mistake.
    const isReturning = call.fields.scene_id === SCENE_TYPE.BACK_IN_HALL;
    return isReturning
      ? { act_list: [{ act_id: 1077, act_type: ActiveType.ActTypeTimeLogin }] }
      : getSceneActivities!(call);
  };

  await sitDown(1011);
  // Without a place at a desk, the hall no longer regards the player as being in a hand, so the
  // client can leave for good.
  hall.setPlace(globalData.myUid, {});
  eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  await client.seen('UiActTimeLogin');
  hall.handlers.getSceneActivities = getSceneActivities;
  expect(hub.scenceManager.isInHall()).toBe(true);
});

test('a player who leaves the table stays in the hall when the late response about doubling the hand arrives', async () => {
  const { getGameStatistics: sendHandCount } = hall.handlers;
  // Holds the response back for three seconds. The player leaves about one second after the table
  // appears, so it arrives when they are on the way or already in the hall.
  hall.handlers.getGameStatistics = async (call) => {
    await sleep(3000);
    return sendHandCount!(call);
  };

  void hub.deskManager.checkAndEnterGameByRoomId(1011);
  await client.until('the table', () => hub.uiManager.getUIVisible('UiGameUser'));
  hub.uiManager.get_loaded_ui('uigameguidepop')?.hide();
  await time.pass(1000);
  eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  // Twice the delay, so that the late response has certainly arrived and could have pulled the
  // player back.
  await time.pass(6000);
  hall.handlers.getGameStatistics = sendHandCount;
  expect([hub.scenceManager.isInHall(), hub.uiManager.getUIVisible('UiGameMatching')]).toEqual([true, false]);
});

test('a table that the player has left doesn’t read the next one’s messages', async () => {
  await sitDown(1011);
  await client.leaveTable();
  const head = Object.assign(new MessageHead(), { TM: 2, FuncId: 4041503 });
  // Delivers the frame the way network messages arrive. Its body is ten zero bytes, and a table
  // that still listened would try to read them.
  eventMananger.sendEvent(EventName.on_net_message, packFrame(head, new Uint8Array(10)));
  expect(problems).toEqual([]);
});
