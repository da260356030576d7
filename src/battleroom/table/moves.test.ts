/*
 * Checks how the server's messages become table messages, and what they do to the player's hand. A
 * table message is a pair of code and content, which the tests destructure. Some tests call
 * `handleMove` directly, and the others go through `toTableMessages`. The player's own seat is 0
 * wherever seats matter, with id 7 in it. Handlers change the model, so the tests build a new one
 * for each message.
 */
import { expect, test } from 'vitest';
import { receiverOf } from '../../table/blood/swapRoutes.ts';
import { BattleModel } from '../model/BattleModel.ts';
import { cardOf } from '../net/cards.ts';
import { KONG, MOVE } from '../net/moves.ts';
import { type BattleMessageName, contentOf } from '../net/schema.ts';
import { handleMove } from './moves.ts';
import { toTableMessages } from './toTableMessages.ts';

const first = cardOf(12);
/**
 * The four copies of a tile have consecutive card numbers.
 */
const four = [0, 1, 2, 3].map((copy) => first + copy);
const dragon = cardOf(5);
/**
 * `card` names the third copy. A row that removes index 2 from `four` therefore removes exactly
 * this tile.
 */
const gang = (type: number, cards: number[]) => ({
  op: MOVE.kong,
  actioncard: { gang: { type, card: first + 2, cards } },
});

// Each row holds the received fields, the cards left in the hand, and the move's code with its
// tiles. The hand starts with all four copies, even where one of them is claimed. In the claimed
// kong, four[3] is the discard of player 8, so it must stay behind while the other three leave.
test.each<[string, object, number[], string]>([
  [
    'translates the server’s discard into a table message',
    { op: MOVE.discard, actioncard: { card: first } },
    four.slice(1),
    '200 12',
  ],
  [
    'translates a discard that the server sends as a list of cards',
    { op: MOVE.discard, actioncard: { card: 0, cards: [first] } },
    four.slice(1),
    '200 12',
  ],
  ['translates the server’s concealed kong into a table message', gang(KONG.concealed, four), [], '204 12- 12- 12- 12'],
  [
    'translates a concealed kong that the server sends without its tiles',
    gang(KONG.concealed, []),
    [],
    '204 12- 12- 12- 12',
  ],
  [
    'translates a kong made by adding a tile to a pong, even if the server sends it without its tiles',
    gang(KONG.added, []),
    four.toSpliced(2, 1),
    '205 12 12 12 12',
  ],
  [
    'translates the server’s claimed kong into a table message',
    { ...gang(KONG.claimed, four), provider: 8, lastcard: four[3] },
    four.slice(3),
    '203 12< 12 12 12',
  ],
  [
    'translates a kong whose list of tiles lacks the one that the server names separately, as when a player declares it',
    gang(KONG.concealed, four.toSpliced(2, 1)),
    [],
    '204 12- 12- 12- 12',
  ],
  [
    'takes all tiles of a kong with a red dragon (the wild tile) from the hand, even if its type is that of a claimed one',
    {
      op: MOVE.kong,
      provider: 8,
      lastcard: four[3],
      actioncard: { gang: { type: KONG.claimed, card: dragon, cards: [dragon, ...four.slice(0, 3)] } },
    },
    four.slice(3),
    '204 12 12 12 5',
  ],
])('%s', (_, received, left, expected) => {
  // The hand is copied, because a move removes tiles from it and `four` is shared by all rows.
  const model = Object.assign(new BattleModel(), { own: 0, players: [{ id: 7 }, { id: 8 }], hand: [...four] });
  const [[code, { paiArr }]] = handleMove(model, contentOf('S2c_Gamer_releaseCard', { pid: 7, ...received })) as any;
  // A minus marks a covered tile, and < one that came from another seat. The player's own seat is
  // 0, so their own tiles get no mark.
  const marks = paiArr.map(({ paiVal, paiflg, paiOwner }: any) => paiVal + (paiflg ? '-' : paiOwner ? '<' : ''));

  expect([code, ...marks].join(' ')).toBe(expected);
  expect(model.hand).toEqual(left);
});

