/*
 * Plays real hands of the blood battle from end to end: one client talks to a hall server in the
 * same process, and each test checks what both sides hold afterwards. A test typically joins a
 * table and waits for its turn or for the choice of tiles. It then changes the server's hand
 * through `game()` to force a rare situation. Since such changes bypass the messages, the client
 * learns of them by asking for the table, reconnecting or getting the next message. Conditions are
 * polled with `until`, and `problems` collects what went wrong on the way. The client and the hall
 * are shared by all tests, so replaced handlers must be put back.
 */
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { kinds as jackpots } from '../../../localhall/activities/jackpots.ts';
import { deskOf } from '../../../localhall/Desk.ts';
import { addItems, countOf, takeItems } from '../../../localhall/handlers/bagItems.ts';
import { down, move, up } from '../../../testing/fakeFinger.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { ActiveType } from '../../core/constants/ActiveType.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient, tableClientOrNull, tableData } from '../../core/state/openTable.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { touches } from '../../engine/touch/touches.ts';
import { hub } from '../../hub.ts';
import { COINS } from '../../services/player/items.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import { type Board, handOf } from '../board/Board.ts';
import { tiles, tileValues } from '../board/notation.ts';
import { mjClientBase } from '../client/mjClientBase.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import type { GameDesk } from '../desk/GameDesk.ts';
import { flowData } from '../flow/flowData.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { bloodData } from './bloodData.ts';
import { ANY_THREE } from './swapKinds.ts';

const { OPT_CHU_PAI, OPT_HU } = Opt_Enum_MJ;
/** Item that tops up the coins to 20000. */
const REFILL = 951;
/** The value of the tile 3条, which completes the hand that `drawWinningTile` deals. */
const [WINNING_TILE] = tileValues('3条');
/**
 * One client serves all tests, so a test that depends on a certain balance sets `gold_bean` itself
 * instead of relying on what the previous test has left.
 */
const client = new WholeClient();
/**
 * These are taken out once and are still used after `client.reload()`, so the tests rely on a
 * reload keeping the same hall, clock and list of problems.
 */
const { time, hall, line, problems } = client;
/**
 * Bound, because a method that is taken off its object would lose `this`.
 */
const until = client.until.bind(client);
const waitForForm = client.seen.bind(client);

// A winner sometimes gets a jackpot, and then has enough coins for another desk without a refill.
delete jackpots[ActiveType.ActTypeBlessingBigReward]!.played;

beforeAll(() => client.start());
// Each test starts by joining a table, so the previous one must be left even if its hand is still
// running.
afterEach(() => client.leaveTable());
afterAll(() => client.stop());

/**
 * Looked up on each call, because the client's user ID isn't known until `beforeAll` has started
 * the client.
 */
const player = () => hall.players.find(globalData.myUid)!;
/**
 * Undefined while the player sits at no desk, which also happens between two desks. Waits for a
 * new desk therefore check that there is a desk before they compare its ID with the old one.
 */
const desk = () => deskOf(hall, player());
/** The server's object that runs the hand at this desk, with access to its private members. */
const game = () => desk()?.game as any;
const isShown = (name: WindowName) => hub.uiManager.getUIVisible(name);

/** Closes the guide, which opens before a player's first hand. */
function closeGuide(): void {
  if (isShown('uigameguidepop')) hub.uiManager.HideFrm('uigameguidepop');
}

/**
 * Turns off auto-play, which starts while the player is waiting. It would move for them. Returns false if it was off.
 */
function turnOffAutoPlay(): boolean {
  const { mySite } = globalData;
  const { autoPlayStates } = game();
  if (!autoPlayStates[mySite]) return false;

  // The flag is changed directly in the server's object, which sends nothing to the client. The
  // next line therefore tells the client separately, so that both sides agree.
  autoPlayStates[mySite] = false;
  tableClient(mjClientBase).cmd_506(0);
  return true;
}

