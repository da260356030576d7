/*
 * Plays the tile-matching game through a whole client with a simulated hall, finger and clock. The
 * tests run in order and share one client and player: a desk that one test leaves open is used by
 * the next, and otherwise the start screen is opened first. Most helpers look up windows and game
 * data by name at the moment of the call, since both are replaced between games. Many tests write
 * tiles, scores or times straight into the game data to reach a rare situation quickly, then act
 * through buttons and strokes.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { countOf, takeItems } from '../../../localhall/handlers/bagItems.ts';
import { down, move, tap, up } from '../../../testing/fakeFinger.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { navTo } from '../../core/tools/navigation.ts';
import { clock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { me } from '../../services/player/me.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { modeCard } from '../shared/modeCard.ts';
import { currentDesk } from './board/gameDesk_mjxxl.ts';
import type { TileLayer } from './board/TileLayer.ts';
import { mjxxl_prop_id } from './mjxxl_prop_id.ts';
import { mjxxlStrengthManager } from './mjxxlStrengthManager.ts';
import { copyGame, tileAt } from './rules/Game.ts';
import { findSets, isDeadEnd, problemOf } from './rules/moves.ts';
import type { Tile } from './rules/tiles.ts';

const client = new WholeClient();
const { time, hall, problems } = client;

const player = () => hall.players.find(globalData.myUid)!;
const countItem = (item: number) => countOf(player(), item);
const form = (name: WindowName) => hub.uiManager.get_loaded_ui(name) as any;
const click = (node: Node) => UIEventListener.forQuickTaps(node).click();
const press = (name: WindowName, button: string) => click(form(name)[button]);
/**
 * Read afresh on each call, because the next floor or a reload can bring new data. A test that
 * keeps the result holds on to the old game.
 */
const data = () => currentDesk().data!;

beforeAll(() => client.start());
beforeEach(async () => {
  // An open desk is kept, so several tests below continue the game of the test before them. Only
  // without a desk does the hook go to the start screen.
  if (currentDesk()) return;

  navTo(5);
  await client.seen('c10ttlStart');
  await time.pass(1000);
  press('c10ttlStart', 'btn_xxl');
  await client.seen('mjxxlStart');
  await time.pass(1000);
});
// Anything the client has collected in `problems` fails the test during which it came up.
afterEach(() => expect(problems).toEqual([]));
afterAll(() => client.stop());

/** Drags a finger across the tiles. */
function stroke(layer: TileLayer, tiles: readonly Tile[]): void {
  // All positions are read before the finger goes down. With a single tile, the stroke is just a
  // tap on it, which is how tiles are chosen for an exchange.
  const places = tiles.map((tile) => layer.viewOf(tile)!.node.worldPosition);
  const last = places.at(-1)!;
  down(places[0]!.x, places[0]!.y);
  for (const { x, y } of places) move(x, y);
  up(last.x, last.y);
}

/** Makes one move: declares a complete hand, otherwise takes a set that fits or returns a group to the wall. */
async function makeMove(): Promise<void> {
  const { game } = data();
  const root = form('mjxxlPaiRoot');
  // `findSets` can also return sets that may not be taken now; `problemOf` gives null for one that
  // may.
  const set = findSets(game).find((tiles) => problemOf(game, tiles) === null);
  if (data().huTypes) click(root.btn_hu);
  else if (set) stroke(root.pais, set);
  else currentDesk().onClickClose(game.hand.findIndex((group) => group.length));

  // The check for the end runs half a second after a move, so 600 ms include it.
  await time.pass(600);
}

async function startRankedGame(card: 'btn_play_time' | 'btn_play_score'): Promise<void> {
  press('mjxxlStart', 'btn_play_challenge');
  await client.seen('mjxxlSelectChallenge');
  press('mjxxlSelectChallenge', card);
  await client.seen('mjxxlPaiRoot');
  await time.pass(500);
}

