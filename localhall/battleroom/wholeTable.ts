import { cardOf, convertSuit } from '../../src/battleroom/net/cards.ts';
import { AUTO_PLAY, KONG_TYPES } from '../../src/battleroom/net/moves.ts';
import { COPIED_FLAG, handOf, type SeatTiles, wonTilesOf } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { DeskContext } from './battleMessages.ts';
import { tipsFor } from './tips.ts';

const { OPT_CHU_PAI, OPT_BGANG } = Opt_Enum_MJ;

/** States of the table by phase. The state is empty while nobody has anything to decide. */
export const STATES = { exchange: 'ExchangeCards', suits: 'DiscardType', play: 'OtherAction' } as const;
export type TableState = '' | (typeof STATES)[keyof typeof STATES];
/** State instead of `STATES.play` if no tile can be claimed, so that the player whose turn it is has to discard. */
const MUST_DISCARD = 'DealAction';

/** Codes for the last move, if its tile can be claimed. */
const CLAIM_CODES: Record<number, number | undefined> = { [OPT_CHU_PAI]: 2, [OPT_BGANG]: 6 };

/**
 * The state of the whole table, for a player who reconnects (the viewer). `autoPlayStates` says who has auto-play, by
 * seat.
 */
export function wholeTable(context: DeskContext, viewer: Seat, state: TableState, autoPlayStates: readonly boolean[]) {
  const { hand, ids, personOf, room: gameType } = context;
  const { lastMove, turn } = hand;

  const claimCode = CLAIM_CODES[lastMove.operCode];
  const mustDiscard = state === STATES.play && !claimCode;
  const currentSeat = claimCode ? lastMove.pSite : turn;

  const isMovedByDesk = hand.hasWon(viewer) || autoPlayStates[viewer];
  const viewersChoices = isMovedByDesk ? undefined : hand.openChoices.get(viewer);

  return {
    room_info: { gameType },
    room_state: mustDiscard ? MUST_DISCARD : state,
    isCrazyTime: hand.isCrazy,
    banker: ids[hand.banker],
    currentplayer: ids[currentSeat],
    dice_1: 1,
    dice_2: 1,
    wallLen: hand.tilesLeft,
    lastOp: claimCode ?? 0,
    player_info: ids.map((_, seat) => ({
      dbinfo: personOf(seat),
      chair: seat + 1,
      entrust: autoPlayStates[seat] ? AUTO_PLAY.on : AUTO_PLAY.off,
      player_card_info: seatTiles(context, seat, viewer, state),
    })),
    tip: viewersChoices ? tipsFor(viewer, viewersChoices) : [],
  };
}

/** A seat's tiles, as the viewer may see them: the hand tiles of other players are face down. */
function seatTiles(context: DeskContext, seat: Seat, viewer: Seat, state: TableState) {
  const boardSeat = context.hand.board.seats[seat]!;
  const heldTiles = state === STATES.exchange ? tilesKeptInExchange(context, seat) : valuesOf(boardSeat);
  const melds = meldsOf(context, seat);

  return {
    lack: convertSuit(boardSeat.givenUpSuit),
    hand: heldTiles.map((value) => (seat === viewer ? cardOf(value, seat) : 0)),
    pong: melds.filter(({ type }) => !type),
    gang: melds.filter(({ type }) => type),
    play_out: boardSeat.discards.map(({ value }) => cardOf(value, seat)),
    hu: wonTilesOf(boardSeat).map(({ value, flag }) => ({
      huCard: cardOf(value, seat),
      iscopy: flag === COPIED_FLAG,
    })),
    lastAddCard: cardOf(latestTileOf(context, seat, viewer), seat),
  };
}

const valuesOf = (seat: SeatTiles) => handOf(seat).map(({ value }) => value);

/** Returns the hand without the tiles that the player gives away. The board contains them until the exchange is over. */
function tilesKeptInExchange({ hand, given }: DeskContext, seat: Seat): number[] {
  const values = valuesOf(hand.board.seats[seat]!);
  for (const value of given.get(seat) ?? []) values.splice(values.indexOf(value), 1);
  return values;
}

function meldsOf({ hand, ids }: DeskContext, seat: Seat) {
  return hand.board.seats[seat]!.melds.map(({ code, tiles }) => ({
    card: cardOf(tiles[0]!.value, seat),
    cards: tiles.map(({ value }) => cardOf(value, seat)),
    type: KONG_TYPES[code],
    provider: ids[tiles[0]!.owner ?? seat],
  }));
}

/**
 * Returns the tile that the seat has just put out and others can claim, or the one that the viewer has just drawn. 0 if
 * there is none.
 */
function latestTileOf({ hand }: DeskContext, seat: Seat, viewer: Seat): number {
  const { board, lastMove } = hand;

  const canBeClaimed = !!CLAIM_CODES[lastMove.operCode] && lastMove.pSite === seat;
  if (canBeClaimed) return board.latest?.tiles[0]?.value ?? 0;

  // After a draw, there is no last move. After a claim, `drawn` contains a tile that the player already had.
  const hasJustDrawn = !lastMove.operCode;
  if (seat === viewer && hasJustDrawn) return board.seats[seat]!.drawn[0]?.value ?? 0;

  return 0;
}
