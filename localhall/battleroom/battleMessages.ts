import { cardOf, convertSuit } from '../../src/battleroom/net/cards.ts';
import { KONG_TYPES, MOVE, MOVE_BY_CODE } from '../../src/battleroom/net/moves.ts';
import { type BattleDraft, type BattleMessage, battleServer } from '../../src/battleroom/net/schema.ts';
import { battle } from '../../src/battleroom/table/messages.ts';
import { THINKING_TIMES } from '../../src/core/constants/thinkingTimes.ts';
import { SuitProgress } from '../../src/table/blood/messages.ts';
import { COPIED_FLAG, handOf, wonTilesOf } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageOf } from '../../src/table/protocol/TableMessages.ts';
import type { Choice } from '../mahjong/Hand.ts';
import { seconds } from '../Players.ts';
import type { BattleHand } from './BattleHand.ts';
import type { personOf } from './battlePlayers.ts';

const { OPT_CHU_PAI, OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG } = Opt_Enum_MJ;

/** The time that clients are given for a choice or a move, in seconds. */
export const CHOICE_SECONDS = THINKING_TIMES.move;
/**
 * The direction of the tile exchange in the format of the battle rooms, by dice result: clockwise (2), across (3) or
 * counterclockwise (5).
 */
const EXCHANGE_TYPES = [0, 2, 2, 3, 3, 5, 5];

/** The data of a desk that is needed to translate its messages. */
export interface DeskContext {
  hand: BattleHand;
  /** The players' ids in the battle rooms, by seat. */
  ids: readonly number[];
  /** The tiles that each seat has given away in the exchange. */
  given: ReadonlyMap<Seat, readonly number[]>;
  room: number;
  /** By seat, whether the player's hand starts with three dragons. */
  isGood: readonly boolean[];
  personOf(seat: Seat): ReturnType<typeof personOf>;
}

/** Moves that a player can make. */
export type Tips = NonNullable<BattleDraft<'S2c_Tip'>['tip']>;

interface SentTile {
  paiVal: number;
  paiOwner: Seat;
}

const moveMessage = (
  { ids }: DeskContext,
  pSite: Seat,
  body: BattleDraft<'S2c_Gamer_releaseCard'>,
): BattleMessage[] => [[battleServer.S2c_Gamer_releaseCard, { pid: ids[pSite], ...body }]];

/** The tile that a player has claimed for a meld, and the player who discarded it. */
function claimedTile({ ids }: DeskContext, pSite: Seat, paiArr: readonly SentTile[]) {
  const claimed = paiArr.find(({ paiOwner }) => paiOwner !== pSite);
  return claimed ? { provider: ids[claimed.paiOwner], lastcard: cardOf(claimed.paiVal, claimed.paiOwner) } : {};
}

/** Returns the translation for the kind of kong with this code. */
const translateKong =
  (code: number) =>
  (context: DeskContext, _viewer: Seat, { pSite, paiArr }: any) => {
    // The message hides the tiles of a concealed kong, so they are read from the board.
    const { tiles } = context.hand.board.seats[pSite]!.melds.at(-1)!;
    const sentValues: number[] = paiArr.map(({ paiVal }: SentTile) => paiVal);
    const values = code === OPT_AGANG ? tiles.map(({ value }) => value) : sentValues;

    const cards = values.map((value, index) => cardOf(value, paiArr[index].paiOwner));
    const gang = { card: cardOf(values.at(-1)!, pSite), cards, type: KONG_TYPES[code] };
    return moveMessage(context, pSite, { op: MOVE.kong, ...claimedTile(context, pSite, paiArr), actioncard: { gang } });
  };

/**
 * Translates table messages into those of the battle rooms. The same tile has a different card number for each seat.
 */
type Translation<Message = any> = (context: DeskContext, viewer: Seat, message: Message) => BattleMessage[];

