import { cardOf, convertSuit } from '../../src/battleroom/net/cards.ts';
import { AUTO_PLAY, KONG_TYPES, MOVE } from '../../src/battleroom/net/moves.ts';
import { type BattleDraft, type BattleMessage, battleServer } from '../../src/battleroom/net/schema.ts';
import { battle } from '../../src/battleroom/table/messages.ts';
import { THINKING_TIMES } from '../../src/core/constants/thinkingTimes.ts';
import { SuitProgress } from '../../src/table/blood/messages.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId, MessageOf } from '../../src/table/protocol/TableMessages.ts';
import { seconds } from '../Players.ts';
import type { BattleHand } from './BattleHand.ts';
import type { personOf } from './battlePlayers.ts';

const { OPT_MGANG, OPT_AGANG, OPT_BGANG } = Opt_Enum_MJ;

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

/**
 * Translates a message of the table into those that the battle rooms send to one player, the viewer. There, each copy of
 * a tile has a number of its own, so `cardOf` also gets the seat that the tile comes from.
 */
type Translation<Message> = (context: DeskContext, viewer: Seat, message: Message) => BattleMessage[];

/** A discard, pung or kong. */
type Move = MessageOf<typeof battle.OPT_CHU_PAI>;

const translations: { readonly [Name in keyof typeof battle]?: Translation<MessageOf<(typeof battle)[Name]>> } = {
  OPT_INIT: ({ ids, personOf, room: gameType }) => {
    const pinfos = ids.map((_, seat) => ({ dbinfo: personOf(seat), chair: seat + 1 }));
    return [[battleServer.S2c_All_join, { pinfos, room_info: { gameType } }]];
  },

  OPT_FA_PAI: ({ hand, ids, isGood }, viewer, { zhuangSite, touzArr: [dice_1, dice_2], paiArr }) => {
    const banker = ids[zhuangSite];
    const viewersTiles = paiArr.filter(({ paiOwner }) => paiOwner === viewer);
    const cards = viewersTiles.map(({ paiVal }) => cardOf(paiVal, viewer));
    // Only the banker has a 14th tile.
    const [firstCards, additionalCard] = [cards.slice(0, 13), cards[13]];

    return [
      [battleServer.S2c_Game_start, { dice_1, dice_2, banker }],
      [battleServer.S2c_Game_start, { isBegin: 1, buffs: [Number(isGood[viewer])], hand: firstCards }],
      [battleServer.S2c_Release_first, { accepter: banker, card: additionalCard, surplus_card: hand.tilesLeft }],
    ];
  },

  HUAN_SAN_Z: () => [[battleServer.S2c_Notice_newRound, { stype: 'ExchangeCards', time: seconds() + CHOICE_SECONDS }]],

  HUAN_SAN_Z_REPLY: ({ ids, given }, viewer, { pSite }) => {
    // The other players only see that this player has chosen, not which tiles.
    const cards = given.get(pSite)!.map((face) => (pSite === viewer ? cardOf(face, pSite) : 0));
    return [[battleServer.S2c_Shift_card_three, { pid: ids[pSite], cards }]];
  },

  HUAN_SAN_Z_ANI: (_context, viewer, { saiZi, ruPai1, ruPai2, ruPai3 }) => {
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

  OPT_CHU_PAI: ({ ids }, _viewer, { pSite, paiArr }) => {
    const card = cardOf(paiArr[0]!.paiVal, pSite);
    return [[battleServer.S2c_Gamer_releaseCard, { pid: ids[pSite], op: MOVE.discard, actioncard: { card } }]];
  },

  OPT_PENG: ({ ids }, _viewer, move) => {
    const { pSite, paiArr } = move;
    const card = cardOf(paiArr[0]!.paiVal, pSite);
    const actioncard = { peng: { card1: card, card2: card } };
    const pung = { pid: ids[pSite], op: MOVE.pung, ...claimedTile(ids, move), actioncard };
    return [[battleServer.S2c_Gamer_releaseCard, pung]];
  },

  OPT_MGANG: (context, _viewer, move) => translateKong(context, OPT_MGANG, move),
  OPT_AGANG: (context, _viewer, move) => translateKong(context, OPT_AGANG, move),
  OPT_BGANG: (context, _viewer, move) => translateKong(context, OPT_BGANG, move),

  OPT_DAOPAI: ({ ids }, _viewer, { players }) => {
    const hands = players.map(({ pSite, paiArr }) => {
      return { id: ids[pSite], hand: paiArr.map(({ paiVal }) => cardOf(paiVal, pSite)) };
    });
    return [[battleServer.S2c_Push_cards, { hands }]];
  },

  OPT_TUOGUAN: ({ ids }, _viewer, { playerArr }) =>
    playerArr.map(({ status }, seat) => {
      const isentrust = status ? AUTO_PLAY.on : AUTO_PLAY.off;
      return [battleServer.S2c_Entrust, { pid: ids[seat], isentrust }];
    }),
};

function translateKong({ hand, ids }: DeskContext, code: number, move: Move): BattleMessage[] {
  const { pSite, paiArr } = move;
  // The message hides the tiles of a concealed kong, so they are read from the board.
  const kongOnBoard = hand.board.seats[pSite]!.melds.at(-1)!;
  const faces = code === OPT_AGANG ? kongOnBoard.tiles.map(({ value }) => value) : paiArr.map(({ paiVal }) => paiVal);

  const cards = faces.map((face, index) => cardOf(face, paiArr[index]!.paiOwner));
  const gang = { card: cardOf(faces.at(-1)!, pSite), cards, type: KONG_TYPES[code] };
  const kong = { pid: ids[pSite], op: MOVE.kong, ...claimedTile(ids, move), actioncard: { gang } };
  return [[battleServer.S2c_Gamer_releaseCard, kong]];
}

/** The tile that a player has claimed for a meld, and the id of the player who discarded it. Empty without a claim. */
function claimedTile(ids: readonly number[], { pSite, paiArr }: Move): { provider?: number; lastcard?: number } {
  const claimed = paiArr.find(({ paiOwner }) => paiOwner !== pSite);
  if (!claimed) return {};
  return { provider: ids[claimed.paiOwner], lastcard: cardOf(claimed.paiVal, claimed.paiOwner) };
}

// The keys of `translations` ensure that each function gets the message that it expects. The type of a table that is
// searched by id can't express this.
const translationsById = battle.byId(translations as Record<string, Translation<never> | undefined>);

/** Returns what the battle rooms send to `viewer` in place of a message of the table. */
export function toBattleMessages<Id extends MessageId>(
  context: DeskContext,
  viewer: Seat,
  id: Id,
  message: MessageOf<Id>,
): BattleMessage[] {
  const translate = translationsById[id] as Translation<MessageOf<Id>> | undefined;
  return translate?.(context, viewer, message) ?? [];
}

/** Reports to a player that somebody has drawn a tile. Only the player who has drawn it can see the tile. */
export function drawMessage(
  { hand, ids }: DeskContext,
  viewer: Seat,
  { pSite, paiArr }: MessageOf<typeof battle.OPT_MO_PAI>,
): BattleDraft<'S2c_Deal_hzmj'> {
  const draw = { accepter: ids[pSite], surplus_card: hand.tilesLeft, time: seconds() + CHOICE_SECONDS };
  if (pSite !== viewer) return { ...draw, deal_count: 1 };
  return { ...draw, card: cardOf(paiArr[0]!.paiVal, viewer) };
}