/** Joins a table and waits until the player has to discard. */
async function waitForTurn(room: number): Promise<void> {
  // Not awaited, because joining is only the start: the polling below also has to close the guide
  // and stop auto-play while the table opens and the tiles are dealt.
  void hub.deskManager.checkAndEnterGameByRoomId(room);

  // Polled until it returns true, and acts on the way. Until there is a desk with a hand that has
  // begun, it returns false. If it had to turn off auto-play, it also returns false, so that the
  // turn is judged afresh at the next poll.
  const isAsked = () => {
    closeGuide();
    if (!game()?.hand.hasBegun) return false;
    // The client may already have sent a move.
    if (turnOffAutoPlay()) return false;

    const { mySite } = globalData;
    // The turn alone isn't enough: the server must also have an open question for this seat, or an
    // answer given by the test would have nothing to answer.
    return game().hand.turn === mySite && game().questions.at(mySite);
  };
  await until('the own turn', isAsked, 180);
}

/** The window in which the player chooses tiles to exchange. */
const exchangeForm = () => hub.uiManager.get_loaded_ui('UiGamexuezhuansz');

function isAskedForTiles(): boolean {
  closeGuide();
  // Looks at the root and not at `isShown`, because the window can be open with its content
  // hidden, as it is during auto-play. The result is a real boolean, since tests compare it with
  // `false`.
  return !!exchangeForm()?.root.active;
}

/** Joins a table and waits until the player has to choose tiles to exchange. */
async function waitForExchange(room: number): Promise<void> {
  void hub.deskManager.checkAndEnterGameByRoomId(room);
  await until('the choice of tiles', isAskedForTiles, 90);
}

/** In the player's turn, gives them a ready hand and the tile that wins it. */
async function drawWinningTile(): Promise<void> {
  // Replaces the tiles on the server: 123, 456 and 789万, the pair 55条 and the open run 12条 make 13
  // tiles, and the drawn 3条 completes the run as the 14th. The moves that were offered for the old
  // tiles no longer apply, so they are offered again. The client then requests the full table,
  // because it hasn't been told of the new tiles.
  const { hand } = game();
  const seat = hand.board.seats[globalData.mySite];
  Object.assign(seat, { hand: tiles('123456789万 55条 12条'), drawn: tiles('3条'), givenUpSuit: 3 });
  hand.offerOwnMoves();
  tableClient(mjClientBase).requestFullTable();
  await waitForForm('UiGameOper');
}

/**
 * Answers on the server in the player's name, without a tap in the client. Needs `drawWinningTile`
 * first, which makes the win one of the offered moves.
 */
const win = () => game().handleAnswer(globalData.mySite, OPT_HU, [WINNING_TILE]);
/**
 * Calls the private method behind the button, so it skips the guard that lets one change of desk
 * run at a time. Tests don't await the promise, but wait for the effects.
 */
const changeDesk = () => (hub.uiManager.get_loaded_ui('uiGamexuezuserflg') as any).changeDesk();

test('a winner can change desks, even after a dropped connection, and keeps the coins they have won', async () => {
  const coins = player().user.gold_bean;
  await waitForTurn(1001);
  await drawWinningTile();
  win();
  await waitForForm('uiGamexuezuserflg');
  // Players who were away when they won return to a table with auto-play on.
  game().autoPlayStates[globalData.mySite] = true;
  line.cut();
  // The window from before the cut is still open at first. Without waiting for it to disappear,
  // the next wait would be satisfied by the old window, before the table is restored.
  await until('the restored table', () => !isShown('uiGamexuezuserflg'));
  await waitForForm('uiGamexuezuserflg');
  expect([isShown('UiGameOper'), hub.uiManager.get_loaded_ui('UiGameMain')!.tuoguan.active]).toEqual([false, false]);

  // Read before the change, since `desk()` afterwards returns nothing or the new desk.
  const oldDeskId = desk()!.id;
  void changeDesk();
  await until('another desk', () => desk() && desk()!.id !== oldDeskId, 90);

  const won = player().user.gold_bean - coins;
  expect(won).toBeGreaterThan(0);
  // The hand that the player has left ends without them.
  await time.pass(200_000);
  expect(problems).toEqual([]);
});

