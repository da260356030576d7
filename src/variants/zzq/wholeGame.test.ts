/*
 * Plays the market game through the real client against a local hall in the same process, and
 * checks that both sides agree. One `world` serves all the tests. A test usually calls `sitDown`,
 * which returns once the first round has begun, and then acts through `client().move` or simulated
 * touches. Game time advances with `time.pass` or while `world.until` waits for a condition.
 * Because client and hall are both within reach, a test can change the state of one side directly
 * and watch how the other reacts.
 */
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { deskOf, games } from '../../../localhall/Desk.ts';
import { addItems } from '../../../localhall/handlers/bagItems.ts';
import { coinRoomStateOf } from '../../../localhall/handlers/coinDesks.ts';
import { COINS } from '../../../localhall/items.ts';
import { chooseMarketMove } from '../../../localhall/market/computer.ts';
import type { MarketDesk } from '../../../localhall/market/MarketDesk.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { app } from '../../engine/app.ts';
import { touches } from '../../engine/touch/touches.ts';
import { hub } from '../../hub.ts';
import { tileValues } from '../../table/board/notation.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { type Spot, spotPosition } from './gestures.ts';
import { MERGED, MOVE_CODE } from './Market.ts';
import { messages } from './messages.ts';
import { zzqToast } from './windows/zzqToast.ts';
import type { zzqClient } from './zzqClient.ts';

const world = new WholeClient();
const { hall, line, time } = world;
beforeAll(() => world.start());
afterEach(async () => {
  // Some tests end with the settlement still open, so it is hidden before the table is left.
  hub.uiManager.HideFrm('zzqGameDiss');
  await world.leaveTable();
});
afterAll(() => world.stop());

/**
 * These are functions, so that each call reads the current objects. After a game has ended,
 * `desk()` is undefined, and the loop over a whole game relies on that.
 */
const client = () => globalData.gameClient as zzqClient;
const player = () => hall.players.find(globalData.myUid)!;
const desk = () => deskOf(hall, player());
const marketDesk = () => (desk() as any)?.game as MarketDesk | undefined;
/**
 * Leaves out the shop, because only the server knows its new tiles. Everything else must be the same in the client and
 * on the server.
 */
const withoutShop = (market: object) => JSON.stringify({ ...market, shop: [] });
/**
 * Also true if there is no desk, so that a wait for equality ends when the game does. The
 * comparison is between JSON texts, so even the order of the properties has to match.
 */
const isSame = () =>
  !marketDesk() ||
  withoutShop(marketDesk()!.players[globalData.mySite]!.market) === withoutShop(client().data.moves.shown);

/** Makes the move that a bot would choose, but through the client. */
function playMove(): void {
  const { shown } = client().data.moves;
  // While the connection is down, before the hand has arrived, or once the player is ready, no
  // move is made and the step just passes.
  if (globalData.netState && globalData.loginState && shown.hand.length && !shown.isReady)
    client().move(chooseMarketMove(shown));
}

/** Returns where a place of the market is on the screen, in pixels. */
function pointOf(spot: Spot): [x: number, y: number] {
  const [x, y] = spotPosition(spot);
  const { width, height } = app.screen;
  // Spots are measured from the middle of the screen with y pointing up, touches from the top left
  // corner with y pointing down. On a screen of 1280 × 720 at scale 1, the spot (-100, 50) becomes
  // (540, 310).
  return [width / 2 + x * app.scale, height / 2 - y * app.scale];
}

/** Taps the first tile of a row, which buys it or moves it to another row. */
function tapFirst(row: Spot['row']): void {
  const point = pointOf({ row, at: 0 });
  touches.start(1, ...point);
  touches.end(1, ...point);
}

async function sitDown(): Promise<void> {
  void hub.deskManager.checkAndEnterGameByRoomId(1421);

  // Called repeatedly while waiting, so the rules are closed whenever they appear.
  const hasBegun = () => {
    // Closes the rules, which are shown before a player's first game.
    if (hub.uiManager.getUIVisible('uigamepopui')) hub.uiManager.HideFrm('uigamepopui');
    // The desk exists on the server before the client has its tiles, so all three conditions are
    // needed before a test may touch the hand.
    return marketDesk() && client()?.board?.round === 1 && client().board.market.hand.length;
  };

  await world.until('the first round', hasBegun, 90);
  // The first tiles are shown for a moment before they go to the hand.
  await time.pass(1500);
}

