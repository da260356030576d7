import { THINKING_TIMES } from '../../core/constants/thinkingTimes.ts';
import { clock } from '../../engine/clock.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { BattleModel, OfferedMove } from '../model/BattleModel.ts';
import { faceOf } from '../net/cards.ts';
import { KONG, KONG_CODES, MOVE, RED_DRAGON } from '../net/moves.ts';
import type { BattleContent } from '../net/schema.ts';
import { battle } from './messages.ts';
import { type TableMessage, tableMessage } from './tableMessages.ts';

const { OPT_CHU_PAI, OPT_PENG, OPT_HU, OPT_GUO, YING_GANG, JING_GANG } = Opt_Enum_MJ;

/** A move that the player can make. `args` contains the melds for a pung or a kong. */
export type Tip = BattleContent<'S2c_Tip'>['tip'][number];

/**
 * Returns the kind of move that the client makes for the player, because auto-play is on or they have already won in this
 * hand. Returns undefined if the player chooses, or if the server moves for them.
 */
function automaticMove(tips: readonly Tip[], model: BattleModel, isOwnTurn: boolean): number | undefined {
  const { hasWon } = model;
  const isOffered = (move: number) => tips.some(({ op }) => op === move);
  const canWin = isOffered(MOVE.win);
  const canKong = isOffered(MOVE.kong);

  const isAutoPlay = !!model.players[model.own]?.isEntrusted;
  if (!isAutoPlay) {
    // Players who have already won have nothing to choose, unless they can declare a kong.
    const hasChoice = !hasWon || canKong;
    if (hasChoice) return undefined;
    return canWin ? MOVE.win : MOVE.discard;
  }

  if (hasWon && canWin) return MOVE.win;
  if (!isOwnTurn) return MOVE.pass;
  // The server decides about a first win.
  if (canWin) return undefined;

  // If the player can only discard, the server does that for them, unless they have already won.
  const hasOtherMoves = canKong || isOffered(MOVE.pung);
  return hasWon || hasOtherMoves ? MOVE.discard : undefined;
}

/**
 * Returns the code of a kong. A kong that contains a red dragon (the wild tile) has its own code, and so its own
 * button.
 */
function kongCode(type: number, faces: readonly number[]): number {
  if (!faces.includes(RED_DRAGON)) return KONG_CODES[type]!;
  return type === KONG.added ? YING_GANG : JING_GANG;
}

type Gang = NonNullable<Tip['args']>['gangs'][number];

/**
 * Returns the four tiles of a kong. The server may list all of them in `cards`, or all except `card`. If they are equal,
 * it may also send only `card`.
 */
function facesOf({ card, cards }: Gang): number[] {
  const faces = (cards.length < 4 ? [...cards, card] : cards).map(faceOf);
  return faces.includes(RED_DRAGON) ? faces : Array(4).fill(faceOf(card));
}

const areSameTiles = (faces: readonly number[], otherFaces: readonly number[]): boolean =>
  faces.toSorted().join() === otherFaces.toSorted().join();

/** Lists moves with the same tiles only once. */
const distinctMoves = (moves: readonly OfferedMove[]): OfferedMove[] =>
  moves.filter(({ faces }, index) => moves.findIndex((other) => areSameTiles(other.faces, faces)) === index);

function kongMove(gang: Gang): OfferedMove {
  const faces = facesOf(gang);
  return { code: kongCode(gang.type, faces), faces, request: { op: MOVE.kong, actioncard: { gang } } };
}

/** The moves that the server has listed in a tip. */
function movesFor({ op, args }: Tip, isOwnTurn: boolean): OfferedMove[] {
  switch (op) {
    case MOVE.pass:
      // Players can't pass in their own turn.
      return isOwnTurn ? [] : [{ code: OPT_GUO, faces: [], request: { op, actioncard: {} } }];
    case MOVE.win:
      return [{ code: OPT_HU, faces: [], request: { op, actioncard: {} } }];
    case MOVE.pung: {
      const peng = args!.peng!;
      return [{ code: OPT_PENG, faces: Array(3).fill(faceOf(peng.card1)), request: { op, actioncard: { peng } } }];
    }
    case MOVE.kong:
      return distinctMoves(args!.gangs.map(kongMove));
    default:
      return [];
  }
}

/** The discards that the player can choose from in their turn. The server doesn't list them. */
function discardMoves({ hand, hasWon }: BattleModel, tips: readonly Tip[]): OfferedMove[] {
  const canWin = tips.some(({ op }) => op === MOVE.win);
  // A player who can win again can't discard.
  if (hasWon && canWin) return [];

  // The drawn tile comes first, because auto-play discards the first option. Players who have won can only discard this
  // tile.
  const cards = hasWon ? hand.slice(-1) : hand.toReversed();
  const moves = cards.map((card) => {
    return { code: OPT_CHU_PAI, faces: [faceOf(card)], request: { op: MOVE.discard, actioncard: { card } } };
  });

  return distinctMoves(moves);
}

/** The message that shows the offered moves. The client makes one of the `automaticMoves` for the player, if any. */
function offerMessage(
  own: Seat,
  { moves, until }: NonNullable<BattleModel['offer']>,
  automaticMoves: readonly OfferedMove[] = [],
): TableMessage {
  const optArr = moves.map((move) => ({
    operCode: move.code,
    flgAuto: Number(automaticMoves.includes(move)),
    paiNum: move.faces.length,
    paiArr: move.faces.map((paiVal) => ({ paiVal, paiflg: 0 })),
  }));
  return tableMessage(battle.OPT_OPERLIST, { pSite: own, operIndex: 0, operNum: optArr.length, optArr, until });
}

/** Offers the player's possible moves for the given number of seconds, and remembers them in the model. */
export function offerMoves(
  model: BattleModel,
  tips: readonly Tip[],
  { isOwnTurn, seconds = THINKING_TIMES.move }: { isOwnTurn: boolean; seconds?: number },
): TableMessage[] {
  const discards = isOwnTurn ? discardMoves(model, tips) : [];
  const moves = [...discards, ...tips.flatMap((tip) => movesFor(tip, isOwnTurn))];
  const offer = { moves, until: clock.now() + 1000 * seconds };
  model.offer = offer;
  if (!moves.length) return [];

  const automaticOp = automaticMove(tips, model, isOwnTurn);
  const automaticMoves = moves.filter(({ request }) => request.op === automaticOp);
  return [offerMessage(model.own, offer, automaticMoves)];
}

/** Repeats the offer after the server has rejected a move. No option is taken automatically this time. */
export const offerAgain = ({ own, offer }: BattleModel): TableMessage[] => (offer ? [offerMessage(own, offer)] : []);

/** Returns the message that tells the server what the player has chosen; undefined if it is no longer offered. */
export const requestFor = ({ offer }: BattleModel, code: number, faces: readonly number[]) =>
  offer?.moves.find((move) => move.code === code && areSameTiles(move.faces, faces))?.request;