test.each([
  ['a winner', 'uiGamexuezuserflg', (): void => void changeDesk()],
  ['a player without coins', 'uigameHitFly', (): void => hub.uiManager.get_loaded_ui('uigameHitFly')!.againGame()],
] as const)(
  'if %s asks for another desk and then returns to the hall, nothing of the table opens there',
  async (_, windowName, askForDesk) => {
    // Enough coins for the room, so that the change of desk isn't held up by a refill or an offer
    // of coins.
    player().user.gold_bean = 20_000;
    await waitForTurn(1001);
    // Stands in for a win or a loss of all coins. Without this flag, `changeDesk` only shows a
    // message and sends no request.
    tableData(mjDataBase).is_GoldFly = true;
    hub.uiManager.getUiFrm(windowName, (form) => form.show());
    await waitForForm(windowName);

    // On a slow connection, the server's response arrives only after the player has left.
    const { leaveDeskDuringHand: leaveDesk } = hall.handlers;
    hall.handlers.leaveDeskDuringHand = async (call) => {
      await sleep(3000);
      return leaveDesk!(call);
    };

    // The request goes out now and its reply is due after 3000. The player leaves after 1000, and
    // the 5000 that pass in the hall let the late reply arrive there.
    askForDesk();
    await time.pass(1000);
    eventMananger.sendEvent(EventName.on_gamebf__closeroom);
    await until('the hall', () => hub.scenceManager.isInHall());
    await time.pass(5000);
    // The hall is shared, so later tests would otherwise get the slow reply too.
    hall.handlers.leaveDeskDuringHand = leaveDesk;

    const tableWindows = (['UiGameMain', 'uigameDoubleStart', 'UiHallTip'] as const).filter(isShown);
    expect([tableWindows, globalData.deskStateType, problems]).toEqual([[], DeskState.none, []]);
  },
);

test('a winner who plays on and reconnects after drawing a tile sees again what their hand waits for', async () => {
  await waitForTurn(1041);
  await drawWinningTile();
  win();

  const { mySite } = globalData;
  const { hand } = game();
  // The winner must not win again at once.
  hand.wall.tiles = hand.wall.tiles.filter((value: number) => value !== WINNING_TILE);
  // Having won isn't enough: the winner must be on turn again with an open question, which means
  // that they have drawn another tile.
  const hasDrawn = () => hand.hasWon(mySite) && hand.turn === mySite && game().questions.at(mySite);
  await until('the next draw', hasDrawn, 90);
  // The winner's next discard would otherwise be made before the table is restored.
  game().questions.at(mySite).stop();
  line.cut();

  await until('the restored table', () => tableData(flowData).board.seats[mySite]!.drawn.length > 0);
  await until('the next discard', () => hand.turn !== mySite);
  const waits = () => tableData(flowData).canHuArr?.paiArr.map(({ paiVal }) => paiVal) ?? [];
  await until('the list of winning tiles', () => waits().length > 0);
  // The 12条 in the hand still wait for 3条. Taking that tile out of the wall prevents another win
  // by drawing it, but doesn't change what the hand waits for.
  expect(waits()).toContain(WINNING_TILE);
  expect(problems).toEqual([]);
});