// Stands before the other tests, because they share the same player, who has no earlier game at
// this point.
test('in their first game, the player can merge four equal tiles into one and complete the hand with a tile from the shop', async () => {
  await sitDown();

  const [two, red] = tileValues('2条 中');
  const { data, board } = client();

  client().move({ act: MOVE_CODE.merge, optPai: two });
  // The purchase has to wait until the four tiles have been merged and the gift has arrived, which
  // leaves 11 tiles in the hand.
  await world.until('the gift', () => data.moves.shown.hand.length === 11, 5);
  client().move({ act: MOVE_CODE.buy, optPai: red, optIdx: 0, optIdx1: 0 });
  // A bought tile first lies in a box. This second move takes it from there to the hand, and is
  // made without waiting for the response to the first.
  client().move({ act: MOVE_CODE.take, optPai: red, optIdx: 0 });
  await world.until('the win', () => board.worth?.canHu, 5);
  expect(board.worth).toMatchObject({ huName: '平胡 合成×2', score_1: 2 });
  expect(world.problems).toEqual([]);
});

// The number is how many steps lie between two cuts, and 0 means none. A step lasts at least 400
// ms, so 60 steps are about 24 seconds and 28 about 11. Every cut after 60 steps is followed by a
// comparison in the same step, but with 28 this happens only at each 140th step.
test.each([
  ['a whole game', 0],
  ['a whole game with dropped connections', 60],
  ['a whole game with many dropped connections', 28],
])(
  'in the game where players buy tiles at a market, client and server agree on the player’s tiles and crystals throughout %s',
  async (_, stepsBetweenCuts) => {
    const coins = player().user.gold_bean;
    await sitDown();

    // Taken from the desk now, because `desk()` no longer returns it when the result is checked.
    const { players, scores } = desk()!;
    tapFirst('shop');
    // No time has passed since the tap, so the client shows the purchase before the server can
    // respond. A place whose tile has been bought has the value 0.
    expect(client().data.moves.shown.shop[0]!.value).toBe(0);

    let rounds = 0;
    for (let step = 1; desk(); step++) {
      // At 400 ms each, 3000 steps are 20 minutes of game time. Without this limit, a game that
      // hangs would keep the loop running forever.
      if (step > 3000) throw new Error('the game has no end');
      if (stepsBetweenCuts && step % stepsBetweenCuts === 0) line.cut();
      // Keeps the highest round seen, because the client clears its data whenever the table is
      // restored and might show a lower one for a moment.
      rounds = Math.max(rounds, client().board.round);
      playMove();
      await time.pass(400);
      // Waits for equality instead of expecting it at once, because a response may still be on its
      // way or the connection may just be coming back.
      if (step % 10 === 0) await world.until('the same market', isSame, 30);
    }

    await world.until('the settlement', () => hub.uiManager.getUIVisible('zzqGameDiss'), 30);
    expect(rounds).toBe(6);

    // The player's result for all rounds, which may be 0.
    const sum = scores[0]![players.indexOf(globalData.myUid)]!;
    expect(player().user.gold_bean).toBe(coins + sum);

    const shownCoins = () => hub.userManager.getLocalUserData(globalData.myUid).gold_bean;
    await world.until('the coins', () => shownCoins() === coins + sum, 30);
    // Only these errors are allowed, because a message may be sent just as the connection drops.
    expect(world.problems.filter((words) => !JSON.stringify(words).includes('ws已被关闭'))).toEqual([]);
  },
);

// The second case hides the page for 10 seconds, longer than the whole test needs, so the result
// has to appear without the page being visible.
test.each([
  ['', () => {}],
  [' and the page is hidden', () => world.hidePage(10_000)],
])('the result of a round shows the hands even if the coins arrive first%s', async (_, prepare) => {
  await sitDown();
  prepare();

  const players = desk()!.players.map((user_id) => ({ user_id, real_score: 0, cur_score: 100, rank: 1 }));
  // Sent straight to the client, because the order of the two messages matters here. With
  // `is_over` set, `showRound` would leave the display to the settlement.
  eventMananger.sendEvent(EventName.on_deal_hallmsg, Hall.coinsPaid.id, { is_over: 0, players });
  // `awaitHands` checks every 100 ms, up to ten times. After 200 ms it is still waiting, so the
  // hands arrive in time.
  await time.pass(200);

  const hand = { handInfos: [{ paiVal: 11, paiFlag: 0 }], aGangInfos: [], score: 3, huName: '平胡' };
  const playerInfos = players.map((_, pSite) => ({ pSite, ...hand }));

  eventMananger.sendEvent(EventName.on_deal_gamemsg, messages.ROUND_RESULT, { playerInfos });
  await world.seen('zzqGameResult', 3);

  const { rows } = hub.uiManager.get_loaded_ui('zzqGameResult')!;
  expect(rows.children.map((row) => row.find('player/kinds@')!.children.length)).toEqual([2, 2, 2, 2]);
});

