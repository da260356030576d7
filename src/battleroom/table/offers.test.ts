/*
 * Checks which options the server's tips turn into, which of them are played automatically, and
 * which request answers a chosen one. `offerMoves` stores the offer in the model, and `requestFor`
 * looks the choice up there by code and tiles. The tests therefore call them in this order on the
 * same model.
 */
import { expect, test } from 'vitest';
import { autoPlayOption } from '../../table/client/offer.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { BattleModel } from '../model/BattleModel.ts';
import { cardOf } from '../net/cards.ts';
import { KONG, MOVE } from '../net/moves.ts';
import { contentOf } from '../net/schema.ts';
import { offerMoves, requestFor } from './offers.ts';

const [PASS, WIN, PUNG] = [
  { op: MOVE.pass },
  { op: MOVE.win },
  { op: MOVE.pung, args: { peng: { card1: 1, card2: 2 } } },
];
/**
 * The last face becomes `card`, and up to three faces from the start become `cards`. Four faces
 * thus give a kong whose list lacks the tile named separately.
 */
const gang = (type: number, ...faces: number[]) => {
  const cards = faces.map((face) => cardOf(face));
  return { card: cards.at(-1)!, cards: cards.slice(0, 3), type };
};
const KONGS = { op: MOVE.kong, args: { gangs: [gang(KONG.concealed, 12, 12, 12, 12)] } };

/** Codes of the offered moves; an asterisk marks those that are played automatically. */
function optionCodes(tips: any[], isOwnTurn: boolean, hasWon = false, isEntrusted = false): string {
  // The two tiles differ, so a turn in which the player may discard freely starts with two options
  // of code 200. After a win, only the last tile, 23, can be discarded.
  const model = Object.assign(new BattleModel(), { own: 0, hand: [cardOf(10), cardOf(23)], hasWon });
  model.players = [{ isEntrusted } as any];
  const [told] = offerMoves(model, tips, { isOwnTurn }) as any[];
  // Without any moves there is no message, and the result is an empty string.
  return (told?.[1].optArr ?? []).map((one: any) => one.operCode + (one.flgAuto ? '*' : '')).join(' ');
}

// The columns after the tips are `isOwnTurn`, `hasWon` and `isEntrusted`. Discards (200) come
// first, then the tips in the order sent. For example, a winner who is offered a win and a kong
// gets no discards, because they can win again, and no asterisk, because the kong leaves them a
// choice: 206 204.
test.each<[string, any[], boolean, boolean, boolean, string]>([
  ['offers no pass in the player’s own turn', [PASS, WIN], true, false, false, '200 200 206'],
  [
    'offers a pass, a pong and a win on another player’s discard',
    [PASS, PUNG, WIN],
    false,
    false,
    false,
    '250 202 206',
  ],
  [
    'a player who has already won automatically discards the drawn tile if it doesn’t win again',
    [],
    true,
    true,
    false,
    '200*',
  ],
  [
    'a player who has already won automatically wins again if the drawn tile allows it',
    [WIN],
    true,
    true,
    false,
    '206*',
  ],
  [
    'a player who has already won is asked if they could win again or make a kong',
    [WIN, KONGS],
    true,
    true,
    false,
    '206 204',
  ],
  ['auto-play passes instead of claiming', [PASS, PUNG], false, false, true, '250* 202'],
  ['auto-play discards nothing while the hand can win', [WIN, KONGS], true, false, true, '200 200 206 204'],
  [
    'during auto-play, a player who has already won automatically takes every further win',
    [PASS, WIN, KONGS],
    false,
    true,
    true,
    '250 206* 204',
  ],
])('%s', (_, tips, isOwnTurn, hasWon, isEntrusted, expected) => {
  expect(optionCodes(tips, isOwnTurn, hasWon, isEntrusted)).toBe(expected);
});