test('a winner who has to buy coins for another desk can still go there afterwards', async () => {
  await waitForTurn(1001);
  // Taken away only after joining, so that the empty purse affects the change of desk and not the
  // way to this table.
  player().user.gold_bean = 0;
  await drawWinningTile();
  win();
  await waitForForm('uiGamexuezuserflg');

  const oldDeskId = desk()!.id;
  // First, the player is offered free coins as relief.
  void changeDesk();
  await waitForForm('UiActSubsidy');
  hub.uiManager.HideFrm('UiActSubsidy');
  // Some wins pay enough coins for another desk.
  takeItems(hall, player(), [{ prop_id: COINS, prop_num: player().user.gold_bean }]);
  await time.pass(1000);
  // The offer of free coins is made once per win, so this second call passes it by and leads to a
  // question or a way to buy coins instead.
  void changeDesk();
  await waitForForm('UiHallTip');
  hub.uiManager.HideFrm('UiHallTip');
  // The old desk is already left, but the button must still be there, because the player needs it
  // once more after buying coins.
  expect([desk(), isShown('uiGamexuezuserflg')]).toEqual([undefined, true]);

  addItems(hall, player(), [{ prop_id: COINS, prop_num: 20_000 }]);
  await time.pass(1000);

  const own = globalData.deskPlayers.find(({ uid }) => uid === globalData.myUid);
  // The balance shown at the table must follow the purchase, although the player has already left
  // the desk.
  expect(own?.score).toBe(player().user.gold_bean);
  void changeDesk();
  await until('another desk', () => desk() && desk()!.id !== oldDeskId, 90);
  expect(isShown('uiGamexuezuserflg')).toBe(false);
  expect(problems).toEqual([]);
});

test('a winner without coins changes desks by using a refill card, and isn’t offered other ways to get coins', async () => {
  await waitForTurn(1001);
  player().user.gold_bean = 0;
  addItems(hall, player(), [{ prop_id: REFILL, prop_num: 1 }]);
  await drawWinningTile();
  win();
  await waitForForm('uiGamexuezuserflg');

  const oldDeskId = desk()!.id;
  void changeDesk();
  await until('another desk', () => desk() && desk()!.id !== oldDeskId, 90);
  // The card fills the balance up to 20000 instead of adding 20000, so coins from the win make no
  // difference. As the refill comes before the offer of coins, the player no longer lacks any and
  // the offer is skipped.
  expect([player().user.gold_bean, countOf(player(), REFILL)]).toEqual([20_000, 0]);
  expect([isShown('UiActSubsidy'), problems]).toEqual([false, []]);
});

/** In the player's turn, another player wins all of their coins. */
function loseAllCoins(): void {
  // Must be called in the player's own turn, because it needs their open choices. The payment goes
  // to the next seat, counted round the table: from seat 3 it goes to (3 + 1) % 4 = 0. The discard
  // of the last choice's tiles then ends the turn, so that the hand moves on.
  const { mySite } = globalData;
  const { hand } = game();
  hand.pay({ to: (mySite + 1) % 4, from: [mySite], times: 10_000, code: 0, names: ['刮风'] });
  game().handleAnswer(mySite, OPT_CHU_PAI, hand.openChoices.get(mySite).at(-1).tiles);
}

test.each([
  ['in a blood battle, the other players play on after a player has lost all coins', 1001],
  ['in a blood battle to the last tile, the other players play on after a player has lost all coins', 1041],
  ['in a blood battle with element cards, the other players play on after a player has lost all coins', 2311],
])('%s', async (_, room) => {
  player().user.gold_bean = 20_000;
  await waitForTurn(room);

  const { mySite } = globalData;
  const { hand } = game();
  const main = hub.uiManager.get_loaded_ui('UiGameMain')!;

  main.requestAutoPlay();
  loseAllCoins();
  await until('the trusteeship', () => main.tuoguan.active);
  await waitForForm('uigameHitFly', 90);
  // The eliminated seats are spread into the list, so this also proves that the player is the only
  // one who is out. Auto-play, which was on when the coins were lost, must have ended.
  expect([...hand.eliminatedSeats, player().user.gold_bean, main.tuoguan.active]).toEqual([mySite, 0, false]);
  // Simulates a player who lost all coins while offline: auto-play is still on, and the message that they are out of
  // the hand hasn't been shown.
  game().autoPlayStates[mySite] = true;
  hub.uiManager.HideFrm('uigameHitFly');
  line.cut();
  await time.pass(8000);
  expect([main.tuoguan.active, isShown('uigameHitFly')]).toEqual([false, true]);

  const { length } = hand.board.seats[mySite].discards;
  await waitForForm('uiGamediss', 900);
  // An unchanged number of discards shows that the others finished the hand without any further
  // move by this player.
  expect([hand.board.seats[mySite].discards.length, player().user.gold_bean]).toEqual([length, 0]);
  expect(problems).toEqual([]);
});

