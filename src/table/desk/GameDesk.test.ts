/*
 * Plays single steps of a hand on a real desk scene and checks where the tiles are, how they look
 * and what the player's fingers do to them. Before each test, a board with four seats and four
 * unknown tiles in each hand is built and shown once. Tests then change the board, directly or
 * with the functions that apply server messages, and call a method of the desk to show the change.
 * Many don't await that method, because it runs up to its first wait at once and the state at that
 * moment is what they check. Others advance the scheduler or replace `wait`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { down, move, up } from '../../../testing/fakeFinger.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { Node } from '../../engine/Node.ts';
import { scheduler } from '../../engine/scheduler.ts';
import { MeshRenderer } from '../../engine/space/MeshRenderer.ts';
import { hub } from '../../hub.ts';
import { type Board, emptyBoard, handOf, type Tile } from '../board/Board.ts';
import { changes, drawSeveral, revealHands } from '../board/changes.ts';
import { tiles } from '../board/notation.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { wonTileChanges } from '../flow/wonTiles.ts';
import { common } from '../protocol/common.ts';
import { STANDING_HEIGHT } from '../tiles/places.ts';
import { buildDeskScene } from './fillDesk.ts';
import type { GameDesk } from './GameDesk.ts';

let board: Board;
let desk: GameDesk;
let root: Node;

beforeEach(() => {
  const data = new mjDataBase();
  board = emptyBoard();
  for (const seat of board.seats) seat.hand = tiles('????');
  data.board = board;
  setSession({ gameData: data, mySite: 0, pNumMax: 4 });

  vi.spyOn(globalData, 'getMjconfig').mockReturnValue(undefined);
  // These stubs keep sounds and forms out of the tests. `playClip` is skipped because `Self` is
  // missing, and a form that is null makes the announcement undefined, so `play_HuAni` doesn't
  // wait for it.
  Object.assign(hub, {
    AudioHelper: {},
    uiManager: { get_loaded_ui: () => null, getUiFrm: () => {} },
    userManager: { getLocalUserData: () => ({}) },
  });

  root = app.scene.root.add(new Node());
  buildDeskScene(root);
  desk = root.child('GameDesk')!.component('GameDesk') as GameDesk;
  // Gives the tiles their nodes, by which the desk tells visible tiles from new ones, and fills
  // `playableTiles` for the first step.
  desk.align();
});

// The scene belongs to the shared `app`, so a desk that stayed in it would still be there in the
// next test.
afterEach(() => root.destroy());

test('when a hand ends, closed hands don’t show yet which of their tiles are wild', () => {
  board.wild = [23];
  const hand = { handNum: 4, paiArr: [23, 23, 23, 23].map((paiVal) => ({ paiVal, paiflg: 0 })) };
  const players = board.seats.map((_, pSite) => ({ ...hand, pSite, lpaiVal: 0, lpaiflg: 0, angNum: 0, angArr: [] }));
  const message = { playerNum: 4, players };
  revealHands(board, message, desk.data);

  const colorOf = (site: number) => desk.tiles.nodeOf(board.seats[site]!.hand[0]!)!.component(MeshRenderer)!.color;
  const plainColor = colorOf(1);
  // Nobody has won, so `layDownFirst` moves and paints only the player's own hand, seat 0. The
  // other three get 'later' and keep their color until the wait is over.
  void desk.play_Leftpai(message, () => {});
  expect([0, 1, 2, 3].map((site) => colorOf(site) === plainColor)).toEqual([false, true, true, true]);
});

test('a hand that is fixed by a declaration is dimmed until a player wins', () => {
  const [ownSeat] = board.seats;
  ownSeat!.hand = tiles('123万');
  const colorOfHand = () => {
    // A tile's look is only worked out when the tiles are arranged, so a change to the board has
    // no effect on the color before this.
    desk.align();
    return desk.tiles.nodeOf(ownSeat!.hand[0]!)!.component(MeshRenderer)!.color;
  };

  const plainColor = colorOfHand();
  // Seat 0 has declared with the value 0, which must count as a declaration although it is falsy.
  ownSeat!.declared = 0;
  expect(colorOfHand()).not.toBe(plainColor);
  // `lookOfTile` ignores barred tiles once `isOver` is set, so the same declared hand gets its
  // plain color back.
  (globalData.gameData as mjDataBase).isOver = true;
  expect(colorOfHand()).toBe(plainColor);
});

test('shows the scores at once if a hand ends without revealed tiles, even if a player has shown theirs before', () => {
  for (const tile of board.seats[1]!.hand) tile.facing = 'up';
  const showScores = vi.fn();
  // The open tiles on the board don't matter: `play_Leftpai` looks only at the message. With no
  // revealed tiles, it calls `showScores` before any wait, so nothing has to be awaited here.
  void desk.play_Leftpai({ playerNum: 0, players: [] }, showScores);
  expect(showScores).toHaveBeenCalled();
});

test('if several players win on the same discard, each of their tiles comes from there', () => {
  const discard = tiles('5万')[0]!;
  board.seats[3]!.discards = [discard];
  board.latest = { seat: 3, tiles: [discard] };
  desk.align();
  const { x, z } = desk.tiles.nodeOf(discard)!;

  const { cell: face } = desk.tiles.nodeOf(discard)!.component(MeshRenderer)!;

  for (const pSite of [1, 2]) {
    const message = { pSite, paiNum: 1, paiArr: [{ paiVal: discard.value, paiflg: 0, paiOwner: 3 }] };
    changes[common.OPT_HU]!(board, message);
    // Runs up to the wait after the lightning, before any tile is sent to the winner. Seat 1 gets
    // the discard itself. Seat 2 gets a copy without a node, which `addCopiesOfDiscard` has to put
    // at the remembered place with the same face.
    void desk.play_HuAni(message as never);

    const node = desk.tiles.nodeOf(board.seats[pSite]!.drawn[0]!)!;
    expect([node.x, node.z, node.component(MeshRenderer)!.cell]).toEqual([x, z, face]);
  }
});

test('if the screen size changes just when a player wins on a discard, no arrow remains where it lay', () => {
  const [discard] = tiles('5万');
  board.seats[3]!.discards = [discard!];
  board.latest = { seat: 3, tiles: [discard!] };
  desk.align();
  const arrow = app.scene.canvas.child('latest')!;
  expect(arrow.active).toBe(true);

  changes[common.OPT_HU]!(board, { pSite: 1, paiArr: [{ paiVal: discard!.value, paiflg: 0, paiOwner: 3 }] });
  // The board has changed but `play_HuAni` hasn't been called, so the `align` of the resize
  // listener is the first to see that the discard is gone. It has to update the arrow too.
  app.resized.emit();
  expect(arrow.active).toBe(false);
});

test('after several players have discarded at once, the copy of a winning tile doesn’t come from an earlier discard', () => {
  const discard = tiles('5万')[0]!;
  board.seats[3]!.discards = [discard];
  board.latest = { seat: 3, tiles: [discard] };
  desk.align();
  const { x: earlierX } = desk.tiles.nodeOf(discard)!;

  board.latest = null;
  // Clears the remembered place of the latest discard before its first wait. Otherwise, the copy
  // below would start at the 5万.
  void desk.ask_oper_chupai_fksk();
  const copy = tiles('6万')[0]!;
  board.seats[1]!.rows.won = [copy];
  // An empty `paiArr` means no lightning and no wait for it, so the copy is already arranged when
  // this call returns.
  void desk.play_HuAni({ pSite: 1, paiArr: [] } as never);
  expect(desk.tiles.nodeOf(copy)!.x).not.toBe(earlierX);
});

test('the player’s tiles appear in the order in which they are dealt, and are turned face down to be sorted', async () => {
  const dealtHand = tiles('5万 2筒 9条 5万');
  board.seats[0]!.hand = dealtHand;
  const isFaceDown = (tile: Tile) => desk.tiles.nodeOf(tile)!.angle === -90;
  // `x` grows from right to left.
  const fromLeft = () => dealtHand.toSorted((a, b) => desk.tiles.nodeOf(b)!.x - desk.tiles.nodeOf(a)!.x);

  const stages: { order: Tile[]; isHidden: boolean }[] = [];
  // Each wait becomes one frame of 0.5 seconds, longer than any motion of the deal, so the tiles
  // have arrived when they are looked at. The waits before the first round shows its tiles record
  // nothing. That leaves three stages: dealt, turned down, and sorted.
  vi.spyOn(desk, 'wait').mockImplementation(async () => {
    scheduler.frame(0.5);
    const isDealt = dealtHand.every((tile) => desk.tiles.nodeOf(tile));
    if (isDealt) stages.push({ order: fromLeft(), isHidden: dealtHand.every(isFaceDown) });
  });
  await desk.play_FapaiAni([]);

  // `sortTiles` starts with the tile on the right, so it is reversed to compare it with
  // `fromLeft`.
  const sortedHand = desk.data.sortTiles(board.seats[0]!).toReversed();
  expect(stages).toEqual([
    { order: dealtHand, isHidden: false },
    { order: dealtHand, isHidden: true },
    { order: sortedHand, isHidden: false },
  ]);
  // If the hand were dealt in sorted order, the stages above would prove nothing about sorting.
  expect(sortedHand).not.toEqual(dealtHand);
});

test('a table that is restored while the deal begins goes on showing the hand sorted', async () => {
  const hand = tiles('5万 2筒 9条 5万');
  board.seats[0]!.hand = hand;
  const places = () => hand.map((tile) => desk.tiles.nodeOf(tile)!.x);

  const shownPlaces: number[][] = [];
  vi.spyOn(desk, 'wait').mockImplementation(async () => {
    scheduler.frame(0.5);
    if (desk.tiles.nodeOf(hand[0]!)) shownPlaces.push(places());
  });
  const deal = desk.play_FapaiAni([]);
  // The deal is still at its first wait. `on_init` sets `dealtHand` to null, so the later rounds
  // show the hand as the board has it, and `sortDealtHand` returns without turning any tiles.
  desk.on_init();
  desk.align();
  const sortedPlaces = places();
  await deal;
  // Without a recorded wait, the loop below would check nothing.
  expect(shownPlaces).not.toEqual([]);
  for (const shown of shownPlaces) expect(shown).toEqual(sortedPlaces);
});

test('if a player draws several tiles to replace flowers, they appear one after another', async () => {
  const paiArr = [21, 22, 23].map((paiVal) => ({ paiVal, paiflg: 0, paiIndex: 0 }));
  drawSeveral(board, { pSite: 0, paiNum: 3, paiArr, showAni: 0 });
  const hand = handOf(board.seats[0]!);
  const countVisible = () => hand.filter((tile) => desk.tiles.nodeOf(tile)).length;

  const counts: number[] = [];
  vi.spyOn(desk, 'wait').mockImplementation(async () => void counts.push(countVisible()));
  await desk.drawOneByOne(0);
  // Four tiles were visible and three are new. `drawOneByOne` shows one of them before each wait,
  // which makes 5, 6 and 7.
  expect(counts).toEqual([5, 6, 7]);
});

test('the arrow points at a discard that another player has made while the page was hidden', async () => {
  const discard = board.seats[3]!.hand.pop()!;
  board.seats[3]!.discards = [discard];
  board.latest = { seat: 3, tiles: [discard] };

  setSession({ isInBackground: true });
  // The test runs no frames itself, so the waits of this step have to end without them while the
  // page is in the background.
  await desk.ask_oper_chupai({ pSite: 3 } as never);
  setSession({ isInBackground: false });
  expect(app.scene.canvas.child('latest')?.active).toBe(true);
});

test('if a winner plays on, their hand is turned face down before the winning tile moves', async () => {
  const [discard] = tiles('5万');
  board.seats[3]!.discards = [discard!];
  board.latest = { seat: 3, tiles: [discard!] };
  desk.align();

  const message = { pSite: 1, paiNum: 1, paiArr: [{ paiVal: discard!.value, paiflg: 0, paiOwner: 3 }] };
  wonTileChanges[common.OPT_HU]!(board, message);
  const tileNode = desk.tiles.nodeOf(discard!)!;
  const startX = tileNode.x;

  const positions: number[] = [];
  void desk.play_HuAni(message as never, undefined, () => positions.push(tileNode.x));
  // These 20 frames make one second: 0.2 for the sign, 0.3 for laying down the hand, 0.15 for the
  // lightning, and enough for the 0.28 of the tile's way.
  for (let frame = 0; frame < 20; frame++) {
    scheduler.frame(0.05);
    // Lets the awaiting method go on after a wait has ended, so that its next wait begins before
    // the next frame.
    await Promise.resolve();
  }

  // The single entry shows both that the hand was covered exactly once and that the tile still lay
  // in its old place then.
  expect(positions).toEqual([startX]);
  expect(tileNode.x).not.toBe(startX);
});

test('if the player touches their hand just when another player wins, the winning tile still moves as usual', async () => {
  const [discard] = tiles('5万');
  board.seats[3]!.discards = [discard!];
  board.latest = { seat: 3, tiles: [discard!] };
  desk.align();
  const tileNode = desk.tiles.nodeOf(discard!)!;
  const startX = tileNode.x;

  const message = { pSite: 1, paiNum: 1, paiArr: [{ paiVal: discard!.value, paiflg: 0, paiOwner: 3 }] };
  wonTileChanges[common.OPT_HU]!(board, message);
  // Stops while the sign is shown. The board already has the tile at the winner, but its node
  // hasn't moved. Arranging everything at once, as `align` does, would make it jump there, so a
  // touch must leave it alone.
  void desk.play_HuAni(message as never, undefined, () => {});
  const [touchedTile] = board.seats[0]!.hand;
  const { x, y } = desk.handCamera.toInterface(desk.tiles.poseOf(touchedTile!)!)!;
  down(x, y);
  up(x, y);
  expect([desk.data.hand.raised, tileNode.x]).toEqual([touchedTile, startX]);
});

test('if several players win on the same discard and play on, lightning strikes it for each of them', async () => {
  const [discard] = tiles('5万');
  board.seats[3]!.discards = [discard!];
  board.latest = { seat: 3, tiles: [discard!] };
  desk.align();

  const addToScreen = vi.spyOn(app.scene.canvas, 'add');
  for (const pSite of [1, 2]) {
    const message = { pSite, paiNum: 1, paiArr: [{ paiVal: discard!.value, paiflg: 0, paiOwner: 3 }] };
    wonTileChanges[common.OPT_HU]!(board, message);
    void desk.play_HuAni(message as never, undefined, () => {});
    // After this second, the first winner's tile has left its old place. The second flash can only
    // match the first if the copy starts at the remembered place of the discard.
    for (let frame = 0; frame < 20; frame++) {
      scheduler.frame(0.05);
      await Promise.resolve();
    }
  }

  const flashes = addToScreen.mock.calls.map(([node]) => node).filter(({ name }) => name === 'light');
  const [first, second] = flashes.map(({ x, y }) => [x, y]);
  expect(flashes).toHaveLength(2);
  expect(second).toEqual(first);
});

test('a winning tile that a player has drawn is lifted and slammed down, and lightning strikes it', async () => {
  const [drawnTile] = tiles('5万');
  board.seats[1]!.drawn = [drawnTile!];
  desk.align();

  // The owner of the tile is the winner, so `play_HuAni` treats it as drawn by themselves: it
  // slams the tile down without a wait before, and the lightning follows when it has landed.
  const message = { pSite: 1, paiNum: 1, paiArr: [{ paiVal: drawnTile!.value, paiflg: 0, paiOwner: 1 }] };
  changes[common.OPT_HU]!(board, message);
  // Spying on a method that is already spied on can return the same mock with its old calls, which
  // would be counted below.
  const addToScreen = vi.spyOn(app.scene.canvas, 'add').mockClear();
  void desk.play_HuAni(message as never);

  const heights: number[] = [];
  for (let frame = 0; frame < 20; frame++) {
    scheduler.frame(0.05);
    heights.push(desk.tiles.nodeOf(drawnTile!)!.y);
    await Promise.resolve();
  }

  expect(Math.max(...heights)).toBeGreaterThan(2 * STANDING_HEIGHT);
  expect(heights.at(-1)).toBeLessThan(STANDING_HEIGHT);
  expect(addToScreen.mock.calls.filter(([{ name }]) => name === 'light')).toHaveLength(1);
});

test('tiles for another player’s kong pass over their hand, even if the player’s own raised tile goes back at the same time', () => {
  const [discard] = tiles('5万');
  board.seats[3]!.discards = [discard!];
  board.latest = { seat: 3, tiles: [discard!] };
  desk.align();

  desk.data.hand.raised = board.seats[0]!.hand[0]!;
  const paiArr = [3, 1, 1, 1].map((paiOwner) => ({ paiVal: discard!.value, paiflg: 0, paiOwner }));
  changes[common.OPT_MGANG]!(board, { pSite: 1, paiArr });
  // Rearranges the tiles between the change of the board and the kong's animation. It must not
  // rebuild `playableTiles` as `align` does, because `play_CpgAni` needs the tiles from before the
  // kong to know which ones pass over the others.
  desk.endChoice();
  void desk.play_CpgAni(1, common.OPT_MGANG, paiArr);

  // After 0.1 of 0.28 seconds, the tiles are on their way and lifted.
  scheduler.frame(0.1);
  const heights = board.seats[1]!.melds[0]!.tiles.map((tile) => desk.tiles.nodeOf(tile)!.y);
  expect(Math.min(...heights)).toBeGreaterThan(STANDING_HEIGHT);
});

test('a thumb that rests on the table doesn’t keep the other one from touching a tile, but one that holds a tile does', () => {
  const [first, second] = board.seats[0]!.hand as [Tile, Tile];
  const touch = (tile: Tile, finger: number) => {
    const { x, y } = desk.handCamera.toInterface(desk.tiles.poseOf(tile)!)!;
    down(x, y, finger);
    return desk.data.hand.raised;
  };

  down(0, 0, 1);
  // Finger 1 holds no tile, so finger 2 can raise the first one. Finger 3 then changes nothing,
  // because finger 2 holds a tile.
  expect([touch(first, 2), touch(second, 3)]).toEqual([first, first]);
  for (const finger of [1, 2, 3]) up(0, 0, finger);
});

test('a dragged tile stays at the finger while another player moves, and then goes back to the hand', () => {
  const tile = board.seats[0]!.hand[0]!;
  const { x, y } = desk.handCamera.toInterface(desk.tiles.poseOf(tile)!)!;
  const node = desk.tiles.nodeOf(tile)!;
  const homeY = node.y;

  down(x, y);
  move(x, y + 200);
  const draggedY = node.y;
  board.seats[1]!.drawn = tiles('?');
  desk.align();
  // The second value makes sure that the drag has moved the tile at all. Otherwise, staying in
  // place would prove nothing.
  expect([node.y, draggedY === homeY]).toEqual([draggedY, false]);

  up(x, y);
  expect(node.y).toBe(homeY);
});

test('when another player wins, a dragged tile stays at the finger if the others play on', () => {
  const tile = board.seats[0]!.hand[0]!;
  const { x, y } = desk.handCamera.toInterface(desk.tiles.poseOf(tile)!)!;
  const playsOn = vi.spyOn(desk.data, 'playsOn', 'get');
  const isDraggedAfterWin = (doOthersPlayOn: boolean) => {
    playsOn.mockReturnValue(doOthersPlayOn);
    // Whether the player keeps the tile is decided before the first wait, so it can be checked
    // right after the call.
    void desk.play_HuAni({ pSite: 1, paiArr: [] } as never);
    return desk.data.hand.dragged === tile;
  };

  down(x, y);
  move(x, y + 200);
  // The order matters: the win after which nobody plays on ends the drag, so it has to come
  // second.
  expect([isDraggedAfterWin(true), isDraggedAfterWin(false)]).toEqual([true, false]);
  up(x, y);
});

test('a finger that touched the hand during the deal doesn’t discard a tile when it is lifted afterwards', () => {
  vi.spyOn(desk.data, 'playsAtSecondTouch', 'get').mockReturnValue(false);
  const choose = vi.spyOn(desk.data, 'choose').mockReturnValue(null);
  const { x, y } = desk.handCamera.toInterface(desk.tiles.poseOf(board.seats[0]!.hand[0]!)!)!;

  desk.data.fapai_ing = true;
  down(x, y);
  desk.data.fapai_ing = false;
  // The choice begins while the finger is already down. Lifting it must not count as an answer,
  // even after a tiny move.
  desk.askForTile([], async () => {});
  move(x + 1, y);
  up(x + 1, y);
  expect(choose).not.toHaveBeenCalled();

  // A new touch does choose a tile, so the check above didn't pass merely because touches have no
  // effect.
  down(x, y);
  up(x, y);
  expect(choose).toHaveBeenCalled();
});

test('a dragged tile moves to the discards from where the player has released it', () => {
  const [ownSeat] = board.seats;
  const [tile] = ownSeat!.hand;
  const { x, y } = desk.handCamera.toInterface(desk.tiles.poseOf(tile!)!)!;
  down(x, y);
  move(x, y + 200);
  up(100, 50);

  ownSeat!.hand = ownSeat!.hand.slice(1);
  ownSeat!.discards = [tile!];
  board.latest = { seat: 0, tiles: [tile!] };
  void desk.ask_oper_chupai({ pSite: 0 } as never);

  // No frame has run since the discard, so the tile is at the start of its motion. `aboveDesk` has
  // turned the release point into a position above the desk, and the camera maps it back to (100,
  // 50), apart from rounding.
  const start = desk.deskCamera.toInterface(desk.tiles.nodeOf(tile!)!)!;
  expect([start.x, start.y].map(Math.round)).toEqual([100, 50]);
});

test('a dragged tile goes back to the hand if the player now has to choose several tiles', () => {
  const tile = board.seats[0]!.hand[0]!;
  const { x, y } = desk.handCamera.toInterface(desk.tiles.poseOf(tile)!)!;
  const homeY = desk.tiles.nodeOf(tile)!.y;

  down(x, y);
  move(x, y + 200);
  // `picks` is null when the player doesn't choose several tiles, so even an empty list switches
  // to that kind of choice.
  desk.data.hand.picks = [];
  desk.align();
  // The finger is lifted far from the hand, so the tile isn't back merely because it was released
  // there.
  up(x, y + 200);
  expect(desk.tiles.nodeOf(tile)!.y).toBe(homeY);
});
