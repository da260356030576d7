/*
 * Plays hands at a battle-room desk and checks what the players are told, when the play goes on
 * and how payments are grouped. Every test sets up its own hand, but they share one virtual clock,
 * so pauses and deadlines pass only when a test moves the time. Several tests put payments or
 * possible moves straight into the hand and then call `continueHand`, instead of playing until
 * these come up. Results are read from the game's state, or from a spy on `write`, through which
 * messages to a seat go.
 */
import { expect, test, vi } from 'vitest';
import { AUTO_PLAY, MOVE } from '../../src/battleroom/net/moves.ts';
import { battleServer } from '../../src/battleroom/net/schema.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { beginHand, localDesk } from '../../testing/localDesk.ts';
import { HallServer } from '../HallServer.ts';
import type { Payment } from '../mahjong/BloodHand.ts';
import type { BattleDesk } from './BattleDesk.ts';
import { idOf } from './battlePlayers.ts';
import { NO_CARD, REDOUBLE } from './cardPhases.ts';
import { giveGoods } from './role.ts';

const time = setClock(new VirtualClock());
/**
 * The first number of `rule` is the room, and the others are read as flags, which are all off
 * here.
 */
const BATTLE_ROOM = { gameId: 4148, rule: [1, 0, 0, 0, 0] };

test('a player who chooses no tiles for the exchange in time gives away those that the client recommends', () => {
  const { hand, exchange } = beginHand(BATTLE_ROOM).game;
  Object.assign(hand, { banker: 1, turn: 1 });
  // These are 13 tiles: four 中, four 筒, four 万 and a single 条. The expected three tiles mix two
  // suits, which the exchange allows.
  hand.wall.draws = { 0: tileValues('中中中中 2679筒 5578万 4条') };
  // Covers at most 30 seconds in steps of 100 ms, so the loop also ends if no tiles are ever given
  // away.
  for (let step = 0; step < 300 && !exchange.givenTiles.has(0); step++) time.advance(100);
  expect(exchange.givenTiles.get(0)).toEqual(tileValues('4条 26筒'));
});

test('players who reconnect aren’t told that a player has paid for a loss that insurance has covered', () => {
  const hall = new HallServer();
  const insuredPlayer = hall.players.createPlayer('guest', 'insured');
  giveGoods(hall, insuredPlayer, [{ id: 100131, num: 1 }]);
  const { desk } = beginHand({ ...BATTLE_ROOM, players: [insuredPlayer.user_id, 2, 3, 4] }, hall);

  const game = desk.game as unknown as { payAll(payments: Payment[]): void; flow: { providers: object[] }[] };
  game.payAll([{ scores: [-2, 6, -2, -2], code: Opt_Enum_MJ.OPT_HU, to: 1, names: ['自摸'], times: 2 }]);
  // Seats 0, 2 and 3 each lose 2 to seat 1. Insurance reduces the loss of seat 0 to 0, and
  // `settlePayment` leaves out players who pay nothing, so only the players 3 and 4 remain.
  expect(game.flow[0]!.providers).toEqual([3, 4].map((uid) => ({ id: idOf(uid), gold: 2 })));
});

test('the multiplier of a win doesn’t include the winner’s card, which multiplies the stake', () => {
  const { game } = beginHand(BATTLE_ROOM);

  game.hand.raises[1] = 8;
  game.payAll([{ scores: [-32, 32, 0, 0], code: Opt_Enum_MJ.OPT_HU, to: 1, names: ['清一色'], times: 32 }]);
  // The win counts 32 times in total, and the winner's card contributes 8 of that: 32 / 8 = 4.
  expect(game.flow[0].multiple).toBe(4);
});

test('penalties of the same kind are paid together, so that players don’t wait for each of them', () => {
  const { game } = beginHand(BATTLE_ROOM);
  const unready = { code: 0, names: ['查大叫'], times: 1 };
  // The payment of another kind stands between the two similar ones, so they have to be found even
  // though they aren't neighbours in the list.
  game.hand.payments.push(
    { ...unready, scores: [-1, 2, -1, 0], to: 1 },
    { code: 0, names: ['退税'], times: 2, scores: [-2, 2, 0, 0], to: 1 },
    { ...unready, scores: [-1, 0, -1, 2], to: 3 },
  );
  game.continueHand();
  // Payments that are made together still get an entry each.
  expect(game.flow.map(({ ioType }: { ioType: number }) => ioType)).toEqual([2, 2]);
  expect(game.hand.payments.map(({ names }: Payment) => names)).toEqual([['退税']]);
});

test('the hand doesn’t go on while a player without coins decides whether to buy some', () => {
  const { game } = beginHand({ ...BATTLE_ROOM, balance: () => 6 });
  const kong = { code: Opt_Enum_MJ.OPT_AGANG, names: ['下雨'], times: 2, to: 0 };
  // Seat 2 pays 6, which is its whole balance.
  game.hand.payments.push({ ...kong, scores: [6, 0, -6, 0] });
  game.continueHand();
  time.advance(2000);

  // Another player who reconnects in the meantime can already make their next move, such as a kong.
  game.hand.payments.push({ ...kong, scores: [4, -2, 0, -2] });
  game.continueHand();
  // Seat 2 has no part in this second payment, which still has to wait for that player's decision.
  expect(game.hand.payments).toHaveLength(1);
  time.advance(3000);
  expect(game.hand.payments).toHaveLength(0);
});