test('a player who has lost all coins but gets new ones in time stays in the hand', async () => {
  player().user.gold_bean = 20_000;
  await waitForTurn(1041);

  const { mySite } = globalData;
  loseAllCoins();
  // The coins must arrive while the server still waits for them: status 2 lasts only until the
  // player is either out or solvent again, which is status 0 below.
  await until('the question', () => game().coinStatusOf(mySite) === 2);
  player().user.gold_bean += 5000;

  const { hand } = game();
  await until('another turn', () => hand.turn === mySite && hand.openChoices.has(mySite), 90);
  expect([game().coinStatusOf(mySite), [...hand.eliminatedSeats], isShown('uigameHitFly')]).toEqual([0, [], false]);
  expect(problems).toEqual([]);
});

test('a player who is out of a hand without coins can move to another desk after getting new ones', async () => {
  player().user.gold_bean = 20_000;
  await waitForTurn(1001);

  const oldDeskId = desk()!.id;
  loseAllCoins();
  await waitForForm('uigameHitFly', 90);

  addItems(hall, player(), [{ prop_id: COINS, prop_num: 20_000 }]);
  await time.pass(1000);
  hub.uiManager.get_loaded_ui('uigameHitFly')!.againGame();
  await waitForForm('uigameDoubleStart');
  // Here the next hand starts only when the player confirms it in the window for doubling.
  hub.uiManager.get_loaded_ui('uigameDoubleStart')!.onClickStart();
  await until('another desk', () => desk() && desk()!.id !== oldDeskId, 90);
  expect([isShown('uigameHitFly'), problems]).toEqual([false, []]);
});

test('a player who is out of a hand without coins continues by using a refill card, and isn’t offered other ways to get coins', async () => {
  player().user.gold_bean = 20_000;
  addItems(hall, player(), [{ prop_id: REFILL, prop_num: 1 }]);
  await waitForTurn(1001);
  loseAllCoins();
  await waitForForm('uigameHitFly', 90);

  hub.uiManager.get_loaded_ui('uigameHitFly')!.btn_start.component(UIEventListener)!.click();
  await until('the start of the next hand', () => !isShown('uigameHitFly'));
  await time.pass(1000);
  expect([player().user.gold_bean, countOf(player(), REFILL)]).toEqual([20_000, 0]);
  expect([hub.scenceManager.isInGamesceen(), isShown('UiActSubsidy'), problems]).toEqual([true, false, []]);
});

test('a tile that was raised during the deal is lowered when the player has to choose three tiles to exchange', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(1001);

  // Polled before the table exists, so it must cope with a missing client. `own` then returns an
  // empty list, which counts as not dealt.
  const data = () => tableClientOrNull(mjClientBase)?.data;
  const own = () => data()?.board.seats[globalData.mySite]?.hand ?? [];
  const isDealt = () => {
    closeGuide();
    return own().length > 0;
  };

  await until('the deal', isDealt, 90);
  data()!.hand.raised = own()[0]!;
  await until('the choice of tiles', () => data()!.hand.picks, 90);
  expect(data()!.hand).toMatchObject({ raised: null, picks: { length: 3 } });
});

test('a finger that slides along the hand picks every tile that it reaches for the exchange', async () => {
  await waitForExchange(1001);
  // No tile is picked any more. Right after this tap on a button, touches are ignored.
  UIEventListener.Get(exchangeForm()!.btnagain).click();
  await time.pass(1000);

  const { data, gameDesk } = tableClient(mjClientBase);
  const { tiles: pictures, handCamera } = gameDesk as GameDesk;
  // The first three tiles in the order in which the hand is sorted lie next to each other, so a
  // finger can slide over them in one stroke.
  const reached = data.sortTiles(data.board.seats[globalData.mySite]!).slice(0, 3);
  // Tiles lie in the scene of the table, but the finger moves in interface coordinates, so each
  // position is converted by the camera of the hand.
  const points = reached.map((tile) => handCamera.toInterface(pictures.poseOf(tile)!)!);
  down(points[0]!.x, points[0]!.y);
  for (const { x, y } of points) move(x, y);
  up(points[2]!.x, points[2]!.y);
  expect(data.hand.picks).toEqual(reached);
});

