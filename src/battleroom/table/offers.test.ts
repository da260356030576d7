import { expect, test } from 'vitest';
import { automatic } from '../../table/client/offer.ts';
import { BattleModel } from '../model/BattleModel.ts';
import { cardOf } from '../net/cards.ts';
import { KONG, OP } from '../net/moves.ts';
import { answer, offer } from './offers.ts';

const [PASS, WIN, PUNG] = [{ op: OP.pass }, { op: OP.win }, { op: OP.pung, args: { peng: { card1: 1, card2: 2 } } }];
const gang = (type: number, ...faces: number[]) => {
  const cards = faces.map((face) => cardOf(face));
  return { card: cards.at(-1)!, cards: cards.slice(0, 3), type };
};
const KONGS = { op: OP.kong, args: { gangs: [gang(KONG.concealed, 12, 12, 12, 12)] } };

/** Codes of what is offered; a star is played without the player. */
function offered(tips: any[], isOwnTurn: boolean, hasWon = false, isEntrusted = false): string {
  const model = Object.assign(new BattleModel(), { own: 0, hand: [cardOf(10), cardOf(23)], hasWon });
  model.players = [{ isEntrusted } as any];
  const [told] = offer(model, tips, isOwnTurn) as any[];
  return (told?.[1].optArr ?? []).map((one: any) => one.operCode + (one.flgAuto ? '*' : '')).join(' ');
}

test.each<[string, any[], boolean, boolean, boolean, string]>([
  ['the own turn has nothing to pass on', [PASS, WIN], true, false, false, '200 200 206'],
  ['a claim', [PASS, PUNG, WIN], false, false, false, '250 202 206'],
  ['who has won only plays what he has drawn', [], true, true, false, '200*'],
  ['or wins again', [WIN], true, true, false, '206*'],
  ['unless a kong can be made, too', [WIN, KONGS], true, true, false, '206 204'],
  ['the table passes for the player', [PASS, PUNG], false, false, true, '250* 202'],
  ['it throws nothing away that wins', [WIN, KONGS], true, false, true, '200 200 206 204'],
  ['but takes a win after the first', [PASS, WIN, KONGS], false, true, true, '250 206* 204'],
])('%s', (_, tips, isOwnTurn, hasWon, isEntrusted, expected) => {
  expect(offered(tips, isOwnTurn, hasWon, isEntrusted)).toBe(expected);
});

test('for who is away the table discards what he has drawn, and keeps his hand together', () => {
  const hand = [10, 10, 10, 5, 23].map((face) => cardOf(face));
  const model = Object.assign(new BattleModel(), { own: 0, hand, players: [{ isEntrusted: true }] });
  const [[, { optArr }]] = offer(model, [KONGS], true) as any;
  expect(automatic(optArr)!.paiArr[0]!.paiVal).toBe(23);
});

test('kongs that cost a dragon are offered apart, those of the same tiles once, and each is answered as it was told', () => {
  const gangs = [
    gang(KONG.added, 12, 12, 12, 5),
    gang(KONG.concealed, 12, 5, 12, 12),
    gang(KONG.concealed, 33, 33, 33, 33),
  ];
  // Of four that are alike one may be named.
  const brief = { ...gang(KONG.claimed, 24), cards: [] };
  // A server may also tell each by itself.
  const tips = [[...gangs], [brief]].map((some) => ({ op: OP.kong, args: { gangs: some } }));
  expect(offered(tips, true)).toBe('200 200 251 204 203');
  const model = Object.assign(new BattleModel(), { tips });
  expect(answer(model, 251, [12, 12, 12, 5])).toEqual({ op: OP.kong, actioncard: { gang: gangs[0] } });
  expect(answer(model, 204, [33, 33, 33, 33])).toEqual({ op: OP.kong, actioncard: { gang: gangs[2] } });
  expect(answer(model, 203, [24, 24, 24, 24])).toEqual({ op: OP.kong, actioncard: { gang: brief } });
});
