/*
 * Checks the order and timing of what a desk for zodiac games sends: a step that depends on a
 * payment may only follow once that payment is through. Each test installs a `VirtualClock` before
 * it creates the desk, so time passes only when the test advances it. Some tests then put the hand
 * into the needed position and let `continueHand` run the desk's phases, while others call
 * `offerCards` or `payFlips` directly. The results are read from the sent messages, caught by a
 * spy or by a replaced `desk.send`.
 */
import { expect, test, vi } from 'vitest';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { CODE } from '../../src/variants/zodiac/codes.ts';
import { animals, dbxl } from '../../src/variants/zodiac/messages.ts';
import { EFFECT_SECONDS } from '../../src/variants/zodiac/steps.ts';
import { beginHand, localDesk } from '../../testing/localDesk.ts';
import { coinRoomRow } from '../coinRoomRow.ts';

test('a win in anger is paid only after the slowest client has shown the card that multiplies it', () => {
  const time = setClock(new VirtualClock());
  const { game } = beginHand({ gameId: 4123 });
  const pay = vi.fn();
  const showCard = vi.spyOn(game, 'sendAll');
  game.offerCards({ to: 1, scores: [-1, 3, -1, -1], names: ['平胡'], times: 1 }, pay);
  // Small steps stop the clock soon after the card is sent. One big jump could also use up the 8
  // seconds of `DURATIONS.seen`, and then the time limit would trigger the payment.
  while (!showCard.mock.calls.some(([id]) => id === animals.ANGER_CARD)) time.advance(100);

  // The confirmation also takes some time to arrive.
  time.advance(1000 * (EFFECT_SECONDS.card + 1));
  expect(pay).not.toHaveBeenCalled();
  game.handleRequest(0, animals.ANGER_CARD, new Uint8Array());
  expect(pay).toHaveBeenCalledOnce();
});

test('a player can only choose one of the last tiles after the previous win was paid', () => {
  const time = setClock(new VirtualClock());
  const { desk, game } = beginHand({ gameId: 4123 });
  const scoresWhenOffered: number[][] = [];
  desk.send = (_seat, id) => {
    // The scores are copied at the moment of the offer, so later payments can't change what was
    // recorded.
    if (id === dbxl.FATE_OFFER) scoresWhenOffered.push([...game.runningScores()]);
  };

  game.hand.wall.tiles = tileValues('123条');
  game.hand.board.seats[1].rows.won = tiles('9条');
  game.hand.payments.push({ to: 1, scores: [-1, 3, -1, -1], code: Opt_Enum_MJ.OPT_HU, names: ['平胡'], times: 1 });
  game.hand.draw(0);
  game.continueHand();
  // Nobody confirms the win or its payment, so the time limits of both have to pass.
  time.advance(40_000);
  // An offer sent too early would have recorded the scores without the 3 points for seat 1.
  expect(scoresWhenOffered).toEqual([[-1, 3, -1, -1]]);
});

test('a bot only chooses one of the last tiles after the players could read who is choosing', () => {
  const time = setClock(new VirtualClock());
  const { desk, game } = beginHand({ gameId: 4123 });
  const sentIds: number[] = [];
  desk.send = (_seat, id) => sentIds.push(id);

  game.hand.wall.tiles = tileValues('123条');
  game.hand.draw(1);
  game.continueHand();
  // The clients first show the tiles and then cover them, which takes more than a second.
  time.advance(2500);
  expect(sentIds).toContain(dbxl.FATE_OFFER);
  // `thinkingTimeOf` adds the 2 seconds of `DURATIONS.covering` to the bot's usual thinking time,
  // so after 2.5 seconds the choice is still open.
  expect(sentIds).not.toContain(dbxl.FATE);
  time.advance(2500);
  expect(sentIds).toContain(dbxl.FATE);
});

test('the last phase of a hand is only announced after the win before it was paid', () => {
  const time = setClock(new VirtualClock());
  const { desk, game } = beginHand({ gameId: 4146 });
  const scoresWhenAnnounced: number[][] = [];
  desk.send = (_seat, id) => {
    if (id === animals.ENTER_JSSK) scoresWhenAnnounced.push([...game.runningScores()]);
  };

  game.hand.wall.tiles.length = 20;
  game.hand.winners.push(1);
  game.hand.payments.push({ to: 1, scores: [-1, 3, -1, -1], code: Opt_Enum_MJ.OPT_HU, names: ['平胡'], times: 1 });
  game.hand.draw(0);
  game.continueHand();
  // Nobody confirms the win or its payment, so the time limits of both have to pass.
  time.advance(40_000);
  // `afterMove` lists `makePayments` before `reportNextTurn`, so the payment is already included
  // here.
  expect(scoresWhenAnnounced).toEqual([[-1, 3, -1, -1]]);
});

test('the payment for a turned-over tile says who has doubled the hand and who has lost their last coins', () => {
  setClock(new VirtualClock());
  const room = 1051;
  const desk = localDesk({ gameId: 4123, room, balance: () => coinRoomRow(room).golddeposit });
  desk.doubled = [2];
  desk.beginHand();

  const broadcast = vi.spyOn(desk, 'broadcast');
  // `next` is left out. `payFlips` would call it after the wait for confirmations, which doesn't
  // end here because the clock stands still.
  (desk.game as any).payFlips([{ to: 1, scores: [-1, 1, 0, 0], code: CODE.FLIP, names: ['平胡'], times: 1 }]);

  const [, payment] = broadcast.mock.calls.find(([message]) => message === Hall.coinsPaid) as [unknown, any];
  const notes = payment.players2[0].map(({ is_double, is_kick }: any) => [is_double, is_kick]);
  // One row per seat: seat 0 pays and is out of coins, and the 2 in `doubled` marks the row at
  // index 1, so it isn't a seat index.
  expect(notes).toEqual([
    [0, 1],
    [1, 0],
    [0, 0],
    [0, 0],
  ]);
  desk.stop();
});

test('a winner who reconnects while they turn over a tile is told what they wait for after their wins', () => {
  setClock(new VirtualClock());
  const { game } = beginHand({ gameId: 4146 });
  const { hand } = game;
  const winner = { hand: tiles('123456789筒 鼠鼠牛牛'), drawn: tiles('虎'), rows: { won: tiles('鼠') } };
  Object.assign(hand.board.seats[0], winner);
  Object.assign(hand, { turn: 0, isLastPhase: true });
  hand.begin();
  game.stage = 'played';
  game.continueHand();

  const send = vi.spyOn(game, 'sendTo');
  game.sendWholeTable(0);
  const ids = send.mock.calls.map(([, id]) => id);
  // If neither message was sent, both indexes are -1 and the check fails, too.
  expect(ids.lastIndexOf(animals.OPT_TINGDATA)).toBeGreaterThan(ids.indexOf(animals.Reconect_SELF));
});