test('the tutorial opens automatically and is played with its own tiles', async () => {
  await client.seen('mjxxlNewGuide');

  const guide = form('mjxxlNewGuide');
  // `guide.step` is read on each call, so the same function takes whichever tiles the current step
  // asks for.
  const take = async () => {
    await time.pass(500);
    stroke(
      guide.view.tiles,
      guide.step.cells.map((cell: never) => tileAt(guide.game, cell)),
    );
    await time.pass(500);
  };

  await take();
  press('mjxxlNewGuide', 'btn_up_step');
  await time.pass(500);
  expect(guide.game.wall).toHaveLength(12);
  for (let step = 0; step < 3; step++) await take();
  // The hand is complete, but the player can't declare it in this step of the tutorial.
  click(guide.btn_hu);
  // The early click on `btn_hu` must have had no effect: a group still goes back to the wall and
  // tiles are taken again before step 5, where the same button works.
  click(guide.view.hand.closeButtonOf(0));
  await take();
  expect(guide._nowStep).toBe(5);
  click(guide.btn_hu);
  await client.until('the last step', () => guide._nowStep === 6);
  expect([guide.called.text, guide.label_target.text]).toEqual(['清一色', '500']);
  press('mjxxlNewGuide', 'btn_guide_start');
  await time.pass(500);
});

test('the rules of the tile-matching game are shown in pictures', async () => {
  press('mjxxlStart', 'btn_help');
  await client.until('the first page', () => form('mjxxlImgRule')?.show_img.picture);
  press('mjxxlImgRule', 'btnClose');
});

test('a passed tower floor gives its reward once and leads to the next floor', async () => {
  // Both amounts are read before the first press, because entering a floor already costs stamina.
  const [stamina, coins] = [countItem(mjxxl_prop_id.tili), player().user.gold_bean];
  press('mjxxlStart', 'btn_play_climb');
  // The second press imitates a double tap, which must not pay for or start the floor twice. The
  // stamina check at the end would reveal an extra charge.
  press('mjxxlStart', 'btn_play_climb');
  await client.seen('mjxxlPaiRoot');
  // The limit of 100 moves makes a game that never ends fail at the next wait instead of looping
  // forever.
  for (let i = 0; i < 100 && !data().is_game_end; i++) await makeMove();
  await client.seen('mjxxlTowerDiss');
  await client.until('the way on', () => form('mjxxlTowerDiss').btn_goon.active);
  expect(player().user.gold_bean - coins).toBe(500);
  press('mjxxlTowerDiss', 'btn_goon');
  await client.until('the second floor', () => data()?.curr_climbing_level === 2);
  // The 4 points cover entering both floors, the first by the double tap and the second by
  // `btn_goon`.
  expect(stamina - countItem(mjxxl_prop_id.tili)).toBe(4);
  await time.pass(1000);
});

test('leaving a game gives it up and cancels its pending steps', async () => {
  await client.seen('mjxxlTop');

  const { game } = data();
  // The stroke isn't followed by a wait, so its delayed check is still pending when the player
  // leaves.
  stroke(form('mjxxlPaiRoot').pais, findSets(game).find((tiles) => problemOf(game, tiles) === null)!);
  // The check for the end, half a second after the move, would find no set on this grid.
  game.columns = [[{ id: 0, value: 10 }], [{ id: 1, value: 25 }]];
  press('mjxxlTop', 'btn_back');
  await client.seen('UiHallTip');
  click(form('UiHallTip').btnok);
  await client.seen('mjxxlStart');
  // Three seconds are far more than the half second of the check. If leaving hadn't cancelled it,
  // a result window would be open by now.
  await time.pass(3000);
  expect(
    (['mjxxlTowerDiss', 'mjxxlTop', 'mjxxlPaiRoot'] as const).filter((name) => hub.uiManager.getUIVisible(name)),
  ).toEqual([]);
  // A game that was given up must not be offered again, unlike one interrupted by a reload.
  expect(hub.keptGames.returnToGame()).toBe(false);
});