test('a tap on the table while the direction of the exchange is shown doesn’t move the exchanged tiles', async () => {
  await waitForExchange(1001);

  // Otherwise, bots with a good hand would keep their tiles.
  game().exchangeRules.kind = ANY_THREE;
  UIEventListener.Get(exchangeForm()!.btnok).click();
  await until('the arrows', () => exchangeForm()!.arrows.children.length > 0);

  const { tiles: pictures } = tableClient(mjClientBase).gameDesk as GameDesk;
  const placesOfTiles = () =>
    tableData(bloodData)
      .board.seats.flatMap(handOf)
      .map((tile) => pictures.poseOf(tile));
  const places = placesOfTiles();
  const touch = { time: 0, point: { x: 0, y: 0 }, onScreen: { x: 0, y: 0 } };
  for (const event of ['start', 'end'] as const) touches.free.emit(event, touch as never);
  expect(placesOfTiles()).toEqual(places);
});

test('a player can move their tiles after an exchange even if the next message has closed its window too early', async () => {
  await waitForExchange(1001);
  game().exchangeRules.kind = ANY_THREE;
  UIEventListener.Get(exchangeForm()!.btnok).click();
  await until('the arrows', () => exchangeForm()!.arrows.children.length > 0);
  // This happens if the page is hidden while the arrows are shown.
  hub.uiManager.HideFrm('UiGamexuezhuansz');
  await time.pass(3000);
  // The flag must be cleared even though the window that shows the exchange is gone, or the player
  // couldn't move their tiles.
  expect(tableData(bloodData).fapai_ing).toBe(false);
});

test('a player who turns off auto-play while tiles to exchange are being chosen can choose them', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(1001);

  const data = () => tableClientOrNull(mjClientBase)?.data as bloodData | undefined;
  const isAsked = () => {
    closeGuide();
    const main = hub.uiManager.get_loaded_ui('UiGameMain');
    // Turns on auto-play as soon as any seat has tiles, so that it is already on when the question
    // comes. It is repeated at each poll until the client reports the state.
    if (data()?.board.seats.some(({ hand }) => hand.length) && !data()!.trusteeshipState) main?.requestAutoPlay();
    return isShown('UiGamexuezhuansz') && data()?.hand.picks;
  };
  await until('the question', isAsked, 90);

  const form = exchangeForm()!;
  expect([form.root.active, data()!.hasGiven]).toEqual([false, false]);
  hub.uiManager.get_loaded_ui('UiGameMain')!.close_tuoguan();
  await time.pass(1500);
  expect([form.root.active, data()!.hasGiven]).toEqual([true, false]);
});

test('a player who reconnects while choosing tiles to exchange is asked for them again', async () => {
  await waitForExchange(1041);
  // Closed by hand, so that seeing it again proves that the reconnect has opened it.
  hub.uiManager.HideFrm('UiGamexuezhuansz');
  line.cut();
  await until('the choice again', isAskedForTiles, 20);

  const { picks } = tableClient(mjClientBase).data.hand;
  expect(picks).toHaveLength(3);
  // The banker isn't highlighted, because all players choose at the same time.
  const panels = hub.uiManager.get_loaded_ui('UiGameUser')!.node.children;
  expect(panels.some((panel) => panel.child('light@')?.active)).toBe(false);
  // In this room, players may keep their hand instead of exchanging tiles.
  expect(exchangeForm()!.btnbuhuan.active).toBe(true);
  expect(problems).toEqual([]);
});

