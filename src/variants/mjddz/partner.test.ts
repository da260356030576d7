import { afterAll, beforeAll, expect, test } from 'vitest';
import { presetDeck } from '../../../localhall/cards/presetDeck.ts';
import { TileDesk } from '../../../localhall/cards/TileDesk.ts';
import { games } from '../../../localhall/Desk.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { ownRecords, ownSeat, type Turn } from '../../cards/board/CardBoard.ts';
import { cardValue } from '../../cards/rules/cardIds.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClientOrNull } from '../../core/state/openTable.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { app } from '../../engine/app.ts';
import type { Camera } from '../../engine/space/Camera.ts';
import { touches } from '../../engine/touch/touches.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { messages } from './messages.ts';
import { TileClient } from './TileClient.ts';
import { tileGame, tileOfFace } from './tileGame.ts';
import { type LaidTile, ownTileKey } from './tilePlaces.ts';

const world = new WholeClient();
const { time, line, problems } = world;
beforeAll(() => world.start());
afterAll(() => world.stop());

/**
 * Preset tiles, as tile values. The player has a straight of dots, consecutive pairs, triples and wild tiles. All players
 * get equally many dragons and flowers, so that no bot plays alone.
 */
const HANDS = [
  '32 33 34 35 36 12 12 13 13 14 14 15 21 21 21 22 22 22 5 6 7 46 47',
  '5 6 7 48 49',
  '5 6 7 50 51',
  '5 6 7 52 53',
];

/** Deals these tiles in the next hands: first those of the player, then those of the seats after them. */
function deal(hands: readonly string[]): void {
  games[4143] = (desk) => new TileDesk(desk, presetDeck(desk, tileGame, hands));
}

const client = () => tableClientOrNull(TileClient);
const board = () => client()!.board;

const untilAsked = (kind: Turn['kind']) =>
  world.until(
    `the turn to ${kind}`,
    () => client()?.board?.turn?.kind === kind && (kind !== 'lead' || board().index >= 0),
  );
/** Drops the connection while the server waits for the player's decision, then waits until the server asks again. */
async function dropConnection(kind: Turn['kind']): Promise<void> {
  line.cut();
  await time.pass(3000);
  await untilAsked(kind);
}

/** Returns where on the screen the center of a tile in the player's hand is, in pixels. */
function centerOf(position: number): [x: number, y: number] {
  const { width, height } = app.screen;
  const table = client()!.gameDesk as any;
  const camera: Camera = table.handCamera;
  const tile = table.shown.get(ownTileKey(table.hand.order[position]));
  const { x, y } = camera.toInterface(table.pictures.nodeOf(tile).worldPosition)!;
  return [x * app.scale + width / 2, height / 2 - y * app.scale];
}

/** Drags a finger over some of the player's tiles, or taps a single one. `positions` are their positions in the hand. */
function dragFinger(...positions: number[]): void {
  const points = positions.map(centerOf);
  touches.start(1, ...points[0]!);
  for (const point of points) touches.move(1, ...point);
  touches.end(1, ...points.at(-1)!);
}

/** The values of the tiles that each player has left, in the order in which they lie on the table after the hand. */
function remainingTiles(): number[][] {
  const table = client()!.gameDesk as any;
  return board().seats.map((_, site) => {
    const tiles: LaidTile[] = table.tilesOf(site);
    const isInHand = ({ key }: LaidTile) => !key.startsWith('play');
    return tiles.filter(isInHand).map(({ face }) => tileOfFace(face));
  });
}

test('if the time to choose tiles for the partner runs out, the raised tiles are given away and auto-play starts', async () => {
  deal(HANDS);
  void hub.deskManager.checkAndEnterGameByRoomId(1411);
  await world.until('the players', () => globalData.deskPlayers.length === 4);
  // The server only starts within five seconds if the client has reported that it is ready.
  await world.until('the announcement of the hand', () => hub.uiManager.getUIVisible('uigameStartAction'), 5);
  await world.until('the deal', () => board().seats[0]!.count, 5);
  await untilAsked('give');
  dragFinger(1, 3);

  // The notice that three tiles have to be chosen must not cover the decisions that follow.
  client()!.showGiveNotice();
  await time.pass(500);
  const isNoticeOpen = () => hub.uiManager.getUIVisible('UiHallTip');
  expect(isNoticeOpen()).toBe(true);

  const raised = [...client()!.gameDesk.hand.raised];
  let given: number[] = [];
  const stopListening = eventMananger.AddListener(EventName.on_deal_gamemsg, (id: number, message: any) => {
    if (id === messages.TILES_EXCHANGED) given = message.hpaidata.map(({ chuPai1 }: { chuPai1: number }) => chuPai1);
  });

  await world.until('the end of the time', () => given.length, 15);
  stopListening();
  expect(given).toEqual(raised.map(cardValue));
  expect(isNoticeOpen()).toBe(false);
  expect(ownSeat(board())!.auto).toBe(1);
  await world.until('the last play', () => board().isOver, 900);
  await world.until('the settlement', () => hub.uiManager.getUIVisible('uiGamemjddzdiss'), 6);
  expect(problems).toEqual([]);
  eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  await time.pass(20_000);
});