/** Leaves the game before the hall has confirmed its result, and returns as after a page reload. */
async function reloadUnconfirmed(
  name: 'passTowerFloor' | 'submitEliminationResult',
  result: WindowName,
): Promise<void> {
  await time.pass(1100);

  const handler = hall.handlers[name]!;
  // A promise that never settles leaves the request unanswered, so the result is shown but stays
  // unconfirmed.
  hall.handlers[name] = () => new Promise<never>(() => {});
  currentDesk().checkGameEnd();
  await client.seen(result);
  // Leaves without the back button and its question, so the game isn't given up and can be kept.
  hub.scenceManager.exit_thirdGGame();
  await client.until('the hall', () => hub.scenceManager.isInHall() && !currentDesk());
  // The real handler has to be back before the return to the game, or the repeated request would
  // hang as well.
  hall.handlers[name] = handler;
  expect(hub.keptGames.returnToGame()).toBe(true);
  await client.seen('UiHallTip');
  press('UiHallTip', 'btnok');
  await client.seen(result);
}

test('a passed tower floor isn’t lost if the page closes before the hall has confirmed it', async () => {
  press('mjxxlStart', 'btn_play_climb');
  await client.seen('mjxxlPaiRoot');

  const floor = data().curr_climbing_level;
  // Reaching the target score and listing the required hand types passes the floor without playing
  // it.
  data().all_score = data().target;
  data().all_hu_types.push(data().requiredTypes.map(({ type }) => type));
  await reloadUnconfirmed('passTowerFloor', 'mjxxlTowerDiss');
  await client.until('the way on', () => form('mjxxlTowerDiss').btn_goon.active);
  // Once the hall has confirmed the floor, the next one is current and no kept game is left to
  // return to.
  expect([mjxxlStrengthManager.curr_climbing_level, hub.keptGames.returnToGame()]).toEqual([floor + 1, false]);

  // The start screen shows the next floor even if it can't fetch it.
  vi.spyOn(mjxxlStrengthManager, 'get_cur_climbing_level').mockResolvedValueOnce(null);
  press('mjxxlTowerDiss', 'btn_back');
  await client.seen('mjxxlStart');
  const shownFloor = fieldsOf(form('mjxxlStart').btn_play_climb, modeCard).words.text;
  // If floor 2 was passed, for example, the card has to read 第3关.
  expect(shownFloor).toBe(`第${floor + 1}关`);
  await time.pass(1000);
});

// The player goes back half a second after the result appears. With a delay of 1000 ms the reply
// is still on its way then; with 0 it has already arrived.
test.each([
  ['before', 1000],
  ['after', 0],
])('a player who goes back %s the hall’s reply still sees the rewards of a tower floor', async (_, delay) => {
  const passFloor = hall.handlers.passTowerFloor!;
  hall.handlers.passTowerFloor = async (call) => {
    await new Promise<void>((done) => time.after(delay, done));
    return passFloor(call);
  };

  press('mjxxlStart', 'btn_play_climb');
  await client.seen('mjxxlPaiRoot');
  data().all_score = data().target;
  data().all_hu_types.push(data().requiredTypes.map(({ type }) => type));

  // The spy has no replacement function, so the rewards are really shown while the calls are
  // counted.
  const showRewards = vi.spyOn(hub.UiPropRewards, 'showProp');
  currentDesk().checkGameEnd();
  await client.seen('mjxxlTowerDiss');
  await time.pass(500);
  press('mjxxlTowerDiss', 'btn_back');
  await time.pass(3000);
  // Exactly one call rules out both lost rewards and rewards shown twice, by the reply and by
  // going back.
  expect(showRewards).toHaveBeenCalledOnce();
  showRewards.mockRestore();
  hall.handlers.passTowerFloor = passFloor;
});