test('the exchange types 0 to 3 pass tiles across, counterclockwise, clockwise and across', () => {
  const receivers = [0, 1, 2, 3].map((exchange_type) => {
    const [[, { saiZi, siteArr }]] = toTableMessages(new BattleModel(), 'S2c_ShiftCard_complete', {
      change_card: [],
      exchange_type,
    }) as any;
    // Seat 0 gives the tiles away. With four seats, 2 is across, 1 is the next seat and 3 the
    // previous one.
    return receiverOf(0, saiZi, siteArr);
  });
  expect(receivers).toEqual([2, 1, 3, 2]);
});

/**
 * Ids 7 to 10 sit in seats 0 to 3. The offer is empty but not missing, so repeating it after a
 * rejected move still produces a message that a test can count.
 */
const createModel = () => {
  const players = [7, 8, 9, 10].map((id) => ({ id, redouble: 0 }));
  return Object.assign(new BattleModel(), { own: 0, players, offer: { moves: [], until: 0 } });
};

test.each<[BattleMessageName, object]>([
  ['S2c_Gamer_releaseCard', { isErr: true }],
  ['S2c_p_redouble', { result: false }],
])('a move that the server rejects with the message %s is only reported to the player who made it', (name, refusal) => {
  // Id 7 is the player and 8 is somebody else, so only the first call may return messages.
  const isNotified = [7, 8].map((pid) => toTableMessages(createModel(), name, { pid, ...refusal }).length > 0);
  expect(isNotified).toEqual([true, false]);
});

test('the red dragon (the wild tile) is placed last in a kong, whatever order the server sends the tiles in', () => {
  // The dragon has the lowest face here and is sent first. Tiles are sorted by card number, not by
  // face, which is what puts it last.
  const cards = [5, 12, 12, 12].map((face, copy) => cardOf(face, copy));
  const [[, { paiArr }]] = handleMove(
    createModel(),
    contentOf('S2c_Gamer_releaseCard', { pid: 8, ...gang(KONG.concealed, cards) }),
  ) as any;
  expect(paiArr.map(({ paiVal }: any) => paiVal)).toEqual([12, 12, 12, 5]);
});

test('recomputes what the player waits for when any player shows a tile, but not when another player draws', () => {
  const card = cardOf(12);
  const received: [BattleMessageName, object][] = [
    ['S2c_Gamer_releaseCard', { pid: 8, op: MOVE.discard, actioncard: { card } }],
    ['S2c_Gamer_win', { huData: [{ pid: 7, huCard: card }] }],
    ['S2c_Deal_hzmj', { accepter: 8, card: 0, surplus_card: 60 }],
  ];

  // Code 210 has to be the last message, so that the computation sees the hand and the table after
  // the change.
  expect(received.map(([name, message]) => toTableMessages(createModel(), name, message).at(-1)![0] === 210)).toEqual([
    true,
    true,
    false,
  ]);
});

test('a tile that another player draws stays hidden, even if the server sends it', () => {
  const drawnFaces = [7, 8].map((accepter) => {
    // The first message is skipped, as the drawn tile is in the second.
    const [, [, { paiArr }]] = toTableMessages(createModel(), 'S2c_Release_first', {
      accepter,
      card: cardOf(12),
      surplus_card: 175,
    }) as any;
    return paiArr[0].paiVal;
  });
  // The value 0 stands for a tile whose face isn't known.
  expect(drawnFaces).toEqual([12, 0]);
});

test('a round of the crazy hours in which nobody draws changes nothing', () => {
  // `translateDraws` reads the number of remaining tiles from the last draw, so an empty list must
  // be handled before it is called.
  expect(toTableMessages(createModel(), 'S2c_Crazy_Deal_hzmj', { deal_hzmjs: [] })).toEqual([]);
});