test('a player without coins is asked once whether to buy some, even if another player moves while the payment is shown', () => {
  const { game } = beginHand({ ...BATTLE_ROOM, balance: () => 6 });
  const write = vi.spyOn(game, 'write');
  game.hand.payments.push({ code: Opt_Enum_MJ.OPT_AGANG, names: ['下雨'], times: 2, to: 0, scores: [6, 0, -6, 0] });
  game.continueHand();
  // Stands for the move of another player, before the two-second pause after the payment is over.
  game.continueHand();
  time.advance(2000);
  // A broadcast calls `write` once per seat, so counting the calls for a single seat counts each
  // question once.
  const questions = write.mock.calls.filter(([seat, name]) => seat === 0 && name === battleServer.S2c_Need_recharge);
  expect(questions).toHaveLength(1);
});

test('auto-play starts when a player misses a move, so that the others don’t wait in each of their turns', async () => {
  const desk = localDesk(BATTLE_ROOM);
  // Auto-play is only turned on for players who are connected. Others just have their move made
  // for them.
  desk.hall.isOnline = () => true;
  desk.beginHand();

  const { autoPlayStates } = desk.game as unknown as { autoPlayStates: boolean[] };
  for (let second = 0; second < 300 && !autoPlayStates[0]; second++) await time.pass(1000);
  expect(autoPlayStates).toEqual([true, false, false, false]);
  desk.stop();
});

test('auto-play wins for the player, whose client would pass, and offers the win as soon as it is turned off', () => {
  const { game } = beginHand(BATTLE_ROOM);
  const write = vi.spyOn(game, 'write');
  const offers = () => write.mock.calls.filter(([seat, name]) => seat === 0 && name === battleServer.S2c_Tip).length;
  const setAutoPlay = (isentrust: number) =>
    game.handleBattleMessage(0, { name: battleServer.C2s_Trusteeship_msg, message: { isentrust } });

  game.hand.deal();
  setAutoPlay(AUTO_PLAY.on);
  game.hand.openChoices.set(0, [
    { code: Opt_Enum_MJ.OPT_HU, tiles: tileValues('5万') },
    { code: Opt_Enum_MJ.OPT_GUO, tiles: [] },
  ]);
  game.continueHand();
  // The desk makes the moves itself during auto-play, so `sendOffer` returns before it writes
  // anything.
  expect(offers()).toBe(0);

  setAutoPlay(AUTO_PLAY.off);
  // The choices are still open, so turning auto-play off repeats the offer. It arrives as a plain
  // tip because there is no discard among the choices.
  expect(offers()).toBe(1);
});

test('the hand doesn’t go on if the last player leaves right after choosing a card', async () => {
  const hall = new HallServer();
  const { user_id: uid } = hall.players.createPlayer('guest', 'leaving');
  const { desk, game } = beginHand({ ...BATTLE_ROOM, players: [uid, 2, 3, 4] }, hall);
  const isAskedForCard = () => game.wholeTableFor(0).room_state === REDOUBLE.stype;
  for (let second = 0; second < 300 && !isAskedForCard(); second++) await time.pass(1000);
  // The bots answer first.
  await time.pass(3000);

  // Both messages can arrive together, and are then handled without a pause.
  game.handleBattleMessage(0, { name: battleServer.C2s_Redouble, message: { rType: NO_CARD } });
  // There must be no `await` between the answer and the departure. Otherwise, the hand could go on
  // before the player has left.
  game.handleDeparture(uid);
  expect(desk.isPlaying).toBe(false);
  // Gives any pause that is still pending enough time to end, so that a hand that wrongly went on
  // would be noticed.
  await time.pass(60_000);
  expect(game.hand.hasBegun).toBe(false);
});

test('a player who reconnected between their draw and the question for their move can still declare a kong', () => {
  const { game } = beginHand(BATTLE_ROOM);
  const write = vi.spyOn(game, 'write');
  const kong = tileValues('5555万');
  game.hand.deal();
  game.hand.openChoices.set(0, [
    { code: Opt_Enum_MJ.OPT_CHU_PAI, tiles: [kong[0]!] },
    { code: Opt_Enum_MJ.OPT_AGANG, tiles: kong },
  ]);
  // The restored table already contains the drawn tile, so nothing is left to report but the question.
  game.sendTable(0);
  game.continueHand();

  // A discard together with another move makes `sendOffer` send the whole table, whose `tip`
  // contains the possible moves.
  const { tip } = write.mock.lastCall![2] as ReturnType<BattleDesk['wholeTableFor']>;
  expect(tip.map(({ op }) => op)).toContain(MOVE.kong);
});

test('a player who reconnects while tiles are being exchanged isn’t asked for a suit yet', () => {
  const { game } = beginHand(BATTLE_ROOM);
  const states = new Set<string>();
  for (let step = 0; step < 600 && !states.has('DiscardType'); step++) {
    states.add(game.wholeTableFor(0).room_state);
    time.advance(100);
  }
  // A set keeps each state once, in the order in which it was first seen, so this also checks that
  // the exchange comes before the choice of a suit.
  expect([...states]).toEqual(['', 'ExchangeCards', 'DiscardType']);
});