test('a player who loses a tower floor is told that no tiles can be taken any more', async () => {
  press('mjxxlStart', 'btn_play_climb');
  await client.seen('mjxxlPaiRoot');
  // The value 10 is the first `tiao` tile and 25 the fifth `wan` tile, so they form neither a pair
  // nor a run, and the game is lost.
  data().game.columns = [[{ id: 0, value: 10 }], [{ id: 1, value: 25 }]];
  currentDesk().checkGameEnd();
  await client.seen('mjxxlTowerDiss');
  expect(form('mjxxlTowerDiss').passed.text).toBe('没有可以消除的牌了');
  press('mjxxlTowerDiss', 'btn_back');
  await client.seen('mjxxlStart');
  await time.pass(1000);
});

/**
 * Four runs, `tiao` 1 to 9 and `wan` 1 to 3. A pair as the fifth group completes the hand.
 */
const RUNS = [
  [10, 11, 12],
  [13, 14, 15],
  [16, 17, 18],
  [21, 22, 23],
];
/**
 * The IDs start at 1000 to stay clear of the 144 real tiles, whose IDs end at 143. The third tile
 * of the second group gets 1000 + 10 + 2 = 1012.
 */
const handOf = (groups: number[][]) =>
  groups.map((values, group) => values.map((value, index) => ({ id: 1000 + 10 * group + index, value })));

test('the result doesn’t cover the last hand if it is declared as soon as it is complete', async () => {
  press('mjxxlStart', 'btn_play_climb');
  await client.seen('mjxxlPaiRoot');
  await time.pass(1000);

  data().all_score = data().target;
  data().all_hu_types.push(data().requiredTypes.map(({ type }) => type));
  const { game } = data();
  game.hand = handOf([...RUNS, []]);
  // The top entries of two neighbouring columns become a pair below. `Object.assign` changes the
  // value in place, so the grid keeps the same tile objects.
  const pair = [game.columns[0]![0]!, game.columns[1]![0]!];
  for (const tile of pair) Object.assign(tile, { value: 32 });

  stroke(form('mjxxlPaiRoot').pais, pair);
  // Only 200 ms, so the hand is declared before the check that follows the move by half a second.
  await time.pass(200);
  click(form('mjxxlPaiRoot').btn_hu);
  await time.pass(1000);
  // That check has come due by now, but must not have ended the game while the declared hand is
  // still on show.
  expect(data().is_game_end).toBe(false);
  await client.seen('mjxxlTowerDiss');
  press('mjxxlTowerDiss', 'btn_back');
  await client.seen('mjxxlStart');
  await time.pass(3000);
});

test('a score isn’t lost if the page closes before the hall has confirmed it', async () => {
  await startRankedGame('btn_play_score');
  // A single point is enough to recognise the score after the return, where the result has to read
  // 1分.
  data().all_score = 1;
  data().cur_use_time = 298;
  await reloadUnconfirmed('submitEliminationResult', 'mjxxlGoldDiss');
  await client.until('the record', () => form('mjxxlGoldDiss').new_win.active);
  expect([form('mjxxlGoldDiss').score.text, hub.keptGames.returnToGame()]).toEqual(['1分', false]);
  press('mjxxlGoldDiss', 'btn_hall');
  await client.seen('mjxxlStart');
  await time.pass(1000);
});

