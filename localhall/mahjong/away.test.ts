/*
 * Plays local mahjong hands on a virtual clock and checks how seat 0 is treated while its player
 * is disconnected, in auto-play or reconnecting. When `deskIn` returns, the tiles aren't dealt
 * yet, so a test can still set the banker, the turn and the tiles that a seat will draw. It then
 * advances the clock in small steps until the hand reaches the wanted state, and looks at the
 * board, the open choices or the messages caught by a spy.
 */
import { expect, test, vi } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { ruleWith } from '../../src/services/rooms/roomOptions.ts';
import { hasDeclared } from '../../src/table/board/Board.ts';
import { tileValues } from '../../src/table/board/notation.ts';
import { common } from '../../src/table/protocol/common.ts';
import { requests } from '../../src/table/protocol/requests.ts';
import { messages as guiyang } from '../../src/variants/gyzj/messages.ts';
import { beginHand } from '../../testing/localDesk.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import type { Desk } from '../Desk.ts';
import { HallServer } from '../HallServer.ts';
import type { MahjongDesk } from './MahjongDesk.ts';

/**
 * The tests share this clock and never reset it, so they can only rely on how much time passes,
 * not on the time itself.
 */
const time = setClock(new VirtualClock());
const [SHANXI, GUIYANG, COMMON, FLOW] = [2101, 1263, 1011, 1041];

/**
 * A test passes its own hall if it has to change it before the hand begins. Otherwise each desk
 * gets a new one, so that no players or desks carry over.
 */
function deskIn(room: number, hall = new HallServer()): { desk: Desk; game: MahjongDesk } {
  const { desk } = beginHand({ gameId: coinRoomRow(room).gameid, room }, hall);
  return { desk, game: desk.game as unknown as MahjongDesk };
}

test.each([
  ['declares for a disconnected player if only declared hands can win', SHANXI, false, true],
  ['declares for a player in auto-play if only declared hands can win', SHANXI, true, true],
  ['declares nothing for a player in auto-play if any hand can win', GUIYANG, true, false],
])(
  'a ready hand is declared for an absent player only if it couldn’t win otherwise: %s (room %i)',
  (_, room, isTrustee, isDeclared) => {
    const { game } = deskIn(room);
    const { hand, autoPlayStates } = game;

    autoPlayStates[0] = isTrustee;
    // With the last of these tiles, the banker can declare a ready hand.
    Object.assign(hand, { banker: 0, turn: 0 });
    // `takeTile` hands these out from left to right: 13 tiles that wait for 3筒 or 6筒, then 9条 as
    // the 14th, which the banker can discard to stay ready. The wall object is changed in place to
    // keep its other tiles.
    Object.assign((hand as any).wall, { draws: { 0: tileValues('123456789万 45筒 22条 9条') } });
    while (!hand.board.seats[0]!.discards.length) time.advance(100);
    expect(hasDeclared(hand.board.seats[0]!)).toBe(isDeclared);
  },
);

test.each([
  ['a player in auto-play discards the tile that their hand needs least', true, '东'],
  ['a player who doesn’t answer in time discards the tile that they have drawn', false, '2条'],
])('the client is told which discard is best and which move is automatic: %s', (_, isAutoPlayOn, discard) => {
  const { game } = deskIn(COMMON);
  game.autoPlayStates[0] = isAutoPlayOn;
  Object.assign(game.hand, { banker: 0, turn: 0 });
  // The last tile, 2条, makes a pair with the other 2条 and leaves 东 as the only useless tile. So
  // the best discard (东) and the drawn tile (2条) differ, and the two cases can be told apart.
  Object.assign((game.hand as any).wall, { draws: { 0: tileValues('123456789万 45筒 2条 东 2条') } });
  const sent = vi.spyOn(game as any, 'sendTo');
  while (!game.hand.openChoices.has(0)) time.advance(100);

  const [, , offer] = sent.mock.calls.find(([, id]) => id === common.OPT_OPERLIST)! as [number, number, any];
  const tilesWith = (flag: number) =>
    offer.optArr.flatMap((option: any) => (option.flgAuto === flag ? option.paiArr[0].paiVal : []));
  // The best discard is always recommended. If it is also the automatic one, no other move is marked.
  expect(tilesWith(10)).toEqual(tileValues('东'));
  // With auto-play, nothing has flag 2 and the first entry is the recommended 东. Without it, 2条
  // has flag 2 and comes first.
  expect([...tilesWith(2), ...tilesWith(10)][0]).toBe(tileValues(discard)[0]);
});

