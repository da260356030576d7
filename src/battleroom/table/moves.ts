import { COVERED_FLAG } from '../../table/board/Board.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { BattleModel } from '../model/BattleModel.ts';
import { cardOf, cardsOf, faceOf } from '../net/cards.ts';
import { KONG, KONG_CODES, OP, RED } from '../net/moves.ts';
import { offer, offerAgain } from './offers.ts';
import { announcement, moveMessage, OWN, type TableMessage, tile } from './tableMessages.ts';

const { OPT_CHU_PAI, OPT_PENG, OPT_HU } = Opt_Enum_MJ;

const isRed = (card: number) => faceOf(card) === RED;

/** Sorts the tiles of a group for display: dragons that stand for other tiles come last. */
const sortTiles = (cards: readonly number[]): number[] => cards.toSorted((a, b) => a - b);

/** Returns the tiles of a kong. The server may omit them if all four are equal. */
export const kongTiles = ({ card, cards }: { card: number; cards: readonly number[] }): number[] =>
  cards.length ? sortTiles(cards) : [0, 1, 2, 3].map((copy) => cardOf(faceOf(card), copy));

/** Whether a kong is shown face down. Concealed kongs are, unless they contain a dragon. */
export const isCovered = (type: number, cards: readonly number[]) => type === KONG.concealed && !cards.some(isRed);

/**
 * Translates a draw. If the player has drawn, their possible moves are offered as well, unless the server hasn't sent
 * any yet.
 */
export function draw(
  model: BattleModel,
  { accepter, surplus_card, deal_count, tip, ...received }: any,
): TableMessage[] {
  const pSite = model.seatOf(accepter);
  const isOwn = pSite === model.own;
  const drawn: readonly number[] = deal_count ? Array(deal_count).fill(0) : cardsOf(received);
  if (isOwn) model.hand.push(...drawn);
  return [
    [118, { pai_leavenum: surplus_card }],
    [111, { pSite, paiNum: drawn.length, paiArr: drawn.map((one) => tile(one, pSite)), showAni: 0 }],
    ...(isOwn && tip ? offer(model, tip, true) : []),
  ];
}

/** Translates the draws of the crazy hours, in which several players draw and discard at once. */
export function drawTogether(model: BattleModel, deals: readonly any[]): TableMessage {
  const drawn = ({ accepter, ...received }: any) =>
    cardsOf(received).map((card) => ({ site: model.seatOf(accepter), value: faceOf(card) }));
  return [653, { draws: deals.flatMap(drawn), left: deals.at(-1).surplus_card }];
}

/** A player's move: the tiles that appear on the table, and the cards that leave the player's hand for it. */
interface Play {
  code: number;
  cards: readonly number[];
  tiles: readonly object[];
}

const PLAYS: Record<number, ((received: any, site: Seat, claimed: object) => Play) | undefined> = {
  [OP.discard]: ({ actioncard }, site) => {
    const cards = cardsOf(actioncard);
    return { code: OPT_CHU_PAI, cards, tiles: cards.map((card) => tile(card, site)) };
  },
  [OP.pung]: ({ actioncard }, site, claimed) => {
    const { card1, card2 } = actioncard.peng;
    return { code: OPT_PENG, cards: [card1, card2], tiles: [claimed, tile(card1, site), tile(card2, site)] };
  },
  [OP.kong]: makeKong,
};

function makeKong({ lastcard, actioncard }: any, site: Seat, claimed: object): Play {
  const { card, cards, type } = actioncard.gang;
  const code = KONG_CODES[type]!;
  if (type === KONG.added) {
    const pung = cards.find((one: number) => !isRed(one)) ?? card;
    return { code, cards: [card], tiles: [pung, pung, pung, card].map((one) => tile(one, site)) };
  }
  const kongCards = kongTiles(actioncard.gang);
  if (type === KONG.claimed) kongCards.splice(kongCards.indexOf(lastcard), 1);
  // Only the last tile of a covered kong is visible.
  const flagOf = (at: number) => (isCovered(type, cards) && at < 3 ? COVERED_FLAG : 0);
  const tiles = kongCards.map((one, at) => tile(one, site, flagOf(at)));
  return { code, cards: kongCards, tiles: type === KONG.claimed ? [claimed, ...tiles] : tiles };
}

/** Translates a player's discard, pong or kong. */
export function act(model: BattleModel, received: any): TableMessage[] {
  const site = model.seatOf(received.pid);
  if (received.isErr) return site < 0 || site === model.own ? offerAgain(model) : [];
  const play = PLAYS[received.op]?.(received, site, tile(received.lastcard, model.seatOf(received.provider)));
  if (!play) return [];
  if (site === model.own) model.drop(play.cards);
  return [moveMessage(play.code, site, play.tiles)];
}

/** Translates all wins on one tile. If there are several, the player who discarded the tile is announced first. */
export function win(model: BattleModel, { provider, huData }: any): TableMessage[] {
  const wins = huData.map(({ pid, huCard }: any) => {
    const site = model.seatOf(pid);
    if (site === model.own) {
      model.hasWon = true;
      if (!provider) model.drop([huCard]);
    }
    return moveMessage(OPT_HU, site, [tile(huCard, provider ? model.seatOf(provider) : site)]);
  });
  if (wins.length < 2) return wins;
  return [
    ...announcement(model, [provider], '一炮多响', 0),
    [OWN.won, { wins: wins.map(([, message]: TableMessage) => message) }],
  ];
}