test('each prop (helping item) is charged once; an undo restores the game, and a shuffle can’t be undone', async () => {
  await startRankedGame('btn_play_score');

  const { shuffle, tip, exchange, undo } = mjxxl_prop_id;
  const props = [shuffle, tip, exchange, undo];
  const before = props.map(countItem);
  const use = async (name: string) => {
    const button = form('mjxxlPropRoot').right.child(`btn_prop_${name}`).child('button@');
    // Two clicks without a pause must use the prop only once.
    click(button);
    click(button);
    await time.pass(3000);
  };
  // Without a step to undo, the prop isn't charged.
  await use('undo');

  // A copy is needed because moves change the game in place; comparing it with itself would prove
  // nothing.
  const start = copyGame(data().game);
  await makeMove();
  await use('undo');
  // `forced` is overwritten with 0, so its value after the undo isn't compared. The other fields
  // must be as before the move.
  expect({ ...data().game, forced: 0 }).toEqual(start);
  await use('exchange');

  const [a, b] = [start.columns[0]![0]!, start.columns[9]![3]!];
  const { pais } = form('mjxxlPaiRoot');
  // Chooses the first tile; the exchange then waits for a second one.
  stroke(pais, [a]);

  // A stroke from outside the grid across the chosen tile must not affect the exchange.
  const pair = [a, start.columns[1]![0]!];
  const [first, second] = pair.map((tile) => pais.viewOf(tile).node.worldPosition);
  const { value } = pair[1]!;

  // For the length of the stroke, the neighbour gets the same value as the chosen tile, so the two
  // would form a pair if the stroke could take them.
  Object.assign(pair[1]!, { value: a.value });
  // Starts 37 units left of the first column's tile, which is outside the grid.
  down(first.x - 37, first.y);
  for (const { x, y } of [first, second]) move(x, y);
  up(second.x, second.y);
  Object.assign(pair[1]!, { value });
  stroke(pais, [b]);
  await time.pass(1000);
  expect([data().game.columns[0]![0], data().game.columns[9]![3]]).toEqual([b, a]);
  await makeMove();
  await use('shuffle');
  // After a shuffle no step may be left, or an undo would bring back the old grid.
  expect(data().steps.isEmpty).toBe(true);
  await use('tip');
  // `undo` was pressed in two rounds but costs one, because the first round had nothing to undo.
  // The double clicks add nothing either.
  expect(props.map((item, at) => before[at]! - countItem(item))).toEqual([1, 1, 1, 1]);
  expect(isDeadEnd(data().game)).toBe(false);
});

test('a player who taps a prop (helping item) while their items are loading uses it, and isn’t asked to buy one', async () => {
  await startRankedGame('btn_play_score');
  const { tip } = mjxxl_prop_id;
  const count = countItem(tip);

  hub.userBagManager.on_account_change();
  // The load is deliberately not awaited; the next check makes sure that the tap falls into the
  // loading time.
  void hub.userBagManager.getUserBag();
  expect(hub.userBagManager.isBagLoaded).toBe(false);

  click(form('mjxxlPropRoot').right.child('btn_prop_tip').child('button@'));
  await time.pass(1000);
  expect(countItem(tip)).toBe(count - 1);
});

test('the button of a prop turns grey once the prop has been used as often as the game allows', async () => {
  const { tip } = mjxxl_prop_id;
  // Sets the count one below the limit, so the next use is the last one allowed.
  Object.assign(data().prop_use_count, { [tip]: data().rules.itemIdNum![tip]! - 1 });

  const button: Node = form('mjxxlPropRoot').right.child('btn_prop_tip').child('button@');
  const isGrey = () => button.componentsBelow(Sprite).every((sprite) => sprite.grey);
  // `every` is true for an empty list, so this check also proves that the button has sprites to
  // look at.
  expect(isGrey()).toBe(false);
  click(button);
  await time.pass(1000);
  expect(isGrey()).toBe(true);
});

test('a player who starts to drag at the middle one of three tiles can select the tiles on both sides', async () => {
  const { columns } = data().game;
  const [left, middle, right] = [columns[4]![2]!, columns[5]![2]!, columns[6]![2]!];
  // Three tiles of value 40, the ninth of `tong`, form a set of equal tiles.
  for (const tile of [left, middle, right]) Object.assign(tile, { value: 40 });

  // The order is that of the finger: it starts on the middle tile, turns at the left one and ends
  // on the right one.
  const [start, turn, end] = [middle, left, right].map(
    (tile) => form('mjxxlPaiRoot').pais.viewOf(tile).node.worldPosition,
  );
  down(start.x, start.y);
  // The finger moves slowly, so each move crosses one tile at most.
  for (const x of [turn.x, start.x, (start.x + end.x) / 2, end.x]) move(x, start.y);
  up(end.x, end.y);
  await time.pass(600);
  expect(data().game.hand.flat()).toEqual(expect.arrayContaining([left, middle, right]));
});