test('if the player makes a move just as a round ends, its result appears only once, and the next round begins on time', async () => {
  await sitDown();
  const showResult = vi.spyOn((await hub.uiManager.getUiFrmPromise('zzqGameResult'))!, 'reload');

  // Ends the round on the server and taps in the same instant, so the move is made before the
  // client has handled the result.
  (marketDesk() as any).endRound();
  tapFirst('shop');
  await world.until('the next round', () => client().board.round === 2, 30);
  expect(showResult).toHaveBeenCalledOnce();
  const clockError = client().board.endsAt - (marketDesk() as any).endsAt;
  expect(Math.abs(clockError)).toBeLessThan(500);
});

test('if the player asks for recommended hands again, their window stays open for its full time and shows descriptions that couldn’t be loaded before', async () => {
  await sitDown();

  const form = (await hub.uiManager.getUiFrmPromise('zzqGameTuiJian'))!;
  const advice = { handInfos1: [], aGangInfos1: [], huName1: '平胡', huBei1: 1, handInfos2: [], aGangInfos2: [] };
  // Only the first load fails. The second goes to the real loader and can supply the description.
  const load = vi.spyOn(hub.remoteAssetsHelper, 'load_res').mockResolvedValueOnce(null);
  const show = async () => {
    form.show({ ...advice, huName2: '', huBei2: 0 } as never);
    await time.pass(2000);
    return [form.node.active, form.cardTypedes1.text];
  };

  expect(await show()).toEqual([true, '【平胡】']);
  expect(await show()).toEqual([true, expect.stringMatching(/^【平胡】.+/)]);
  // The second display began at 2 seconds and was still open at 4, so the first one's timer didn't
  // close it. At 5.5 seconds, 3.5 after the second display began, the window must be gone.
  await time.pass(1500);
  expect(form.node.active).toBe(false);
  load.mockRestore();
});

test('a tile that is bought while the table is being restored stays in the player’s box', async () => {
  await sitDown();
  client().requestFullTable();
  // Tapped before the full table has arrived, so the restored state must not wipe out this
  // purchase.
  tapFirst('shop');

  const bought = () => client().data.moves.shown.boxes[0]!.value;
  const value = bought();

  await time.pass(3000);
  expect([value > 0, bought(), isSame()]).toEqual([true, value, true]);
});

test('if the connection drops just as a table is found, the game still begins without a long wait, and the menu button is shown', async () => {
  const createDesk = games[4119]!;
  let foundAt = 0;
  // Wraps the function that creates the desk, to note the time and cut the connection at exactly
  // that moment. The original is put back below, because later tests use the same table of games.
  games[4119] = (desk) => {
    foundAt = time.now();
    line.cut();
    return createDesk(desk);
  };

  await sitDown();
  games[4119] = createDesk;
  // This includes the 1.5 seconds that `sitDown` waits at its end.
  expect(time.now() - foundAt).toBeLessThan(10_000);
  expect(hub.uiManager.get_loaded_ui('UiGameMain')!.btnMenu.active).toBe(true);
});

test('an activity that the player has opened during the search for opponents closes when the game begins', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(1421);
  const activities = () => hub.uiManager.get_loaded_ui('UiGameMain')?.activeBtnArr.node.children ?? [];
  await world.until('the buttons of the activities', () => activities().length);
  activities()[0]!.component(UIEventListener)!.click();
  await world.seen('UiActGameHongbao');
  // Asks for the same room again while the search is already running, then waits for the first
  // round as usual.
  await sitDown();
  expect(hub.uiManager.getUIVisible('UiActGameHongbao')).toBe(false);
});

test("a second tap right after the first doesn't move the tile that has slid to the same place", async () => {
  await sitDown();

  const count = () => client().data.moves.shown.hand.length;
  const startCount = count();

  tapFirst('hand');
  await time.pass(150);
  tapFirst('hand');
  // The tap after 150 ms is ignored. The one 450 ms after the first counts again, so the hand has
  // lost two tiles after three taps.
  expect(count()).toBe(startCount - 1);
  await time.pass(300);
  tapFirst('hand');
  expect(count()).toBe(startCount - 2);
});

test('the last tile of the hand can be dragged to the shop while another one is being sold', async () => {
  await sitDown();

  const { hand } = client().data.moves.shown;
  client().move({ act: MOVE_CODE.sell, optPai: hand[0]!.value, optIdx: 0 });
  touches.start(1, ...pointOf({ row: 'hand', at: hand.length - 1 }));
  // The finger stays down during the sale. The touched tile moves from index `hand.length - 1` to
  // `hand.length - 2`, and the drag must still hold on to it.
  await world.until('the sale', () => client().data.moves.shown.hand.length < hand.length, 5);

  const price = app.scene.canvas.find('market/gain@')!;
  touches.move(1, ...pointOf({ row: 'shop', at: 0 }));
  expect(price.active).toBe(true);
  touches.end(1, ...pointOf({ row: 'shop', at: 0 }));
  await world.until('the second sale', () => client().data.moves.shown.hand.length === hand.length - 2, 5);
  expect(world.problems).toEqual([]);
});

