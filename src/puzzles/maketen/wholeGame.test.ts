/*
 * Drives the client and a simulated hall through whole make-ten games, with fake taps, direct
 * button clicks and a clock that the tests advance themselves. One client serves every test: each
 * starts in the lobby and ends in the hall, but the player's items, scores and tower progress
 * carry over. The order of the tests therefore matters: a tower floor can only be entered after
 * earlier tests have passed those below it. Some tests change the board's data or the hall's
 * handlers directly to reach a rare situation quickly.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { addItems, countOf } from '../../../localhall/handlers/bagItems.ts';
import { down, move, tap, up } from '../../../testing/fakeFinger.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { D } from '../../core/config/D.ts';
import { AdResult } from '../../core/constants/AdResult.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { navTo } from '../../core/tools/navigation.ts';
import { setSession } from '../../demo/setSession.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { C10TTL_MODE } from '../../services/rooms/c10ttl.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import type { c10ttlGameDesk } from './board/c10ttlGameDesk.ts';
import { forgetLevel } from './board/savedLevel.ts';
import { c10_prop_id } from './c10_prop_id.ts';
import { countRemaining, landingRow, type Tile } from './rules/Game.ts';
import { drawSupply } from './rules/moves.ts';

const client = new WholeClient();
/**
 * `problems` is the client's own array, so it has to be emptied in place; the check for an empty
 * list at the end of a test also covers earlier tests that didn't empty it.
 */
const { time, hall, problems } = client;

/**
 * Looked up at each call, because the desk can be missing or replaced when the player leaves the
 * game and comes back.
 */
const board = () => globalData.c10_GameDesk as c10ttlGameDesk;
const player = () => hall.players.find(globalData.myUid)!;
const form = (name: WindowName) => hub.uiManager.get_loaded_ui(name) as any;
const press = (name: WindowName, button: string) => UIEventListener.forQuickTaps(form(name)[button]).click();
const ownedCount = (item: number) => countOf(player(), item);

beforeAll(() => client.start());
beforeEach(async () => {
  navTo(5);
  await client.until('the lobby', () => board() && hub.uiManager.getUIVisible('c10ttlStart'));
  await time.pass(1000);
});
afterEach(async () => {
  // A level that is still saved would make the next lobby ask whether to continue it, and that
  // question would get in the way of the next test.
  forgetLevel();
  hub.scenceManager.exit_thirdGGame();
  await client.until('the hall', () => hub.scenceManager.isInHall() && hub.uiManager.getUIVisible('UiHallMain'));
  await time.pass(3000);
});
afterAll(() => client.stop());

/** Taps a tile of the grid, or the supply tile next to it. */
function tapTile(tile: Tile): void {
  const { x, y } = board().worldPositionOf(tile);
  tap(x, y);
}

/**
 * Also ends when the game is over, so a caller that wants to go on playing has to check
 * `isPlaying` again, as `play` does.
 */
const waitForRest = () => client.until('rest', () => board().isAtRest || !board().isPlaying, 30);

/** Plays by following the hints until the result. */
async function play(): Promise<void> {
  // The limit of 400 turns keeps a game that makes no progress from looping forever; the wait for
  // the result window then fails instead.
  for (let turn = 0; board().isPlaying && turn < 400; turn++) {
    await waitForRest();
    if (!board().isPlaying) break;

    const { game, hintPair } = board();
    if (hintPair) {
      // Asked just before each tap, so a tile that is already selected isn't tapped again and the
      // other tile alone completes the pair.
      for (const tile of hintPair) if (!board().isSelected(tile)) tapTile(tile);
    } else {
      // Without a pair, the supply tile goes to the first column with a landing row. If
      // `landingRow` is negative for columns 0 and 1 and 4 for column 2, the index is 2.
      board().dropSupplyOn(game!.columns.findIndex((column) => landingRow(column) >= 0));
    }
    await time.pass(600);
  }
}

/**
 * The page decides which lobby button is pressed. The function returns as soon as the tiles are
 * dealt, before the first row is open, so a test that needs open tiles has to wait for rest as
 * well.
 */
