/*
 * Plays hands with preset cards on a virtual clock and checks the decoded messages that the desk
 * sends. Tests alternate between `until`, which advances time until a message has arrived, and
 * direct calls of `handleRequest` or `useItem` in place of a client. Emptying `told` makes the
 * next `until` wait for a new message instead of finding an old one. The tests share one clock, so
 * a hand that is still running is stopped at the end of its test.
 */
import { expect, test } from 'vitest';
import { ddzMsg } from '../../src/cards/messages/ddzMsg.ts';
import { requests } from '../../src/cards/messages/requests.ts';
import { doudizhu } from '../../src/cards/rules/CardGame.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { localDesk } from '../../testing/localDesk.ts';
import { DouDiZhuDesk } from './DouDiZhuDesk.ts';
import { presetDeck } from './presetDeck.ts';

const time = setClock(new VirtualClock());
/**
 * These are 17 cards, a full hand: three 12s, four each of 13, 14 and 15, and one each of 16 and
 * 17.
 */
const GOOD = '12 12 12 13 13 13 13 14 14 14 14 15 15 15 15 16 17';
/** The first player has such good cards that the bots don't want to become the landlord. */
const ONE_GOOD_HAND = [
  GOOD,
  '3 3 4 4 5 5 6 6 7 7 8 8 9 9 10 10 11',
  '3 4 5 6 6 7 7 8 8 9 9 10 10 11 11 11 12',
  '3 4 5',
];
/** Longest time that a test waits for a message, in milliseconds. */
const MAX_WAIT = 600_000;

/** Seats players and records the messages sent to them. The first `humans` of them aren't bots. */
function sitDown(hands: string[], humans = 1) {
  const desk = localDesk({ gameId: 1001, room: 1301, players: [1, 2, 3] });
  // The desk sends nothing to bots, so `humans` also determines how often a message to all players
  // is recorded: once by default, three times with three humans.
  desk.isBot = (seat) => seat >= humans;

  const told: [id: number, message: any][] = [];
  desk.send = (_seat, id, body) => void told.push([id, ddzMsg.DecodeMsg(id as 311, body)]);

  const game = new DouDiZhuDesk(desk, presetDeck(desk, doudizhu, hands));
  const last = (id: number) => told.findLast(([other]) => other === id)?.[1];
  const until = (condition: () => unknown) => {
    // Nobody here confirms the ready, init and deal steps, so each may take its full 15 seconds,
    // and the first question may come only after 2 + 3 × 15 = 47 seconds. The limit is far above
    // that and ends a wait that would otherwise go on forever.
    const end = time.now() + MAX_WAIT;
    while (!condition()) {
      if (time.now() > end) throw new Error(`this didn't happen: ${condition}`);
      // Steps are shorter than the 900 ms that a bot thinks at least, so a test can act on a
      // question before a bot has answered it.
      time.advance(100);
    }
  };

  return { game, told, last, until };
}

const [NO, YES] = [0, 1];

// The last value is the index of an answer, not a seat. In the third case, answers 0 and 3 come
// from the same player, so 0 stands for the caller who also grabs last.
test.each([
  ['the caller becomes the landlord if nobody else grabs the role', [YES, NO, NO], 0],
  ['the last player who grabs the role becomes the landlord', [NO, YES, YES, NO], 2],
  ['the caller becomes the landlord by grabbing the role last', [YES, YES, YES, YES], 0],
  ['the last player becomes the landlord if nobody else calls', [NO, NO, YES], 2],
])('the players’ answers determine the landlord: %s', (_, answers, landlord) => {
  const { game, told, last, until } = sitDown([], 3);
  const questions = () => told.filter(([id]) => id === ddzMsg.CALL_REQUEST || id === ddzMsg.GRAB_REQUEST);
  // Each question is sent to all three players.
  for (const [at, answer] of answers.entries()) {
    // Question 2, for example, starts at index 6, after three copies each of questions 0 and 1.
    until(() => questions()[3 * at]);
    const [id, { pSite }] = questions()[3 * at]!;
    // The answer has the same id as its question, so this line serves both calling and grabbing.
    game.handleRequest(pSite, id, Uint8Array.of(pSite, answer));
  }

  expect(last(ddzMsg.LANDLORD)?.dizuSite).toBe(questions()[3 * landlord]![1].pSite);
  game.stop();
});

test('a bot with an excellent hand shows it', () => {
  const { game, last, until } = sitDown(['', GOOD]);
  until(() => last(ddzMsg.CALL_REQUEST));
  const shownCounts = last(ddzMsg.OPEN_HANDS)?.playerArr.map(({ paiArr }: { paiArr: unknown[] }) => paiArr.length);
  // Counts are in seat order, and a hand that isn't shown is empty. Seat 1 is a bot, as only seat
  // 0 is human.
  expect(shownCounts).toEqual([0, 17, 0]);
  game.stop();
});