const translations: { readonly [Name in keyof typeof battle]?: Translation<MessageOf<(typeof battle)[Name]>> } = {
  OPT_INIT: ({ ids, personOf, room: gameType }) => {
    const pinfos = ids.map((_, seat) => ({ dbinfo: personOf(seat), chair: seat + 1 }));
    return [[battleServer.S2c_All_join, { pinfos, room_info: { gameType } }]];
  },
  OPT_FA_PAI: ({ hand, ids, isGood }, viewer, { zhuangSite, touzArr: [dice_1, dice_2], paiArr }) => {
    const own = paiArr.filter(({ paiOwner }: SentTile) => paiOwner === viewer);
    const cards = own.map(({ paiVal }: SentTile) => cardOf(paiVal, viewer));
    const banker = ids[zhuangSite];
    return [
      [battleServer.S2c_Game_start, { dice_1, dice_2, banker }],
      [battleServer.S2c_Game_start, { isBegin: 1, buffs: [Number(isGood[viewer])], hand: cards.slice(0, 13) }],
      [battleServer.S2c_Release_first, { accepter: banker, card: cards[13], surplus_card: hand.tilesLeft }],
    ];
  },
  HUAN_SAN_Z: () => [[battleServer.S2c_Notice_newRound, { stype: 'ExchangeCards', time: seconds() + CHOICE_SECONDS }]],
  HUAN_SAN_Z_REPLY: ({ ids, given }, viewer, { pSite }) => {
    // The other players only see that somebody has chosen, not which tiles.
    const cards = given.get(pSite)!.map((face) => (viewer === pSite ? cardOf(face, pSite) : 0));
    return [[battleServer.S2c_Shift_card_three, { pid: ids[pSite], cards }]];
  },
  HUAN_SAN_Z_ANI: (_spoken, viewer, { saiZi, ruPai1, ruPai2, ruPai3 }) => {
    const change_card = [ruPai1, ruPai2, ruPai3].map((face) => cardOf(face, viewer));
    return [[battleServer.S2c_ShiftCard_complete, { change_card, exchange_type: EXCHANGE_TYPES[saiZi] }]];
  },
  GIVEN_UP_SUITS: ({ ids }, _viewer, { dqProcess, dqArr }) => {
    if (dqProcess === SuitProgress.ask) {
      return [[battleServer.S2c_Notice_newRound, { stype: 'DiscardType', time: seconds() + CHOICE_SECONDS }]];
    }
    if (dqProcess === SuitProgress.chosen) {
      const chosenBy = ids.filter((_, seat) => dqArr[seat]!.dqFlag);
      return chosenBy.map((pid) => [battleServer.S2c_Gamer_abandonCard, { pid }]);
    }

    const dTypes = dqArr.map(({ dqValue: suit }, seat) => ({ pid: ids[seat], dType: convertSuit(suit) }));
    return [[battleServer.S2c_Abandon_typeCard, { dTypes }]];
  },
  OPT_CHU_PAI: (context, _viewer, { pSite, paiArr }) =>
    moveMessage(context, pSite, { op: MOVE.discard, actioncard: { card: cardOf(paiArr[0]!.paiVal, pSite) } }),
  OPT_PENG: (context, _viewer, { pSite, paiArr }) => {
    const card = cardOf(paiArr[0]!.paiVal, pSite);
    const peng = { card1: card, card2: card };
    return moveMessage(context, pSite, { op: MOVE.pung, ...claimedTile(context, pSite, paiArr), actioncard: { peng } });
  },
  OPT_MGANG: translateKong(OPT_MGANG),
  OPT_AGANG: translateKong(OPT_AGANG),
  OPT_BGANG: translateKong(OPT_BGANG),
  OPT_DAOPAI: ({ ids }, _viewer, { players }) => {
    const openHand = ({ pSite, paiArr }: any) => {
      return { id: ids[pSite], hand: paiArr.map(({ paiVal }: SentTile) => cardOf(paiVal, pSite)) };
    };
    return [[battleServer.S2c_Push_cards, { hands: players.map(openHand) }]];
  },
  OPT_TUOGUAN: ({ ids }, _viewer, { playerArr }) =>
    playerArr.map(({ status }: any, seat: Seat): BattleMessage => {
      return [battleServer.S2c_Entrust, { pid: ids[seat], isentrust: 2 * status }];
    }),
};

const TRANSLATIONS: Readonly<Record<number, Translation | undefined>> = battle.byId(
  translations as Record<string, Translation>,
);

export const toBattleMessages = (context: DeskContext, viewer: Seat, id: number, message: object): BattleMessage[] =>
  TRANSLATIONS[id]?.(context, viewer, message) ?? [];

/** Reports to a player that somebody has drawn a tile. Only the player's own tile is visible to them. */
export function drawMessage(
  { hand, ids }: DeskContext,
  viewer: Seat,
  { pSite, paiArr }: MessageOf<typeof battle.OPT_MO_PAI>,
): BattleDraft<'S2c_Deal_hzmj'> {
  const draw = { accepter: ids[pSite], surplus_card: hand.tilesLeft, time: seconds() + CHOICE_SECONDS };
  const isOwn = pSite === viewer;
  return isOwn ? { ...draw, card: cardOf(paiArr[0]!.paiVal, viewer) } : { ...draw, deal_count: 1 };
}