async function enter(page: WindowName, card: string): Promise<void> {
  press('c10ttlStart', page === 'c10ttlSelectCustoms' ? 'btn_ordinary' : 'btn_rank');
  await client.seen(page);
  press(page, card);
  await client.until('the deal', () => board().game);
}

test('a level of the make-ten game is paid for, played to its end and played again', async () => {
  const before = ownedCount(c10_prop_id.tili);
  await enter('c10ttlSelectCustoms', 'simple');
  // Entering the level costs 2 stamina, already taken when the deal is there.
  expect(before - ownedCount(c10_prop_id.tili)).toBe(2);
  await client.seen('c10ttlOpening');
  // A tap on any row of tiles opens the first row. While that row is opening, no tile can be taken.
  tapTile(board().game!.columns[4]![2]!);
  await time.pass(300);
  // 300 milliseconds after the tap the row is still opening, so touches are refused.
  expect(board().mayTouch).toBe(false);
  await play();
  await client.seen('c10ttlDiss');
  press('c10ttlDiss', 'btn_goon');
  await client.until('another game', () => board().isPlaying && !hub.uiManager.getUIVisible('c10ttlDiss'));
  // The player chooses no row, so the first one opens automatically.
  await client.until('the first row', () => board().isAtRest, 15);
  // Takes the first tile of each column: one open row across nine columns gives 9.
  expect(board().game!.columns.filter(([tile]) => tile!.isUp)).toHaveLength(9);
  // Counted from the start of the test: 2 for the first game and 2 for the second.
  expect(before - ownedCount(c10_prop_id.tili)).toBe(4);
  expect(problems).toEqual([]);
});

test('a pair is removed if the player touches its tiles with two thumbs at the same time', async () => {
  await enter('c10ttlSelectCustoms', 'simple');
  await client.until('the first row', () => board().isAtRest, 15);
  const { hintPair } = board();
  const remaining = countRemaining(board().game!);
  // Both places are measured before the first touch, so nothing the first finger causes can shift
  // the second target.
  const places = hintPair!.map((tile) => board().worldPositionOf(tile));
  // The index serves as the finger's number. Both fingers, 0 and 1, are down before either is
  // lifted, which makes the touches overlap.
  for (const [finger, { x, y }] of places.entries()) down(x, y, finger);
  for (const [finger, { x, y }] of places.entries()) up(x, y, finger);
  // No time passes after the release, so the pair has to leave the game's data at once, whatever
  // is still moving on the screen.
  expect(remaining - countRemaining(board().game!)).toBe(2);
});

/** Starts a simple level without paying for it, and waits until its first row has opened. */
async function startFreeLevel(): Promise<void> {
  board().game_Data.game_mode = C10TTL_MODE.SIMPLENESS;
  board().game_start();
  hub.uiManager.HideFrm('c10ttlStart', false);
  await client.until('the first row', () => board().isAtRest, 15);
}

test('a tile that fills an empty column can’t be taken before it appears', async () => {
  await startFreeLevel();
  const { columns } = board().game!;
  const [lastTile, partner] = [columns[0]!.at(-1)!, columns[1]![0]!];
  // Empties the column except for its last tile: with five places, 0 to 3 become null and 4 stays.
  // Removing that tile then leaves the column empty.
  columns[0]!.fill(null, 0, -1);
  // Two open tiles of value 5 form a pair, so both get this value.
  Object.assign(lastTile, { value: 5, isUp: true });
  partner.value = 5;

  // Measured now, because the tile is no longer in the grid once the pair is gone.
  const { x, y } = board().worldPositionOf(lastTile);
  for (const tile of [partner, lastTile]) tapTile(tile);
  // The data holds the replacement immediately, although no time has passed in which it could
  // appear on the screen.
  const newTile = columns[0]!.at(-1)!;
  expect(newTile).not.toBe(lastTile);
  // Hits the place of the removed tile, where the new one is going to be.
  tap(x, y);
  expect(board().isSelected(newTile)).toBe(false);
});