test('a player who has doubled their winnings is marked from the first round', async () => {
  // Set before the game begins, because `startGame` requests these states only once, at its start.
  coinRoomStateOf(player()).isDoubled = true;
  await sitDown();

  const { panels } = hub.uiManager.get_loaded_ui('UiGameUser') as any;
  const areMarked = panels.map(({ parts }: any) => parts.double.active);
  expect(areMarked).toEqual([true, false, false, false]);
});

test('the others wait once for a player who runs out of coins, who can still buy some after later rounds', async () => {
  await sitDown();

  const game = marketDesk() as any;
  // A loss equal to the whole balance leaves exactly 0 coins.
  game.players[globalData.mySite].wonCoins = -player().user.gold_bean;
  game.endRound();
  await world.seen('uiActKingComeBack_simple', 5);
  await time.pass(40_000);
  expect(client().board.round).toBe(1);
  await world.until('the second round', () => client().board.round === 2, 30);

  game.endRound();
  await world.seen('uiActKingComeBack_simple', 5);
  // Far less than the 40 seconds waited above: the others don't wait a second time, and the player
  // counts as ready without playing.
  await world.until('the third round', () => client().board.round === 3, 12);
  expect(client().data.moves.shown.isReady).toBe(true);
  expect(hub.uiManager.getUIVisible('uiActKingComeBack_simple')).toBe(false);

  game.endRound();
  await time.pass(3000);
  // The coins arrive while the third result is shown, so the player takes part again from the
  // fourth round.
  addItems(hall, player(), [{ prop_id: COINS, prop_num: 50_000 }]);
  await world.until('the fourth round', () => client().board.round === 4, 30);
  expect(client().data.moves.shown.isReady).toBe(false);
});

test('on a slow connection, a second tap on a button of the market does nothing until the server has responded to the first', async () => {
  await sitDown();

  const game = marketDesk()!;
  const handleRequest = game.handleRequest.bind(game);
  // Each request reaches the desk a second late. The second click comes after 700 ms, before the
  // response to the first, and the 2 seconds after it let everything settle.
  game.handleRequest = (...request) => void time.after(1000, () => handleRequest(...request));
  // Set on both sides, or `isSame` would fail at the end. If each button counts once, 20 - 3 - 1 =
  // 16 crystals remain.
  for (const market of [game.players[globalData.mySite]!.market, client().board.market]) market.crystals = 20;

  for (const name of ['buyLayer', 'btn_refresh']) {
    const button = app.scene.canvas.find(`market/${name}@`)!.component(UIEventListener)!;
    button.click();
    await time.pass(700);
    button.click();
    await time.pass(2000);
  }

  // One more box costs 3 crystals, and new tiles in the shop cost 1.
  expect(client().data.moves.shown).toMatchObject({ boxes: { length: 4 }, crystals: 16 });
  expect(isSame()).toBe(true);
});

test('the player is told why a merged tile doesn’t fit into the hand', async () => {
  await sitDown();
  const { market } = client().board;
  // Nine tiles and three more make 12. Only the client's board is changed, so the client has to
  // refuse the move by itself.
  market.hand = tileValues('123456789条 123万').map((value) => ({ value, flag: 0 }));
  market.boxes[0] = { value: 5, flag: MERGED };

  const showToast = vi.spyOn(zzqToast, 'showToast');
  tapFirst('box');
  expect(showToast).toHaveBeenCalledWith('手牌空位不足，合成的牌要占三个位置');
  expect(market.boxes[0].flag).toBe(MERGED);
  showToast.mockRestore();
});

test('taps on the market are ignored during the search for opponents for the next game', async () => {
  await sitDown();
  desk()!.endHand([0, 0, 0, 0]);
  await world.until('the settlement', () => hub.uiManager.getUIVisible('zzqGameDiss'), 60);

  void hub.deskManager.goldAgainPlayGame();
  await time.pass(500);
  // The old desk is gone and no new one exists yet, so `move` returns false.
  expect([desk(), client().move({ act: MOVE_CODE.lock })]).toEqual([undefined, false]);

  const refreshButton = app.scene.canvas.find('market/btn_refresh@')!;
  const showToast = vi.spyOn(zzqToast, 'showToast');
  refreshButton.component(UIEventListener)!.click();
  expect(refreshButton.opacity).toBeLessThan(255);
  expect(showToast).not.toHaveBeenCalled();
});