test('only the wild tile of a run shows another face in the hand', async () => {
  const { pais } = form('mjxxlPaiRoot');
  const tiles = [8, 9, 10].map((column) => data().game.columns[column]![2]!);
  // With the bamboo tiles 8 and 9, the wild tile becomes a 7.
  for (const [index, value] of [17, 18, 46].entries()) Object.assign(tiles[index]!, { value });
  // Five empty groups leave room for the run. The refresh is needed because the data was changed
  // behind the window's back.
  data().game.hand = handOf([[], [], [], [], []]);
  form('mjxxlPaiRoot').refresh();

  const views = tiles.map((tile) => pais.viewOf(tile));
  // The faces are noted before the stroke, to be compared with those in the hand.
  const facesInGrid = views.map((view) => view.face.picture);
  stroke(pais, tiles);
  await time.pass(600);
  const changed = views.map((view, index) => view.face.picture !== facesInGrid[index]);
  expect(changed).toEqual([false, false, true]);
  const fromLeft = [...views].sort((a, b) => a.node.x - b.node.x);
  // The wild tile stands for the 7, so it moves to the left of the 8 and 9 although it was taken
  // last.
  expect(fromLeft).toEqual([views[2], views[0], views[1]]);
});

test('a complete hand can be declared while the player chooses tiles for an exchange', async () => {
  currentDesk().use_exchange();
  const { btn_hu } = form('mjxxlPaiRoot');
  // Read before the hand is complete, while the button isn't pulsing yet.
  const usualScale = btn_hu.worldScale.x;
  data().game.hand = handOf([...RUNS, [32, 32]]);
  form('mjxxlPaiRoot').refresh();
  // The button pulses, and is largest now.
  await time.pass(400);
  // A tap at the button's position, unlike `click`, goes through the touch handling, so something
  // lying over the button would be noticed.
  tap(btn_hu.worldPosition.x, btn_hu.worldPosition.y);
  await time.pass(1500);
  expect(data().all_hu_types).toHaveLength(1);
  // The pulse must end at the usual size even though the tap came when the button was largest.
  expect(btn_hu.worldScale.x).toBeCloseTo(usualScale);

  // Returning a group to the wall is still possible, too, but can't be undone after the exchange.
  data().game.hand = handOf([[10, 11, 12], [], [], [], []]);
  currentDesk().onClickClose(0);
  const [first, , second] = data().game.columns[0]!;
  // Two separate strokes, because an exchange takes one tile at a time. They swap the first and
  // third tiles of column 0.
  for (const tile of [first!, second!]) stroke(form('mjxxlPaiRoot').pais, [tile]);
  await time.pass(1000);
  expect(data().game.columns[0]![0]).toBe(second);
  expect([data().game.hand[0], data().steps.isEmpty]).toEqual([[], true]);
});

test('the game clock continues while the page is hidden', async () => {
  const { cur_use_time: before } = data();
  client.hidePage(5000);
  // Covers the 5 hidden seconds and one more, so a clock that stopped while hidden would show
  // about 1 instead of at least 5.
  await time.pass(6000);
  expect(data().cur_use_time - before).toBeGreaterThanOrEqual(5);
});

test('after a page reload the game continues with the same tiles, and the clock has run on', async () => {
  await makeMove();

  const { game, prop_use_count, cur_use_time } = data();
  const before = clock.now();

  hub.scenceManager.exit_thirdGGame();
  await client.until('the hall', () => hub.scenceManager.isInHall() && !currentDesk());
  // Time spent in the hall has to count towards the game as well.
  await time.pass(3000);
  expect(hub.keptGames.returnToGame()).toBe(true);
  await client.seen('UiHallTip');
  press('UiHallTip', 'btnok');
  expect(data()).toMatchObject({ game, prop_use_count });
  // `clock.now()` is in milliseconds and the game time in seconds. Both have to advance by the
  // same amount, give or take 2 seconds.
  expect(Math.abs(data().cur_use_time - cur_use_time - (clock.now() - before) / 1000)).toBeLessThan(2);
  await client.seen('mjxxlPaiRoot');
  await time.pass(1000);
});