test('the supply tile (next to the grid) can’t be dragged onto a tile with which it forms a pair', async () => {
  await startFreeLevel();
  const game = board().game!;
  // Skips the first tile and takes the second, which becomes the column's front tile when place 0
  // is cleared below.
  const [, partner] = game.columns[0]!;
  game.columns[0]![0] = null;
  Object.assign(partner!, { value: 5, isUp: true });
  // Has to be set before `drawSupply`, so that the drawn tile has the value 5 and matches the
  // partner.
  game.reserve[0] = 5;
  const supply = drawSupply(game);
  // The tiles were changed behind the board's back, so it has to draw them again before positions
  // are measured and touched.
  board().redrawGame();

  const [from, to] = [supply, partner!].map((tile) => board().worldPositionOf(tile));
  down(from!.x, from!.y);
  move(to!.x, to!.y);
  up(to!.x, to!.y);
  // The same tile is still the supply, so the drag neither paired it nor put it into the column.
  expect(game.supply).toBe(supply);
});

test('the supply tile (next to the grid) can be selected while other tiles are still moving', async () => {
  await startFreeLevel();
  const supply = drawSupply(board().game!);
  board().showSupply();
  // This promise never settles, so the board counts as moving for the rest of the test. Awaiting
  // the move would hang.
  void board().runMove(new Promise(() => {}));
  tapTile(supply);
  expect(board().isSelected(supply)).toBe(true);

  // A finger that slips while it taps the tile deselects it again.
  const { x, y } = board().worldPositionOf(supply);
  down(x, y);
  move(x + 15, y);
  up(x + 15, y);
  expect(board().isSelected(supply)).toBe(false);
});

test('tapping only the partner of the supply tile (next to the grid) removes both, even if other tiles were still moving', async () => {
  await startFreeLevel();
  const game = board().game!;
  const tops = game.columns.map(([tile]) => tile!);
  // The nine front tiles get fixed values; the last one gets 25, the same as the supply tile drawn
  // below.
  for (const [index, value] of [1, 2, 3, 4, 5, 6, 7, 21, 25].entries()) tops[index]!.value = value;
  game.reserve[0] = 25;
  drawSupply(game);

  // Not awaited, so the tap on the next line arrives while the board is still busy.
  void board().runMove(board().wait(0.5));
  tapTile(tops.at(-1)!);
  await time.pass(600);
  // The supply tile itself was never tapped; null shows that it went together with its partner.
  expect(game.supply).toBe(null);
});

/**
 * Leaves and comes back without `forgetLevel`, unlike the cleanup after each test. A saved level
 * therefore survives, and the lobby asks whether to continue it.
 */
async function returnToLobby(): Promise<void> {
  hub.scenceManager.exit_thirdGGame();
  await client.until('the hall', () => hub.scenceManager.isInHall());
  navTo(5);
  await client.until('the lobby', () => board() && hub.uiManager.getUIVisible('c10ttlStart'));
}

test('a streamer’s promotion code is shown again when the player continues a saved level', async () => {
  setSession({ hasExchangeCode: true, currExchangeData: { exchange_code: '123456' } });
  await enter('c10ttlSelectCustoms', 'simple');
  await client.seen('c10ttlLive');
  await returnToLobby();
  await client.seen('UiHallTip');
  press('UiHallTip', 'btnok');
  await client.seen('c10ttlLive');
  // The session outlives the test, so the code has to be taken out again or later games would show
  // it too.
  setSession({ hasExchangeCode: false, currExchangeData: null });
});

test('a player can continue an interrupted game, and its clock has run on', async () => {
  await enter('c10ttlSelectRankMode', 'btn_play_time');
  await client.until('the first row', () => board().isAtRest, 15);
  board().topLayer.Set_GameScore(30);
  // The look marks the second tile of each column, so the comparison after the return also covers
  // a change made during play.
  void board().look();
  await waitForRest();

  const { columns } = board().game!;
  // Read before leaving: the stamina shows whether continuing costs anything, and `began` shows
  // whether the clock kept its starting time.
  const [remaining, { began }] = [ownedCount(c10_prop_id.tili), board().topLayer.clock];

  await returnToLobby();
  await client.seen('UiHallTip');
  press('UiHallTip', 'btnok');
  expect(board().game!.columns).toEqual(columns);
  expect(ownedCount(c10_prop_id.tili)).toBe(remaining);

  const { all_Score, clock } = board().topLayer;
  expect(all_Score).toBe(30);
  // With precision 0 the two may differ by less than 0.5. An unchanged start means that the time
  // spent away counts.
  expect(clock.began).toBeCloseTo(began, 0);
  await play();
  await client.seen('c10ttlDiss');
  await returnToLobby();
  // A game played to its end must leave nothing to continue.
  expect(hub.uiManager.getUIVisible('UiHallTip')).toBe(false);
  expect(problems).toEqual([]);
});