test.each([
  ['the time limit for their answer goes on', COMMON, 0],
  [
    'the time limit for their answer starts again once, because the client of this game can’t show how much is left',
    SHANXI,
    2000,
  ],
])('a player who reconnects during their turn can still answer: %s (room %i)', (_, room, extraTime) => {
  const hall = new HallServer();
  let isOnline = false;
  // This reads the variable at each call, so the player is offline when the hand begins and comes
  // online later in the same test.
  hall.isOnline = () => isOnline;

  const { game } = deskIn(room, hall);
  Object.assign(game.hand, { banker: 0, turn: 0 });
  while (!game.hand.openChoices.has(0)) time.advance(100);

  // The list of choices is compared by identity below: the same object means that the turn is
  // still waiting for this very answer.
  const question = game.hand.openChoices.get(0);
  time.advance(2000);
  isOnline = true;
  game.handleConnection(0, true);
  game.sendTable(0);
  // In the first case, 2 + 17 = 19 seconds have passed since the question, which is still open,
  // and it is gone after 21. In the second case, the same 19 and 21 seconds count from the
  // reconnection.
  time.advance(17_000 + extraTime);
  expect(game.hand.openChoices.get(0)).toBe(question);
  // Asking for the table again must not restart the limit a second time, or the question would
  // still be open 2 seconds later.
  game.sendTable(0);
  time.advance(2000);
  expect(game.hand.openChoices.get(0)).not.toBe(question);
});

test('a player who reconnects during the others’ turns is told what their hand waits for', () => {
  const { game } = deskIn(SHANXI);
  const { hand } = game;

  Object.assign(hand, { banker: 0, turn: 0 });
  Object.assign((hand as any).wall, { draws: { 0: tileValues('123456789万 45筒 22条 9条') } });
  while (!hand.board.seats[0]!.discards.length) time.advance(100);

  const sent = vi.spyOn(game as any, 'sendTo');
  game.handleRequest(0, requests.OPT_RECONECT, new Uint8Array());

  // After 9条 is discarded, 3筒 completes 345筒 and 6筒 completes 456筒, with 22条 as the pair.
  const waits = { chuPai: 0, paiArr: tileValues('36筒').map((paiVal) => expect.objectContaining({ paiVal })) };
  expect(sent).toHaveBeenCalledWith(0, common.OPT_TINGDATA, { site: 0, tingflag: 1, tingArr: [waits] });
});

test('nobody waits for a player who reconnects before the first turn', () => {
  const { game } = deskIn(COMMON);
  Object.assign(game.hand, { banker: 0, turn: 0 });

  // The player reconnects while the others sit down, at the start of the hand, and at the deal.
  for (let step = 0; step < 3; step++) {
    // The clock stands still in this test, so only the reconnection requests can move the hand on.
    // Each of them ends one wait, and the third leads to the first turn.
    expect(game.hand.openChoices.size).toBe(0);
    game.handleRequest(0, requests.OPT_RECONECT, new Uint8Array());
  }

  expect(game.hand.openChoices.has(0)).toBe(true);
});

test('nobody waits for a player who reconnects while bonus tiles are counted at the end of a hand', () => {
  const { desk, game } = deskIn(GUIYANG);
  game.autoPlayStates[0] = true;
  const sent = vi.spyOn(game as any, 'sendAll');
  while (!sent.mock.calls.some(([id]) => id === guiyang.CHICKEN_RESULT)) time.advance(100);
  expect(desk.isPlaying).toBe(true);
  game.handleRequest(0, requests.OPT_RECONECT, new Uint8Array());
  // No time has passed since the previous check, so it is the request itself that ends the hand.
  expect(desk.isPlaying).toBe(false);
});

test('a player who reconnects during the deal isn’t asked for tiles to exchange', () => {
  const { desk } = beginHand({ gameId: 4041, rule: ruleWith(4041, {}) });

  const game = desk.game as unknown as MahjongDesk;
  while (!game.hand.valuesOf(0).length) time.advance(100);

  const sent = vi.spyOn(game as any, 'sendTo');
  game.sendTable(0);
  // `TileExchange.stateFor` recommends tiles only while the seat's question is open, and during
  // the deal nobody has been asked yet.
  expect(sent).toHaveBeenCalledWith(0, 300, expect.objectContaining({ tuijianPai1: undefined }));
});

test('a player who reconnects before the first turn isn’t told what their hand waits for', () => {
  const { game } = deskIn(FLOW);
  Object.assign(game.hand, { banker: 1, turn: 1 });
  // Seat 0 isn't the banker and gets exactly these 13 tiles, which already wait for 3筒 and 6筒.
  // Without a ready hand, the message would be missing for the wrong reason.
  Object.assign((game.hand as any).wall, { draws: { 0: tileValues('123456789万 2245筒') } });
  while (!(game as any).sharedQuestion) time.advance(100);

  const sent = vi.spyOn(game as any, 'sendTo');
  game.sendTable(0);
  expect(sent).not.toHaveBeenCalledWith(0, common.OPT_TINGDATA, expect.anything());
});
