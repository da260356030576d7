/*
 * Checks which table messages a reconnecting player gets for a given state of the server.
 * `restore` builds a complete hand, applies a test's changes, and runs `restoreMessages` on a new
 * model, so no state carries over between hands. The result is a map by message id, so tests can
 * look up one message or check that it is absent.
 */
import { expect, test } from 'vitest';
import { globalData } from '../../core/state/GlobalData.ts';
import { setSession } from '../../demo/setSession.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { common } from '../../table/protocol/common.ts';
import { BattleModel } from '../model/BattleModel.ts';
import { battleConnection } from '../net/BattleConnection.ts';
import { cardOf } from '../net/cards.ts';
import { KONG, MOVE } from '../net/moves.ts';
import { contentOf } from '../net/schema.ts';
import { battle } from './messages.ts';
import { restoreMessages } from './restoreMessages.ts';
import { SUIT_CHOICE } from './tableMessages.ts';

// Some tests set a deadline relative to the server time and expect an exact number of seconds
// left, so real time mustn't pass in between.
setClock(new VirtualClock());

/** The player's id in the battle rooms. */
const OWN = 101;

/** Returns the table's messages, by id, for a hand that is restored completely. */
function restore(changes: object, redouble = 0, tiles = {}): Map<number, any> {
  setSession({ myUid: 42 });

  const hand = [12, 13, 14, 23, 23, 23, 24, 25, 26, 34, 35, 36, 5].map((face) => cardOf(face));
  // All four seats get the same tiles, and `tiles` overrides them for every seat, not just the
  // player's. Chair 1 has the session's 42 in its `openid` and the id `OWN`.
  const player_info = [1, 2, 3, 4].map((chair) => ({
    chair,
    redouble,
    dbinfo: { id: 100 + chair, openid: chair === 1 ? '?42' : '' },
    player_card_info: { hand, lack: 0, lastAddCard: cardOf(24), ...tiles },
  }));
  const message = contentOf('S2c_Skill_release', { banker: OWN, player_info, ...changes });

  return new Map(restoreMessages(new BattleModel(), message));
}

test('a player who reconnects during their turn can discard, whether the server reports a draw or another move', () => {
  for (const room_state of ['DealAction', 'OtherAction']) {
    const { optArr } = restore({ room_state, currentplayer: OWN, tip: [{ op: MOVE.pass }] }).get(common.OPT_OPERLIST);
    // The hand has 13 tiles but 11 different faces, because 23 occurs three times. Identical tiles
    // share one option.
    expect(optArr).toHaveLength(11);
    // Auto-play discards the first option, so this has to be the drawn tile.
    expect(optArr[0].paiArr[0].paiVal).toBe(24);
  }
});

test.each([
  ['a player who has drawn or claimed a tile can discard', 14, 6, 11],
  ['a player who has just discarded can’t discard again', 13, 6, undefined],
  ['nobody can discard while a player without coins decides whether to buy some', 14, -1, undefined],
])(
  'if the server sends no moves after a reconnect, the client works out whether the player can discard: %s',
  (_, count, left, options) => {
    const hand = [12, 13, 14, 23, 23, 23, 24, 25, 26, 34, 35, 36, 5, 5].slice(0, count).map((face) => cardOf(face));
    const changes = {
      room_state: 'DealAction',
      currentplayer: OWN,
      time: Math.round(battleConnection.serverTime) + left,
    };
    // Without `tip`, discarding is offered only if the hand's size leaves a remainder of 2 when
    // divided by 3 and time is left. So 14 tiles with 6 seconds qualify, but 13 tiles (remainder
    // 1) or -1 seconds don't, and the message is missing.
    expect(restore(changes, 0, { hand }).get(common.OPT_OPERLIST)?.optArr.length).toBe(options);
  },
);

test.each([
  [4, 8],
  [-1, undefined],
])('with %i seconds left in the turn, the player has been thinking for %s seconds', (left, thought) => {
  const [since] = restore({ currentplayer: OWN, time: Math.round(battleConnection.serverTime) + left }).get(
    common.OPT_RECONECT,
  ).thinkTime;
  // With 4 seconds left of a move's 12, the turn began 8 seconds ago. A deadline in the past gives
  // an empty list, so `since` is undefined.
  expect(since && Math.floor(globalData.getServerTime() / 1000) - since).toBe(thought);
});

test('restores the exchange of tiles although it is nobody’s turn yet', () => {
  expect(restore({ room_state: 'ExchangeCards' }).has(303)).toBe(true);
});

test('a player who reconnects once all have given up a suit isn’t told to wait for the others', () => {
  const suits = restore({ room_state: 'DiscardType' }, 0, { lack: 1 }).get(battle.GIVEN_UP_SUITS);
  // `lack: 1` applies to all seats, so the suits are shown at once, even though the room is still
  // in the phase for choosing them.
  expect(suits.dqProcess).toBe(SUIT_CHOICE.revealed);
});

test.each([
  [0, true],
  [1, true],
  [2, false],
])('a player who reconnects with code %i for their bonus card is asked to choose one: %s', (redouble, isAsked) => {
  // Code 1 can mean either no card or no choice yet, so the player is asked again. Only higher
  // codes count as a choice.
  expect(restore({ room_state: 'Redouble' }, redouble).has(566)).toBe(isAsked);
});

test('a hand restored in the crazy hours (when several players draw at once) includes the tiles that have just been drawn', () => {
  const deal_hzmjs = [OWN, OWN + 1].map((accepter) => ({ accepter, card: cardOf(16), surplus_card: 8 }));
  const draws = [0, 1].map((site) => ({ site, value: 16 }));
  expect(restore({ isCrazyTime: true, deal_hzmjs }).get(653)).toEqual({ draws, left: 8 });
});

test('after a reconnect, the last discard can still be claimed, even if its player has kept the tile drawn before', () => {
  const tiles = { lastAddCard: cardOf(24), play_out: [cardOf(12), cardOf(35)] };
  const { operPaiArr } = restore({ currentplayer: OWN + 1, lastOp: MOVE.discard }, 0, tiles).get(common.OPT_RECONECT);
  // With 13 tiles in hand, the player has not drawn since discarding, so the last entry of
  // `play_out` counts. Using `lastAddCard` would wrongly give 24.
  expect(operPaiArr).toMatchObject([{ paiVal: 35 }]);
});

test.each([
  ['a restored kong has four tiles, even if the server names only one', [], [12, 12, 12, 12]],
  [
    'a restored kong shows its red dragon (the wild tile) last, even if the server names it first',
    [5, 12, 12, 12],
    [12, 12, 12, 5],
  ],
])('%s', (_, faces, expected) => {
  const gang = [{ card: cardOf(12), cards: faces.map((face, copy) => cardOf(face, copy)), type: KONG.concealed }];
  const [{ cpgArr }] = restore({}, 0, { gang }).get(common.OPT_RECONECT).playerData;
  // The order matters for a covered kong: its first three tiles are flagged as covered, so only
  // the last one shows.
  expect(cpgArr[0].paiArr.map(({ paiVal }: any) => paiVal)).toEqual(expected);
});