test('a prop (a helping item) is charged only once, and a shuffle continues a lost game', async () => {
  await enter('c10ttlSelectRankMode', 'btn_play_score');
  tapTile(board().game!.columns[0]![0]!);
  await waitForRest();

  const { exchange, look } = c10_prop_id;
  const before = [ownedCount(exchange), ownedCount(look)];
  const button = (name: 'exchange' | 'look') =>
    UIEventListener.forQuickTaps(board().node.find(`side@/${name}@/button@`)!);

  // Two clicks with no time between them, so the second comes before the first can have been
  // answered.
  for (const _ of 'ab') button('look').click();
  await client.until('the look', () => board().game!.columns.every(([, tile]) => tile!.isLooked));
  await waitForRest();

  const game = board().game!;
  const values = game.columns.flat().map((tile) => tile!.value);
  const { combo } = board().game_Data;
  // Starts a chain. If the shuffle didn't reset it, the pair added at the end would count as the
  // second one and not as a first.
  combo.addPair();

  board().timeIsUp();
  await client.seen('c10ttlDiss');
  UIEventListener.forQuickTaps(form('c10ttlDiss').revival.child('use@')).click();
  await client.until('the game to go on', () => board().isAtRest);
  // Compares identity: the lost game itself goes on, and no new one was dealt.
  expect(board().game).toBe(game);
  // The next pair earns the points of the first one in a chain.
  expect(combo.addPair()).toBe(10);
  // The shuffle has to change which value lies where; an equal list would mean that it did
  // nothing.
  expect(game.columns.flat().map((tile) => tile!.value)).not.toEqual(values);
  // One look despite two clicks, and one shuffle for the revival.
  expect([ownedCount(exchange), ownedCount(look)]).toEqual([before[0]! - 1, before[1]! - 1]);
  expect(problems).toEqual([]);
});

test('a player who taps a prop (a helping item) while their items are loading uses it, and isn’t asked to buy one', async () => {
  // Replaces the stamina that this game costs, because the later tests need it.
  addItems(hall, player(), [{ prop_id: c10_prop_id.tili, prop_num: 6 }]);
  await enter('c10ttlSelectRankMode', 'btn_play_score');
  await waitForRest();
  const { tip } = c10_prop_id;
  const count = ownedCount(tip);

  hub.userBagManager.on_account_change();
  // The request is deliberately not awaited: the account change discarded the bag, and the prop
  // has to be tapped before the new one arrives. The next line checks that this is so.
  void hub.userBagManager.getUserBag();
  expect(hub.userBagManager.isBagLoaded).toBe(false);

  UIEventListener.forQuickTaps(board().node.find('side@/tip@/button@')!).click();
  await time.pass(1000);
  expect(ownedCount(tip)).toBe(count - 1);
  expect(problems).toEqual([]);
});

test('a shuffle that the player gets only after losing can be used in the result window, which then no longer sells one', async () => {
  await enter('c10ttlSelectRankMode', 'btn_play_score');
  await client.until('the first row', () => board().isAtRest, 15);

  const { exchange } = c10_prop_id;
  // Uses up every shuffle the player owns, so the result window has none to offer and must sell
  // one.
  void hub.userBagManager.propUse([{ prop_id: exchange, prop_num: ownedCount(exchange) }]);
  await time.pass(1000);
  board().timeIsUp();
  await client.seen('c10ttlDiss');

  // In the order use, buy: first only buying is possible, and after the gift only using.
  const buttonStates = () => ['use@', 'buy@'].map((name) => form('c10ttlDiss').revival.child(name).active);
  expect(buttonStates()).toEqual([false, true]);
  addItems(hall, player(), [{ prop_id: exchange, prop_num: 1 }]);
  await time.pass(1000);
  expect(buttonStates()).toEqual([true, false]);
  expect(problems).toEqual([]);
});