test('after a new deal, clients are notified again that auto-play is on', () => {
  const { game, told, last, until } = sitDown(ONE_GOOD_HAND);
  until(() => last(ddzMsg.CALL_REQUEST));
  // Auto-play doesn't call for seat 0, and the bots don't want the role either, so the cards are
  // dealt again.
  game.handleRequest(0, requests.OPT_TUOGUAN, Uint8Array.of(1));
  told.length = 0;
  until(() => last(ddzMsg.OPT_INIT));
  // From here on, only messages sent after the new `OPT_INIT` count.
  told.length = 0;
  until(() => last(ddzMsg.CALL_REQUEST));
  expect(last(ddzMsg.OPT_TUOGUAN)?.tuoGuanArr.map(({ status }: { status: number }) => status)).toEqual([1, 0, 0]);
  game.stop();
});

test('the landlord gets the bottom cards, and the card counter no longer counts them as hidden', () => {
  const { game, last, until } = sitDown(ONE_GOOD_HAND);
  until(() => last(ddzMsg.CALL_REQUEST)?.pSite === 0);
  game.useItem(0, 2);

  const left = () =>
    [3, 4, 5].map((face) => last(ddzMsg.CARD_COUNTS).shengYuArr.find(({ val }: { val: number }) => val === face).num);
  // Seat 0 holds no 3, 4 or 5, so all four of each are hidden from it. The bottom cards are one of
  // each, which leaves three once seat 0 has taken them.
  expect(left()).toEqual([4, 4, 4]);
  game.handleRequest(0, requests.CALL, Uint8Array.of(0, 1));
  until(() => last(ddzMsg.BOTTOM_CARDS_TAKEN));
  expect(left()).toEqual([3, 3, 3]);
  game.stop();
});

test('a look at the bottom cards isn’t wasted on a player who asks for it just after the landlord was chosen', () => {
  const { game, last, until } = sitDown(ONE_GOOD_HAND);
  until(() => last(ddzMsg.CALL_REQUEST)?.pSite === 0);
  game.handleRequest(0, requests.CALL, Uint8Array.of(0, YES));
  until(() => last(ddzMsg.LANDLORD));
  expect(game.useItem(1, 1)).toBe(false);
  game.stop();
});

test('a player who uses the card counter can reconnect before the cards are dealt again', () => {
  const { game, told, last, until } = sitDown(ONE_GOOD_HAND);
  until(() => last(ddzMsg.CALL_REQUEST)?.pSite === 0);
  game.useItem(0, 2);
  told.length = 0;
  game.handleRequest(0, requests.CALL, Uint8Array.of(0, NO));
  until(() => last(ddzMsg.OPT_INIT));

  game.handleRequest(0, requests.OPT_RECONECT, new Uint8Array(4));
  // `start` has emptied the hands, and the new cards follow only after the init step, so there is
  // nothing to count yet.
  expect([!!last(ddzMsg.OPT_RECONECT), !!last(ddzMsg.CARD_COUNTS)]).toEqual([true, false]);
  until(() => last(ddzMsg.CARD_COUNTS));
  game.stop();
});

test('a player who has looked at the bottom cards also sees the new ones when the cards are dealt again', () => {
  const { game, told, last, until } = sitDown(ONE_GOOD_HAND);
  until(() => last(ddzMsg.CALL_REQUEST)?.pSite === 0);
  expect(game.useItem(0, 1)).toBe(true);
  game.handleRequest(0, requests.CALL, Uint8Array.of(0, NO));

  // The first look has already sent `BOTTOM_CARDS_SHOWN`, which would end the next wait at once.
  told.length = 0;
  until(() => last(ddzMsg.BOTTOM_CARDS_SHOWN));
  expect(last(ddzMsg.BOTTOM_CARDS_SHOWN).dipaiArr).toHaveLength(3);
  game.stop();
});

test('a player who returns after the end of the hand still gets the factors of the multiplier', () => {
  const { game, told, last, until } = sitDown([]);
  // With auto-play on before the hand starts, the desk makes every move for seat 0, and the hand
  // runs to its end without answers.
  game.handleRequest(0, requests.OPT_TUOGUAN, Uint8Array.of(1));
  until(() => last(ddzMsg.MULTIPLIER_FACTORS));
  const factors = last(ddzMsg.MULTIPLIER_FACTORS);

  told.length = 0;
  game.handleRequest(0, requests.OPT_RECONECT, new Uint8Array(4));
  // No time passes after the request, so the factors have to be part of the immediate response to
  // it.
  expect(last(ddzMsg.MULTIPLIER_FACTORS)).toEqual(factors);
});