test('exchanging tiles, playing alone, revealing the hand and counting tiles all work, even after the connection has dropped', async () => {
  deal(HANDS);
  void hub.deskManager.checkAndEnterGameByRoomId(1411);
  await untilAsked('give');

  // Only the last three touched tiles stay selected after a drag over five tiles and a tap on another one.
  dragFinger(1, 5);
  dragFinger(20);

  const { hand } = client()!.gameDesk;
  const given = [4, 5, 20].map((at) => (hand as any).order[at]);

  expect([...hand.raised]).toEqual(given);
  await dropConnection('give');
  client()!.give(given);

  await untilAsked('call');
  expect(ownSeat(board())!.cards).toHaveLength(32);
  await dropConnection('call');
  expect(board().landlord).toBe(-1);
  client()!.answerCall(true);

  await untilAsked('lead');
  expect(board()).toMatchObject({ landlord: board().own, multiple: 2, mayOpen: true, cap: 64 });

  // Moving the finger up from a tile doesn't select a tile in the line above.
  dragFinger(24, 8);
  expect([...hand.raised]).toEqual([(hand as any).order[24]]);
  hand.raise([]);

  // Moving the finger back lowers the tiles again.
  dragFinger(24, 27, 25);
  expect([...hand.raised]).toEqual((hand as any).order.slice(24, 26));
  hand.raise([]);

  // A tap on the upper edge of a raised tile only lowers it, although the tile behind is then under the finger.
  hand.raise([(hand as any).order[24]]);
  await time.pass(500);
  const [x, y] = centerOf(24);
  touches.start(1, x, y - 38);
  await time.pass(200);
  touches.end(1, x + 3, y - 38);
  expect([...hand.raised]).toEqual([]);

  // A finger that slides along the line behind can briefly touch the one in front, and then continues as before.
  const [[startX, lineY], [endX]] = [centerOf(2), centerOf(6)];
  touches.start(1, startX, lineY);
  touches.move(1, (startX + endX) / 2, lineY + 64);
  touches.move(1, endX, lineY + 44);
  expect((hand as any).isRaised((hand as any).order[6])).toBe(true);
  touches.cancel(1);

  // In other card games, the client sends nothing from this message until the next hand. In this game, it must still
  // send requests.
  eventMananger.sendEvent(EventName.on_deal_gamemsg, 70, { overtype: 0 });
  client()!.askForCounter();
  await world.until('the counter', () => board().counter, 5);
  expect(Object.values(board().counter!.left).reduce((sum, count) => sum + count)).toBe(3 * 32);
  client()!.openHand();
  // The buttons are hidden, because they would have no effect until the server asks again.
  expect(board().turn).toBeNull();
  await world.until('the open hand', () => ownSeat(board())!.isOpen, 5);
  await dropConnection('lead');
  expect(board()).toMatchObject({ landlord: board().own, multiple: 4, mayOpen: false });
  expect(ownSeat(board())!.isOpen).toBe(true);

  const wildTile = ownRecords(tileGame, board()).find(({ lai }) => lai)!;
  client()!.play(tileGame.analyser.checkPokerHands([wildTile])[0]!);
  await world.until('the play', () => ownSeat(board())!.cards.length === 31, 5);
  client()!.cmd_506(1);
  await world.until('the settlement', () => hub.uiManager.getUIVisible('uiGamemjddzdiss'), 900);
  expect(remainingTiles()).toEqual(remainingTiles().map((values) => values.toSorted((a, b) => b - a)));
  expect(problems).toEqual([]);
});

test('a bot with an excellent hand plays alone and reveals the hand before its first play', async () => {
  deal(['', '5 5 5 6 6 6 7 7 7 7 46 47 48 49']);
  hub.deskManager.goldAgainPlayGame();
  await untilAsked('give');
  client()!.give(null);

  await world.until('the open hand', () => board().seats.some(({ isOpen }) => isOpen));
  const nextSeat = (board().own + 1) % 4;
  expect(board()).toMatchObject({ landlord: nextSeat, multiple: 4 });
  expect(board().seats[nextSeat]!.cards).toHaveLength(32);
  await world.until('the settlement', () => hub.uiManager.getUIVisible('uiGamemjddzdiss'), 900);
  expect(problems).toEqual([]);
});

test('the icon of the jackpot covers no player in the settlement', async () => {
  const { iconRoot } = hub.uiManager.get_loaded_ui('uigamejackpot')!;
  const settlement = hub.uiManager.get_loaded_ui('uiGamemjddzdiss')!;
  await world.until('the whole settlement', () => settlement.isFullyShown);
  const [icon, row] = [iconRoot, settlement.rows.children[0]!.children[0]!].map((node) => transformOf(node).worldBox);
  expect(icon!.x + icon!.width).toBeLessThan(row!.x);
});

test('the tiles of a jackpot that the player hasn’t turned over don’t cover the next hand', async () => {
  const jackpotWindow = hub.uiManager.get_loaded_ui('uigamejackpot')!;
  expect(jackpotWindow.iconRoot.active).toBe(true);

  const jackpot = { reward_type: 1, reward_pool_gold: [1, 2, 3, 4], prop_num: 1, question_type: 0, question_value: 0 };
  world.hall.push(globalData.myUid, Hall.jackpotWon, jackpot);
  await world.until('the tiles', () => jackpotWindow.isTouchMj);

  hub.deskManager.goldAgainPlayGame();
  await untilAsked('give');
  expect(jackpotWindow.seletRoot.active).toBe(false);
});