test('a ranked game offers no advertisement for a prop (a helping item) that has reached its limit', async () => {
  await enter('c10ttlSelectRankMode', 'btn_play_score');
  await client.until('the first row', () => board().isAtRest, 15);

  const { exchange } = c10_prop_id;
  // With no shuffle left, a tap on the prop would normally open the ways to get one.
  void hub.userBagManager.propUse([{ prop_id: exchange, prop_num: ownedCount(exchange) }]);
  // Reports three watched advertisements for this prop, which uses up its limit without playing
  // any.
  for (const _ of 'abc') void hub.GC10ttlService.req_tellServerPlayAd(exchange);
  await time.pass(1000);

  const slot = board().node.find('side@/exchange@')!;
  UIEventListener.forQuickTaps(slot.child('button@')!).click();
  await time.pass(1000);
  expect(slot.child('ways@')!.active).toBe(false);
  expect(problems).toEqual([]);
});

test('an advertisement that ends after the player has left the game has no effect', async () => {
  let endAdvert = () => {};
  // Replaces only the next call. Nothing is played; the callback is kept so that the test decides
  // when the advertisement ends.
  vi.spyOn(hub.adHelper, 'playAd').mockImplementationOnce((_, onResult) => {
    endAdvert = () => onResult(AdResult.WATCHED);
  });

  await enter('c10ttlSelectCustoms', 'simple');
  await client.until('the first row', () => board().isAtRest, 15);
  UIEventListener.forQuickTaps(board().node.find('side@/exchange@/ways@/advert@')!).click();
  expect(board().mayTouch).toBe(false);
  await time.pass(5500);
  UIEventListener.forQuickTaps(board().node.find('left@/btn_back@')!).click();
  await client.seen('UiHallTip');
  press('UiHallTip', 'btnok');
  await client.seen('c10ttlStart');
  // The result arrives when the player is already back in the lobby, and must not bring up a
  // message there.
  endAdvert();
  await time.pass(2000);
  expect(hub.uiManager.getUIVisible('c10ttlTips')).toBe(false);
  expect(problems).toEqual([]);
});

test('the clock of a ranked game stops while the player watches an advertisement for a prop (a helping item)', async () => {
  let endAdvert = () => {};
  vi.spyOn(hub.adHelper, 'playAd').mockImplementationOnce((_, onResult) => {
    endAdvert = () => onResult(AdResult.WATCHED);
  });

  // Replaces the stamina that this game costs, because the later tests need it.
  addItems(hall, player(), [{ prop_id: c10_prop_id.tili, prop_num: 6 }]);
  await enter('c10ttlSelectRankMode', 'btn_play_time');
  await client.until('the first row', () => board().isAtRest, 15);
  const { topLayer } = board();
  const secondsBefore = topLayer.all_Time;
  UIEventListener.forQuickTaps(board().node.find('side@/look@/ways@/advert@')!).click();
  await time.pass(30_000);
  // Half a minute of advertisement must not add a single second.
  expect(topLayer.all_Time).toBe(secondsBefore);

  endAdvert();
  await time.pass(5000);
  // Five seconds pass after the end, and four are enough, which leaves room for the clock's
  // whole-second steps. From 3, the clock has to reach at least 7.
  expect(topLayer.all_Time).toBeGreaterThanOrEqual(secondsBefore + 4);
  expect(problems).toEqual([]);
});

test('a ranked game that ends without a connection still appears in the ranking', async () => {
  await enter('c10ttlSelectRankMode', 'btn_play_score');
  await client.until('the first row', () => board().isAtRest, 15);
  board().topLayer.Set_GameScore(7770);
  // Cut before the time is up, so the result can't be sent at the moment when the game ends.
  client.line.cut();
  board().timeIsUp();
  await client.seen('c10ttlDiss');
  await time.pass(10_000);
  hub.uiManager.getUiFrm('c10ttlRank', (page) => page.show(1));
  await client.until('the ranking', () => form('c10ttlRank')?.own.active);
  expect(form('c10ttlRank').own.find('result@Label').component(Label).text).toBe('7770分');
  // The broken line may have been recorded as a problem. Without this, a later test that expects
  // an empty list would fail.
  problems.length = 0;
});

