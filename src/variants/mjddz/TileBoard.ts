import type { CardBoard } from '../../cards/board/CardBoard.ts';
import * as changes from '../../cards/board/changes.ts';
import { type CardId, idsOf, without } from '../../cards/rules/cardIds.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { messages } from './messages.ts';

export type Message<Id> = MessageOf<typeof messages, Id>;

/** What only a table of tiles has, anew with each hand. */
interface OwnPart {
  /** The most that the hand can count. */
  cap: number;
  /** The leader may open his hand. */
  mayOpen: boolean;
  /** Who has opened his hand while it was played. */
  opened: boolean[];
  /** During the exchange: who has chosen what he gives to his partner. */
  chosen: boolean[];
  /** What the player gives, and what he gets as long as it is on its way. */
  given: readonly CardId[];
  arriving: readonly CardId[];
}
export type TileBoard = CardBoard & OwnPart;

export const emptyPart = (): OwnPart => ({ cap: 0, mayOpen: false, opened: [], chosen: [], given: [], arriving: [] });

export function withOwnPart(change: (board: CardBoard, message: any) => void) {
  return (board: CardBoard, message: any): void => {
    change(board, message);
    Object.assign(board, emptyPart());
  };
}

const own = (board: CardBoard) => board.seats[board.own];
const idsIn = (tiles: readonly { paiVal: number }[]): CardId[] =>
  idsOf(tiles.map(({ paiVal }) => paiVal).filter((value) => value > 0));

export function multiply(board: TileBoard, { intbeishu, fengding }: Message<300>): void {
  Object.assign(board, { multiple: changes.timesOf(intbeishu), cap: fengding, isCalling: false });
}

/** 305: everybody gives three tiles away. Who comes back has heard already who has chosen. */
export function askToGive(board: TileBoard): void {
  if (!board.chosen.length) board.chosen = board.seats.map(() => false);
  changes.turnTo(board, board.own, 'give');
}

export function hearChoice(board: TileBoard, { pSite, isHuan }: Message<310>): void {
  board.chosen[pSite] = isHuan === 1;
  if (pSite === board.own && board.turn?.kind === 'give') board.turn = null;
}

/** 306: what the player has given, which the server may have chosen, and what he gets; all tiles cross the table. */
export function exchange(board: TileBoard, { hpaidata }: Message<306>): void {
  const seat = own(board);
  if (!seat) return;
  const rest = without(
    seat.cards,
    hpaidata.map(({ chuPai1 }) => chuPai1),
  );
  const arriving = idsOf(
    hpaidata.map(({ ruPai1 }) => ruPai1),
    rest,
  );
  seat.cards = [...rest, ...arriving];
  Object.assign(board, { given: [], arriving, chosen: board.seats.map(() => true) });
  if (board.turn?.kind === 'give') board.turn = null;
}

export function endExchange(board: TileBoard): void {
  Object.assign(board, { arriving: [], chosen: [] });
}

/** 303: whoever hears it is asked. */
export const askForHou = (board: TileBoard): void => changes.turnTo(board, board.own, 'call');

/** 304: alone against three, and nobody else is asked any more. */
export function callHou(board: TileBoard, { site }: Message<304>): void {
  if (board.turn?.kind === 'call') board.turn = null;
  board.landlord = site;
}

export const refuseHou = (board: TileBoard, { site }: Message<323>): void => changes.say(board, site, 'bujiao');

const LEADS = 1;

/** 114: when somebody leads, nothing of the round before lies there any more. Who won't play alone says so a while. */
export function giveTurn(board: TileBoard, message: Message<114>): void {
  if (message.opt === LEADS) {
    for (const seat of board.seats)
      Object.assign(seat, { played: null, word: seat.word === 'buchu' ? null : seat.word });
  }
  changes.giveTurn(board, message);
  board.mayOpen = message.isMing === 1;
}

export function setPlace(board: TileBoard, { pSite, rank }: Message<312>): void {
  if (board.seats[pSite]) board.seats[pSite].place = rank;
}

/** 501: who is left alone with tiles is the last one. */
export function endHand(board: TileBoard, message: Message<501>): void {
  changes.endHand(board, message);
  const left = board.seats.filter(({ place }) => !place);
  if (left.length === 1) left[0]!.place = board.seats.length;
}

export function refresh(board: TileBoard, { pSite, paiArr }: Message<315>): void {
  const seat = board.seats[pSite];
  if (seat) Object.assign(seat, { cards: idsIn(paiArr), count: paiArr.length });
}

export function layOpen(board: TileBoard, { pSite, paiArr }: Message<318>): void {
  const seat = board.seats[pSite];
  if (!seat) return;
  seat.isOpen = true;
  board.opened[pSite] = true;
  if (pSite !== board.own) seat.cards = idsIn(paiArr);
}

export function count(board: TileBoard, { shengYuArr }: Message<330>): void {
  board.counter = { left: Object.fromEntries(shengYuArr.map(({ val, num }) => [val, num])), played: {} };
}

const GIVING = 305;

/** 302: what the whole table leaves out. */
export function restoreMore(board: TileBoard, { curr_opercode, playerData }: Message<302>): void {
  // Which tiles the player himself has given nobody says: they stay in his hand until they go.
  if (curr_opercode === GIVING) {
    board.chosen = playerData.map(({ HuanSate }, site) => site !== board.own && HuanSate === 1);
  }
  for (const [site, { rank, isMingPai, Hou }] of playerData.entries()) {
    const seat = board.seats[site];
    if (!seat) continue;
    Object.assign(seat, { place: rank, isOpen: isMingPai === 1 });
    board.opened[site] = seat.isOpen;
    if (Hou === 1) board.landlord = site;
  }
}
