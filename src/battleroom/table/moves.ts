import { COVERED } from '../../table/board/Board.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { BattleModel } from '../model/BattleModel.ts';
import { faceOf } from '../net/cards.ts';
import { KONG, KONG_CODES, OP, RED } from '../net/moves.ts';
import { offer, offerAgain } from './offers.ts';
import { moved, type Told, tile } from './told.ts';

const { OPT_CHU_PAI, OPT_PENG, OPT_HU } = Opt_Enum_MJ;

const isRed = (card: number) => faceOf(card) === RED;

/** A kong with a dragon in it lies open. */
export const isCovered = (type: number, cards: readonly number[]) => type === KONG.concealed && !cards.some(isRed);

/** Somebody draws; the player also hears what he may do then, unless nobody is asked yet. */
export function draw(model: BattleModel, { accepter, surplus_card, deal_count, cards = [], card, tip }: any): Told[] {
  const pSite = model.seatOf(accepter);
  const isOwn = pSite === model.own;
  const drawn: number[] = deal_count ? Array(deal_count).fill(0) : cards.length ? cards : [card];
  if (isOwn) model.hand.push(...drawn);
  return [
    [118, { pai_leavenum: surplus_card }],
    [111, { pSite, paiNum: drawn.length, paiArr: drawn.map((one) => tile(one, pSite)), showAni: 0 }],
    ...(isOwn && tip ? offer(model, tip, true) : []),
  ];
}

/** Somebody discards, or makes a group. */
export function act(model: BattleModel, { isErr, pid, op, provider, lastcard, actioncard }: any): Told[] {
  if (isErr) return offerAgain(model);
  const site = model.seatOf(pid);
  const claimed = () => tile(lastcard, model.seatOf(provider));
  const lay = (code: number, cards: readonly number[], tiles: readonly object[]): Told[] => {
    if (site === model.own) model.drop(cards);
    return [moved(code, site, tiles)];
  };
  if (op === OP.discard) return lay(OPT_CHU_PAI, [actioncard.card], [tile(actioncard.card, site)]);
  if (op === OP.pung) {
    const { card1, card2 } = actioncard.peng;
    return lay(OPT_PENG, [card1, card2], [claimed(), tile(card1, site), tile(card2, site)]);
  }
  if (op !== OP.kong) return [];
  const { card, cards, type } = actioncard.gang;
  const code = KONG_CODES[type]!;
  if (type === KONG.added) {
    const pung = cards.find((one: number) => !isRed(one));
    return lay(
      code,
      [card],
      [pung, pung, pung, card].map((one) => tile(one, site)),
    );
  }
  const own = [...cards];
  if (type === KONG.claimed) own.splice(own.indexOf(lastcard), 1);
  // Of a covered one the last tile is seen.
  const flagOf = (at: number) => (isCovered(type, cards) && at < 3 ? COVERED : 0);
  const tiles = own.map((one: number, at: number) => tile(one, site, flagOf(at)));
  return lay(code, own, type === KONG.claimed ? [claimed(), ...tiles] : tiles);
}

/** All who win on one tile. */
export function win(model: BattleModel, { provider, huData }: any): Told[] {
  return huData.map(({ pid, huCard }: any) => {
    const site = model.seatOf(pid);
    if (site === model.own) {
      model.hasWon = true;
      if (!provider) model.drop([huCard]);
    }
    return moved(OPT_HU, site, [tile(huCard, provider ? model.seatOf(provider) : site)]);
  });
}