test('the tower’s page loads after a reconnect', async () => {
  // The line is cut right before the page is shown, so its first request for data meets a broken
  // connection.
  hub.uiManager.getUiFrm('c10ttlClimbingTowerMain', (page) => {
    client.line.cut();
    page.show();
  });

  await client.until('the floor', () => form('c10ttlClimbingTowerMain')?.btn_start.active, 20);
  expect(form('c10ttlClimbingTowerMain').floorName.text).toBe('第1层');
  problems.length = 0;
});

/**
 * `floor` doesn't choose a floor; it is the one the page is expected to show. The wait fails
 * unless earlier tests have passed all floors below it.
 */
async function enterTower(floor = 1): Promise<void> {
  press('c10ttlStart', 'btn_ordinary');
  await client.seen('c10ttlSelectCustoms');
  press('c10ttlSelectCustoms', 'tower');
  await client.until('the tower', () => form('c10ttlClimbingTowerMain')?.floorName.text === `第${floor}层`);
  press('c10ttlClimbingTowerMain', 'btn_start');
  await client.until('the deal', () => board().game);
}

test('a player can’t continue a tower floor that they left before its first row opened', async () => {
  await enterTower();
  await time.pass(1000);
  UIEventListener.forQuickTaps(board().node.find('left@/btn_back@')!).click();
  await client.seen('UiHallTip');
  press('UiHallTip', 'btnok');
  await client.seen('c10ttlClimbingTowerMain');
  // Gives the abandoned deal time to do anything it had still planned, before the lobby looks for
  // a game to continue.
  await time.pass(12_000);
  await returnToLobby();
  await time.pass(1000);
  expect(hub.uiManager.getUIVisible('UiHallTip')).toBe(false);
});

test('the question whether to leave closes when the time for a tower floor is up', async () => {
  await enterTower();
  await client.until('the first row', () => board().isAtRest, 15);
  UIEventListener.forQuickTaps(board().node.find('left@/btn_back@')!).click();
  await client.seen('UiHallTip');
  // Ends the game while the question is still open; the result must not end up behind it.
  board().timeIsUp();
  await client.seen('c10ttlCTowerDiss');
  expect(hub.uiManager.getUIVisible('UiHallTip')).toBe(false);
});

test('a passed tower floor gives its reward once and leads to the next floor', async () => {
  await enterTower();

  const coins = player().user.gold_bean;
  // Wins whatever floor is being played with a single pair, so the chain on it is never longer
  // than one.
  const clearFloor = async () => {
    tapTile(board().game!.columns[0]![0]!);
    await waitForRest();
    // All tiles are face up, so one more pair wins the game.
    for (const tile of board().game!.columns.flat()) tile!.isUp = true;
    // `hintPair` is read once, before the first tap, so both taps belong to the same pair even if
    // the hint changes in between.
    for (const tile of board().hintPair!) tapTile(tile);
    await client.seen('c10ttlCTowerDiss');
  };

  await clearFloor();
  // The window can be visible before its button is, so this needs a wait of its own.
  await client.until('the way on', () => form('c10ttlCTowerDiss').btn_goon.active);
  expect(player().user.gold_bean - coins).toBe(500);
  press('c10ttlCTowerDiss', 'btn_goon');
  await client.until('the second floor', () => board().isPlaying);
  expect(board().game_Data.real_ClimbingTower_level).toBe(2);

  const areGoalsShown = () => hub.uiManager.getUIVisible('c10ttlCTowerCondition');
  expect(areGoalsShown()).toBe(true);
  // This floor also requires a chain of three pairs in quick succession, which the player doesn't reach here.
  await clearFloor();
  expect(form('c10ttlCTowerDiss').passed.text).toBe('通关条件未完成');
  // Another try has to be paid for, so a tap that was meant for a tile must not start one.
  expect(form('c10ttlCTowerDiss').btn_goon.active).toBe(false);
  await client.until('another try', () => form('c10ttlCTowerDiss').btn_goon.active);
  // Opens the lobby over the result; the goals, which appear when a floor starts, must not be
  // shown there.
  hub.uiManager.getUiFrm('c10ttlStart', (lobby) => lobby.show());
  await time.pass(1000);
  expect(areGoalsShown()).toBe(false);
  expect(problems).toEqual([]);
});