test('a player who reloads the page after giving tiles away isn’t asked again, and receives the new tiles', async () => {
  await waitForExchange(1001);

  // Delays the exchange, as if the other players were still choosing.
  const { exchange } = game();
  const delayedCalls: unknown[][] = [];
  // Bound before the method is replaced, so that the test can carry out the real exchange later
  // with the recorded arguments.
  const passTiles = exchange.passTiles.bind(exchange);
  exchange.passTiles = (...args: unknown[]) => delayedCalls.push(args);
  UIEventListener.Get(exchangeForm()!.btnok).click();
  await time.pass(1000);
  await client.reload();
  expect([isAskedForTiles(), tableData(bloodData).hasGiven]).toEqual([false, true]);

  const own = ({ seats }: Board) => handOf(seats[globalData.mySite]!).map(({ value }) => value);
  // Compares values, because client and server hold different objects for the same tile. Sorting
  // both lists in the same way makes the order of the tiles irrelevant.
  const hands = () => [tableData(bloodData).board, game().hand.board].map((board) => own(board).sort());
  const [before, dealt] = hands();

  expect(before).toEqual(dealt);
  passTiles(...delayedCalls[0]!);
  await time.pass(5000);
  // Bots with a good hand may give no tiles away. If all of them keep theirs, the player gets their own tiles back.
  expect(exchange.isOver).toBe(true);

  const [after, given] = hands();
  expect(after).toEqual(given);
  expect(problems).toEqual([]);
});

test('a player who reloads the page during the exchange of tiles is asked right away which suit to give up', async () => {
  await waitForExchange(1001);
  UIEventListener.Get(exchangeForm()!.btnok).click();
  await until('the exchange', () => game().exchange.isOver);
  await client.reload();
  // Checked without any waiting after the reload, so the question must come with the restored
  // table.
  expect([game().sharedQuestion.isOpen(globalData.mySite), isShown('UiGamexuezdingq')]).toEqual([true, true]);
  expect(problems).toEqual([]);
});

test('a player who reconnects after giving up a suit still sees it while the others choose theirs', async () => {
  await waitForExchange(1001);
  UIEventListener.Get(exchangeForm()!.btnok).click();

  await waitForForm('UiGamexuezdingq');
  // Keeps the other players from choosing.
  game().sharedQuestion.stop();
  game().submitSuit(globalData.mySite, 2);
  await time.pass(1000);
  line.cut();
  await time.pass(5000);

  const signs = [0, 1, 2, 3].map((seat) => tableData(bloodData).seatMarks(seat).sign);
  // Suit 2 appears as `wan` at the player's own seat. For seat 1, the expected list is choosing,
  // wan, choosing, choosing.
  expect(signs).toEqual([0, 1, 2, 3].map((seat) => (seat === globalData.mySite ? 'wan' : 'choosing')));
  expect(problems).toEqual([]);
});

test('the payment that ends a hand is added to the list of payments', async () => {
  await waitForTurn(1041);

  const { mySite } = globalData;
  const lines = () => (tableData(flowData).Score_details[mySite] ?? []).map(({ score }) => score);
  const { id: desk_id, players } = desk()!;
  // The player gets 777 and each of the three others pays 259, so the payments add up to zero. The
  // unusual amount can't be confused with a payment from the hand itself.
  const payments = players.map((user_id, seat) => ({ user_id, real_score: seat === mySite ? 777 : -259, is_kick: 0 }));

  desk()!.broadcast(Hall.coinsPaid, {
    desk_id,
    is_over: 1,
    extradata: players.map(() => '查大叫;1;3;0').join(),
    players: payments,
  });

  await until('its line', () => lines().includes(777), 20);
  expect(problems).toEqual([]);
});

test('after a reconnect right before the settlement, the payments of the hand are still listed', async () => {
  await waitForTurn(1041);
  // Lets the hand run to its end without moves from the test.
  hub.uiManager.get_loaded_ui('UiGameMain')!.requestAutoPlay();
  await until('the open hands', () => tableData(flowData).areHandsOpen, 900);
  line.cut();
  await waitForForm('uiGamediss');
  // Flattened, because the payments are kept per seat: a list of four empty lists wouldn't count
  // as empty.
  expect(tableData(flowData).Score_details.flat()).not.toEqual([]);
});
