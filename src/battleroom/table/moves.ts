import { COVERED_FLAG } from '../../table/board/Board.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { BattleModel } from '../model/BattleModel.ts';
import { cardOf, cardsOf, faceOf } from '../net/cards.ts';
import { KONG, MOVE, RED_DRAGON } from '../net/moves.ts';
import type { BattleContent } from '../net/schema.ts';
import { battle } from './messages.ts';
import { offerAgain, offerMoves } from './offers.ts';
import { announcement, moveMessage, type SentTile, type TableMessage, tableMessage, toTile } from './tableMessages.ts';

const { OPT_CHU_PAI, OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG, OPT_HU } = Opt_Enum_MJ;

/** The server's message about a drawn tile. For the banker's additional tile, it has fewer fields. */
type Draw = BattleContent<'S2c_Release_first'> & Partial<BattleContent<'S2c_Deal_hzmj'>>;
type Move = BattleContent<'S2c_Gamer_releaseCard'>;

const isRed = (card: number) => faceOf(card) === RED_DRAGON;

/** Sorts the tiles of a group for display: red dragons, which are wild, come last. */
const sortTiles = (cards: readonly number[]): number[] => cards.toSorted((a, b) => a - b);

/** Returns the four tiles of a kong. The server may leave `card` out of `cards`, or all four if they are equal. */
export function kongTiles({ card, cards }: { card: number; cards: readonly number[] }): number[] {
  if (!cards.length) return [0, 1, 2, 3].map((copy) => cardOf(faceOf(card), copy));
  return sortTiles(cards.length < 4 ? [...cards, card] : cards);
}

/** Whether a kong is shown face down, except for its last tile. Concealed kongs are, unless they contain a dragon. */
export const isCovered = (type: number, cards: readonly number[]) => type === KONG.concealed && !cards.some(isRed);

/**
 * Handles a draw. The player's own tiles are added to their hand, and their possible moves are offered, unless the
 * server hasn't sent any yet.
 */
export function handleDraw(
  model: BattleModel,
  { accepter, surplus_card, deal_count, tip, ...received }: Draw,
  id: typeof battle.OPT_MO_PAI | typeof battle.FIRST_DRAW = battle.OPT_MO_PAI,
): TableMessage[] {
  const pSite = model.seatOf(accepter);
  const isOwn = pSite === model.own;
  // The server may only send the number of tiles, which are then shown face down (card 0). Other players' tiles are
  // always face down, even if the server sends them.
  const sentCards: readonly number[] = deal_count ? Array(deal_count).fill(0) : cardsOf(received);
  const drawn = isOwn ? sentCards : sentCards.map(() => 0);
  const paiArr = drawn.map((cardId) => toTile(cardId, pSite));
  const messages = [
    tableMessage(battle.OPT_SHOW_LEFT, { pai_leavenum: surplus_card }),
    tableMessage(id, { pSite, paiNum: drawn.length, paiArr, showAni: 0 }),
  ];
  if (!isOwn) return messages;

  model.hand.push(...drawn);
  if (tip) messages.push(...offerMoves(model, tip, { isOwnTurn: true }));

  return messages;
}

/** Translates the draws of the crazy hours, in which several players draw and discard at once. */
export function translateDraws(model: BattleModel, deals: readonly Draw[]): TableMessage {
  const drawn = ({ accepter, ...received }: Draw) =>
    cardsOf(received).map((card) => ({ site: model.seatOf(accepter), value: faceOf(card) }));
  return tableMessage(battle.CRAZY_DRAWS, { draws: deals.flatMap(drawn), left: deals.at(-1)!.surplus_card });
}

/**
 * A player's move. `tiles` are the tiles that the table shows, including a claimed one; `cards` are those that leave
 * the player's hand.
 */
interface Play {
  code: number;
  cards: readonly number[];
  tiles: readonly SentTile[];
}

/** Reads a move. The server sends the cards or the meld that belong to it. Returns null if nothing is played. */
function readPlay(received: Move, site: Seat, claimedTile: SentTile): Play | null {
  const { op, actioncard } = received;
  if (op === MOVE.discard) {
    const cards = cardsOf(actioncard!);
    return { code: OPT_CHU_PAI, cards, tiles: cards.map((card) => toTile(card, site)) };
  }
  if (op === MOVE.pung) {
    const { card1, card2 } = actioncard!.peng!;
    return { code: OPT_PENG, cards: [card1, card2], tiles: [claimedTile, toTile(card1, site), toTile(card2, site)] };
  }
  return op === MOVE.kong ? readKong(received, site, claimedTile) : null;
}

function readKong({ lastcard, actioncard }: Move, site: Seat, claimedTile: SentTile): Play {
  const gang = actioncard!.gang!;

  if (gang.type === KONG.added) {
    // The other three tiles are already on the table as a pung. Only the added one comes from the hand.
    const addedCard = gang.card;
    const pungCard = gang.cards.find((card) => !isRed(card)) ?? addedCard;
    const shownCards = [pungCard, pungCard, pungCard, addedCard];
    return { code: OPT_BGANG, cards: [addedCard], tiles: shownCards.map((card) => toTile(card, site)) };
  }

  const cards = kongTiles(gang);

  // A red dragon, which is wild, only completes a kong of the player's own tiles. Some servers still send the type of a
  // claimed kong.
  const isClaimed = gang.type === KONG.claimed && !isRed(gang.card);
  if (isClaimed) {
    // The claimed tile is another player's discard. Only the other three come from the hand.
    cards.splice(cards.indexOf(lastcard), 1);
    return { code: OPT_MGANG, cards, tiles: [claimedTile, ...cards.map((card) => toTile(card, site))] };
  }

  // All four tiles come from the hand. If the kong is covered, only the last one is visible.
  const hiddenCount = isCovered(gang.type, cards) ? 3 : 0;
  const tiles = cards.map((card, index) => toTile(card, site, index < hiddenCount ? COVERED_FLAG : 0));

  return { code: OPT_AGANG, cards, tiles };
}

/** Handles a discard, pong or kong. If it is the player's own, its tiles leave their hand. */
export function handleMove(model: BattleModel, received: Move): TableMessage[] {
  const site = model.seatOf(received.pid);
  if (received.isErr) {
    // The server may leave out whose move it has rejected.
    const isOwnMove = site < 0 || site === model.own;
    return isOwnMove ? offerAgain(model) : [];
  }

  const claimedTile = toTile(received.lastcard, model.seatOf(received.provider));
  const play = readPlay(received, site, claimedTile);
  if (!play) return [];

  if (site === model.own) model.drop(play.cards);

  return [moveMessage(play.code, site, play.tiles)];
}

/**
 * Handles all wins on one tile, which leaves the player's own hand if they have drawn it. If there are several wins, the
 * player who discarded the tile is announced first.
 */
export function handleWins(model: BattleModel, { provider, huData }: BattleContent<'S2c_Gamer_win'>): TableMessage[] {
  const isSelfDrawn = !provider;
  const wins: TableMessage[] = [];

  for (const { pid, huCard } of huData) {
    const site = model.seatOf(pid);
    if (site === model.own) {
      model.hasWon = true;
      // Another player's discard isn't in the hand.
      if (isSelfDrawn) model.drop([huCard]);
    }

    const tileOwner = isSelfDrawn ? site : model.seatOf(provider);
    wins.push(moveMessage(OPT_HU, site, [toTile(huCard, tileOwner)]));
  }

  if (wins.length < 2) return wins;

  return [
    ...announcement(model, [provider], '一炮多响', 0),
    tableMessage(battle.SHARED_WIN, { wins: wins.map(([, message]) => message) }),
  ];
}