/** Lists the player's possible moves in the format of the battle rooms: discarding first, and kongs last. */
export function tipsFor(seat: Seat, choices: readonly Choice[]): Tips {
  const tips: Tips[number][] = [];
  const isDiscard = ({ code }: Choice) => code === OPT_CHU_PAI;
  const isKong = ({ code }: Choice) => !!KONG_TYPES[code];

  // Discarding is one entry, whatever tiles can be discarded.
  if (choices.some(isDiscard)) tips.push({ op: MOVE.discard });

  const otherMoves = choices.filter((choice) => !isDiscard(choice) && !isKong(choice));
  for (const { code, tiles } of otherMoves) {
    const op = MOVE_BY_CODE[code];
    if (!op) continue;
    const card = cardOf(tiles[0] ?? 0, seat);
    tips.push(code === OPT_PENG ? { op, args: { peng: { card1: card, card2: card } } } : { op });
  }

  // All kongs are listed in one entry, too.
  const gangs = choices.filter(isKong).map(({ code, tiles }) => {
    const cards = tiles.map((face) => cardOf(face, seat));
    return { card: cards.at(-1), cards: cards.slice(0, 3), type: KONG_TYPES[code] };
  });
  if (gangs.length) tips.push({ op: MOVE.kong, args: { gangs } });

  return tips;
}

/**
 * States of the table once the play has begun: a tile can be claimed (`PLAYED`), or it is a player's own turn
 * (`DRAWN`).
 */
export const PLAYED = 'OtherAction';
const DRAWN = 'DealAction';

/** Codes for the last move, if its tile can be claimed. */
const CLAIM_CODES: Record<number, number | undefined> = { [OPT_CHU_PAI]: 2, [OPT_BGANG]: 6 };

/**
 * The state of the whole table, for a player who reconnects. Tiles given away in the exchange have already left the
 * hand.
 */
export function wholeTable(context: DeskContext, viewer: Seat, state: string, trustees: readonly boolean[]) {
  const { hand, ids, personOf, room: gameType } = context;
  const { lastMove, turn } = hand;
  // 0 if the last move left no tile that could be claimed.
  const lastOp = CLAIM_CODES[lastMove.operCode] ?? 0;
  const isOwnTurn = state === PLAYED && !lastOp;
  const currentSeat = lastOp ? lastMove.pSite : turn;
  const isAsked = hand.openChoices.has(viewer) && !hand.hasWon(viewer);

  return {
    room_info: { gameType },
    room_state: isOwnTurn ? DRAWN : state,
    isCrazyTime: hand.isCrazy,
    banker: ids[hand.banker],
    currentplayer: ids[currentSeat],
    dice_1: 1,
    dice_2: 1,
    wallLen: hand.tilesLeft,
    lastOp,
    player_info: ids.map((_, seat) => ({
      dbinfo: personOf(seat),
      chair: seat + 1,
      entrust: trustees[seat] ? 2 : 0,
      player_card_info: seatTiles(context, seat, viewer, state),
    })),
    tip: isAsked ? tipsFor(viewer, hand.openChoices.get(viewer)!) : [],
  };
}

/** A seat's tiles, as another player or the seat's own player may see them. */
function seatTiles({ hand, ids, given }: DeskContext, seat: Seat, viewer: Seat, state: string) {
  const { board, lastMove } = hand;
  const boardSeat = board.seats[seat]!;
  const isOwn = seat === viewer;

  const heldValues = handOf(boardSeat).map(({ value }) => value);
  // Until the exchange is over, the board still contains the tiles that the player gives away.
  const givenValues = state === 'ExchangeCards' ? (given.get(seat) ?? []) : [];
  for (const value of givenValues) heldValues.splice(heldValues.indexOf(value), 1);

  const melds = boardSeat.melds.map(({ code, tiles }) => ({
    card: cardOf(tiles[0]!.value, seat),
    cards: tiles.map(({ value }) => cardOf(value, seat)),
    type: KONG_TYPES[code],
    provider: ids[tiles[0]!.owner ?? seat],
  }));

  const canBeClaimed = !!CLAIM_CODES[lastMove.operCode] && lastMove.pSite === seat;
  const claimableTile = canBeClaimed ? board.latest?.tiles[0] : undefined;
  // After a draw, there is no last move. After a claim, `drawn` contains a tile that the player already had.
  const hasDrawn = isOwn && !lastMove.operCode;
  const drawnTile = hasDrawn ? boardSeat.drawn[0] : undefined;

  return {
    lack: convertSuit(boardSeat.givenUpSuit),
    hand: heldValues.map((value) => (isOwn ? cardOf(value, seat) : 0)),
    pong: melds.filter(({ type }) => !type),
    gang: melds.filter(({ type }) => type),
    play_out: boardSeat.discards.map(({ value }) => cardOf(value, seat)),
    hu: wonTilesOf(boardSeat).map(({ value, flag }) => ({
      huCard: cardOf(value, seat),
      iscopy: flag === COPIED_FLAG,
    })),
    lastAddCard: cardOf((claimableTile ?? drawnTile)?.value ?? 0, seat),
  };
}