test('auto-play discards the drawn tile and keeps the rest of the hand', () => {
  // The drawn tile is the last one, 23. The kong offered below matters too: if the player could
  // only discard, no option would be marked, as the server would then move for them.
  const hand = [10, 10, 10, 5, 23].map((face) => cardOf(face));
  const model = Object.assign(new BattleModel(), { own: 0, hand, players: [{ isEntrusted: true }] });
  const [[, { optArr }]] = offerMoves(model, contentOf('S2c_Tip', { tip: [KONGS] }).tip, {
    isOwnTurn: true,
  }) as any;
  // Every discard is marked as automatic, so the order decides: the hand is offered in reverse, as
  // 23, 5, 10.
  expect(autoPlayOption(optArr)!.paiArr[0]!.paiVal).toBe(23);
});

test('offers a kong with a red dragon (the wild tile) as a move of its own, and answers with the kong as the server sent it', () => {
  // The first two kongs consist of the same tiles in a different order, so only the first of them
  // is offered.
  const gangs = [
    gang(KONG.added, 12, 12, 12, 5),
    gang(KONG.concealed, 12, 5, 12, 12),
    gang(KONG.concealed, 33, 33, 33, 33),
  ];

  // The server may name only one of four equal tiles.
  const brief = { ...gang(KONG.claimed, 24), cards: [] };
  // The server may also send each kong in a separate tip.
  const tip = [[...gangs], [brief]].map((some) => ({ op: MOVE.kong, args: { gangs: some } }));
  const { tip: tips } = contentOf('S2c_Tip', { tip });
  // The two discards are followed by 251 for the kong with the dragon, 204 for the four 33s and
  // 203 for the brief one.
  expect(optionCodes(tips, true)).toBe('200 200 251 204 203');

  const model = new BattleModel();
  offerMoves(model, tips, { isOwnTurn: true });
  expect(requestFor(model, 251, [12, 12, 12, 5])).toMatchObject({ op: MOVE.kong, actioncard: { gang: gangs[0] } });
  expect(requestFor(model, Opt_Enum_MJ.OPT_AGANG, [33, 33, 33, 33])).toMatchObject({
    op: MOVE.kong,
    actioncard: { gang: gangs[2] },
  });

  // The brief kong is found by four faces, although the server named one card, and the request
  // still carries it in its short form.
  expect(requestFor(model, Opt_Enum_MJ.OPT_MGANG, [24, 24, 24, 24])).toMatchObject({
    op: MOVE.kong,
    actioncard: { gang: brief },
  });
});

test('a player who has already won discards the tile that they have drawn, not an equal one from their hand', () => {
  const [held, drawn] = [cardOf(12, 0), cardOf(12, 3)];
  const model = Object.assign(new BattleModel(), { own: 0, hand: [held, cardOf(13), drawn], hasWon: true });
  offerMoves(model, [], { isOwnTurn: true });
  // Both copies have face 12, so only the card number in the stored request tells them apart.
  expect(requestFor(model, Opt_Enum_MJ.OPT_CHU_PAI, [12])?.actioncard).toEqual({ card: drawn });
});

test('a kong with a red dragon is shown with four tiles, whether or not the server lists the last one twice', () => {
  const cards = [12, 12, 12, 5].map((face) => cardOf(face));
  // With three cards, the dragon is only in `card` and has to be added. With four, it is already
  // listed, and adding it again would give five tiles.
  const gangs = [3, 4].map((count) => ({ card: cards[3]!, cards: cards.slice(0, count), type: KONG.concealed }));
  // Each kong gets its own tip, because equal kongs within one tip are merged.
  const { tip } = contentOf('S2c_Tip', { tip: gangs.map((one) => ({ op: MOVE.kong, args: { gangs: [one] } })) });
  const [[, { optArr }]] = offerMoves(new BattleModel(), tip, { isOwnTurn: false }) as any;
  expect(optArr.map(({ paiNum }: any) => paiNum)).toEqual([4, 4]);
});