test('points that were earned before the time ran out appear in the ranking', async () => {
  // Plays until some points are earned, because the ranking entry is checked against them.
  for (let i = 0; i < 100 && !data().all_score; i++) await makeMove();
  // Opens the question whether to leave and doesn't answer it, so the time runs out behind it.
  press('mjxxlTop', 'btn_back');
  await client.seen('mjxxlGoldDiss', 400);
  // The question whether to leave the game has to close, because it would cover the result.
  expect(hub.uiManager.getUIVisible('UiHallTip')).toBe(false);

  const { all_score } = data();
  // Another game has to be paid for, so a finger that was still taking tiles must not start one.
  expect(form('mjxxlGoldDiss').buttons.active).toBe(false);
  await client.until('the ways on', () => form('mjxxlGoldDiss').buttons.active);
  await client.until('the record', () => form('mjxxlGoldDiss').new_win.active);
  press('mjxxlGoldDiss', 'btn_hall');
  await client.seen('mjxxlStart');
  // Inside the callback, `form` is the ranking window, not the helper of that name.
  hub.uiManager.getUiFrm('mjxxlRank', (form) => form.show(1));
  await client.until('the ranking', () => form('mjxxlRank')?.own.active);
  await time.pass(500);
  expect(form('mjxxlRank').own.find('result@Label').component(Label).text).toBe(`${all_score}分`);
});

test('the tiles can be used again once a payment for a prop has started, and a prop bought after the end stays in the bag', async () => {
  // The previous test leaves the ranking open.
  hub.uiManager.HideFrm('mjxxlRank');
  await startRankedGame('btn_play_score');

  const { shuffle } = mjxxl_prop_id;
  // Empties the bag of this prop, so that tapping its button leads to the question whether to buy
  // one.
  takeItems(hall, player(), [{ prop_id: shuffle, prop_num: countItem(shuffle) }]);
  data().prop_use_count_by_ad[shuffle] = 9;
  await time.pass(500);

  const buy = async (diamonds: number) => {
    // The hall and the client each hold a balance, and both have to agree.
    player().user.holy_bean = me().holy_bean = diamonds;
    click(form('mjxxlPropRoot').right.child('btn_prop_shuffle').child('button@'));
    await client.seen('UiHallTip');
    expect(currentDesk().mayTouch).toBe(false);
  };

  const confirmPayment = async () => {
    press('UiHallTip', 'btnok');
    await time.pass(1000);
  };
  env.browser = true;

  // Simulates a payment that the player abandons. Many platforms don't report this, so the board must not wait for a
  // result.
  const pay = vi.spyOn(hub.shopPayHelper, 'callPay').mockReturnValue();
  // Without diamonds, confirming has to start a real payment, which the spy swallows without an
  // answer.
  await buy(0);
  await confirmPayment();
  env.browser = false;
  expect([pay.mock.calls.length, currentDesk().mayTouch]).toEqual([1, true]);
  // With 100 diamonds no payment is needed. The time runs out while the question is open, and the
  // purchase is confirmed only after the result has appeared.
  await buy(100);
  data().cur_use_time = 299;
  await client.seen('mjxxlGoldDiss');
  await confirmPayment();
  expect(countItem(shuffle)).toBe(1);
});

test('the result doesn’t cover the last hand if the time runs out while it is scored', async () => {
  await startRankedGame('btn_play_score');
  data().cur_use_time = 299;
  data().game.hand = handOf([...RUNS, [32, 32]]);
  form('mjxxlPaiRoot').refresh();
  click(form('mjxxlPaiRoot').btn_hu);
  await time.pass(1100);
  // From 299, the 1.1 seconds use up the time, but the game may end only once the declared hand
  // has been scored.
  expect([data().timeLeft, data().is_game_end]).toEqual([0, false]);
  await client.seen('mjxxlGoldDiss');
});