test('a passed tower floor or a score isn’t lost if the page closes before the hall has confirmed it', async () => {
  // Wins the game while the hall leaves the named request unanswered, then leaves and continues.
  // The result has to come back from what was saved.
  const reloadUnconfirmed = async (name: 'passTowerFloor' | 'submitMakeTenResult', result: WindowName) => {
    const handler = hall.handlers[name]!;
    const ignoreRequest = vi.fn(() => new Promise<never>(() => {}));
    hall.handlers[name] = ignoreRequest;
    for (const tile of board().game!.columns.flat()) tile!.isUp = true;
    for (const tile of board().hintPair!) tapTile(tile);
    await client.seen(result);
    // Waits until the request has really been made, since otherwise the handler would be restored
    // too early and could answer it.
    await client.until('the request', () => ignoreRequest.mock.calls.length);
    // Restored before the return, so that the repeated request gets an answer.
    hall.handlers[name] = handler;
    await returnToLobby();
    await client.seen('UiHallTip');
    press('UiHallTip', 'btnok');
    await client.seen(result);
  };

  await enterTower(2);
  await client.until('the first row', () => board().isAtRest, 15);
  // The floor's goals have been reached.
  board().game_Data.combo.longest = 9;
  await reloadUnconfirmed('passTowerFloor', 'c10ttlCTowerDiss');
  await client.until('the way on', () => form('c10ttlCTowerDiss').btn_goon.active);
  expect(form('c10ttlCTowerDiss').floors.text).toBe('第2层 → 第3层');
  await returnToLobby();
  expect(hub.uiManager.getUIVisible('UiHallTip')).toBe(false);
  await enter('c10ttlSelectRankMode', 'btn_play_score');
  await client.until('the first row', () => board().isAtRest, 15);
  // Higher than the 7770 of the earlier ranking test, so it counts as a new record.
  board().topLayer.Set_GameScore(9990);
  await reloadUnconfirmed('submitMakeTenResult', 'c10ttlDiss');
  await client.until('the record', () => form('c10ttlDiss').new_win.active);
  await returnToLobby();
  expect(hub.uiManager.getUIVisible('UiHallTip')).toBe(false);
  expect(problems).toEqual([]);
});

test('a player who removes the last pair just before the time for a tower floor is up passes the floor', async () => {
  await enterTower(3);
  await client.until('the first row', () => board().isAtRest, 15);
  for (const tile of board().game!.columns.flat()) tile!.isUp = true;
  for (const tile of board().hintPair!) tapTile(tile);
  // No time passes after the last tap, so the end of the clock meets a win whose tiles may still
  // be moving.
  board().timeIsUp();
  await client.seen('c10ttlCTowerDiss');
  await client.until('the way on', () => form('c10ttlCTowerDiss').btn_goon.active);
  expect(form('c10ttlCTowerDiss').floors.text).toBe('第3层 → 第4层');
});

test('a task in the hall can open a game directly', async () => {
  hub.scenceManager.exit_thirdGGame();
  await client.until('the hall', () => hub.scenceManager.isInHall());
  // A temporary entry whose arguments name the mode. It is removed at the end because `D` is
  // shared by all tests.
  D.systemUI[999] = { id: 999, uiName: 'toc10game', args: [C10TTL_MODE.SIMPLENESS] } as never;
  navTo(999);
  await client.until('the deal', () => board()?.game);
  // The game was dealt without passing through the lobby.
  expect(hub.uiManager.getUIVisible('c10ttlStart')).toBe(false);
  delete D.systemUI[999];
});
