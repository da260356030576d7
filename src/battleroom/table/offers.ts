import { THINKING_TIMES } from '../../core/constants/thinkingTimes.ts';
import { clock } from '../../engine/clock.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { BattleModel } from '../model/BattleModel.ts';
import { cardOf, faceOf } from '../net/cards.ts';
import { KONG, KONG_CODES, MOVE, MOVE_BY_CODE, RED_DRAGON } from '../net/moves.ts';
import type { BattleContent, BattleDraft } from '../net/schema.ts';
import { battle } from './messages.ts';
import { type TableMessage, tableMessage } from './tableMessages.ts';

const { OPT_CHU_PAI, OPT_PENG, OPT_HU, OPT_GUO, YING_GANG, JING_GANG } = Opt_Enum_MJ;

/** A move that the player can make. `args` contains the melds for a pung or a kong. */
export type Tip = BattleContent<'S2c_Tip'>['tip'][number];

/** Whether the client makes a move for the player, because they have already won in this hand or auto-play is on. */
function isAutomatic(move: number, tips: readonly Tip[], model: BattleModel, isOwnTurn: boolean): boolean {
  const { hasWon } = model;
  const isAutoPlay = !!model.players[model.own]?.isEntrusted;
  const isOffered = (op: number) => tips.some((tip) => tip.op === op);
  const canWin = isOffered(MOVE.win);
  const canKong = isOffered(MOVE.kong);

  if (!isAutoPlay) {
    // Players who have already won have nothing to choose, unless they can declare a kong: they win again if possible,
    // and otherwise discard the drawn tile.
    const hasNoChoice = hasWon && !canKong;
    if (move === MOVE.win) return hasNoChoice;
    return move === MOVE.discard && hasNoChoice && !canWin;
  }

  switch (move) {
    case MOVE.win:
      return hasWon;
    case MOVE.discard:
      return !canWin && (hasWon || canKong || isOffered(MOVE.pung));
    case MOVE.pass: {
      const winsAgain = hasWon && canWin;
      return !isOwnTurn && !winsAgain;
    }
    default:
      return false;
  }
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

/** Returns the four tiles of a kong. If they are all equal, the server may send only one of them (`card`). */
function facesOf({ card, cards }: Gang): number[] {
  const faces = [...cards, card].map(faceOf);
  return faces.includes(RED_DRAGON) ? faces : Array(4).fill(faceOf(card));
}

/** Returns a key that is the same for the same tiles in any order. */
const keyOfTiles = (faces: readonly number[]) => [...faces].sort().join();

/** The possible kongs; those with the same tiles are listed once. */
function distinctKongs(gangs: readonly Gang[]) {
  const kongs = gangs.map((gang) => {
    const faces = facesOf(gang);
    return { code: kongCode(gang.type, faces), faces, key: keyOfTiles(faces) };
  });
  return kongs.filter(({ key }, index) => kongs.findIndex((other) => other.key === key) === index);
}

/** The tiles that the player can discard in their turn, without duplicates. */
function discardableFaces({ hand, hasWon }: BattleModel, tips: readonly Tip[]): Iterable<number> {
  if (!hasWon) {
    // The drawn tile comes first, because auto-play discards the first option.
    return new Set(hand.toReversed().map(faceOf));
  }

  // A player who has won can only discard the drawn tile. If they can win with it again, they can't discard at all.
  const canWinAgain = tips.some(({ op }) => op === MOVE.win);
  return canWinAgain ? [] : hand.slice(-1).map(faceOf);
}

/**
 * Offers the player's possible moves for the given number of seconds, and remembers the offer in the model. The server
 * lists all moves except discards, which are added here.
 */
export function offerMoves(
  model: BattleModel,
  tips: readonly Tip[],
  { isOwnTurn, seconds = THINKING_TIMES.move }: { isOwnTurn: boolean; seconds?: number },
): TableMessage[] {
  const createOption = (operCode: number, faces: readonly number[]) => ({
    operCode,
    flgAuto: Number(isAutomatic(MOVE_BY_CODE[operCode]!, tips, model, isOwnTurn)),
    paiNum: faces.length,
    paiArr: faces.map((paiVal) => ({ paiVal, paiflg: 0 })),
  });

  const optionsForTip = ({ op, args }: Tip) => {
    switch (op) {
      case MOVE.pass:
        // Players can't pass in their own turn.
        return isOwnTurn ? [] : [createOption(OPT_GUO, [])];
      case MOVE.win:
        return [createOption(OPT_HU, [])];
      case MOVE.pung:
        return [createOption(OPT_PENG, Array(3).fill(faceOf(args!.peng!.card1)))];
      case MOVE.kong:
        return distinctKongs(args!.gangs).map(({ code, faces }) => createOption(code, faces));
      default:
        return [];
    }
  };

  const discards = isOwnTurn ? [...discardableFaces(model, tips)] : [];
  const discardOptions = discards.map((face) => createOption(OPT_CHU_PAI, [face]));
  const optArr = [...discardOptions, ...tips.flatMap(optionsForTip)];

  const until = clock.now() + 1000 * seconds;
  const offer = { pSite: model.own, operIndex: 0, operNum: optArr.length, optArr, until };
  model.tips = tips;
  model.offer = offer;

  return optArr.length ? [tableMessage(battle.OPT_OPERLIST, offer)] : [];
}

/** Repeats the offer after the server has rejected a move. No option is taken automatically this time. */
export function offerAgain({ offer }: BattleModel): TableMessage[] {
  for (const option of offer?.optArr ?? []) option.flgAuto = 0;
  return offer ? [tableMessage(battle.OPT_OPERLIST, offer)] : [];
}

/**
 * Translates the player's choice into a message for the server. `faces` are the tiles of a discard or kong. Returns
 * null if the server hasn't offered this kong.
 */
export function moveRequest(
  { hand, tips }: BattleModel,
  code: number,
  faces: readonly number[],
): BattleDraft<'C2s_Action'> | null {
  const op = MOVE_BY_CODE[code]!;
  const offeredMelds = tips.filter((tip) => tip.op === op).map(({ args }) => args!);
  switch (op) {
    case MOVE.discard: {
      const [face] = faces as [number];
      // Of several equal tiles, the drawn one is discarded. It is the last one, and players who have won can't discard any
      // other.
      const card = hand.findLast((heldCard) => faceOf(heldCard) === face) ?? cardOf(face);
      return { op, actioncard: { card } };
    }
    case MOVE.pung:
      return { op, actioncard: { peng: offeredMelds[0]!.peng } };
    case MOVE.kong: {
      // The server may send the kongs in one tip or in several.
      const gangs = offeredMelds.flatMap((melds) => melds.gangs);
      const chosenKey = keyOfTiles(faces);
      const gang = gangs.find((candidate) => keyOfTiles(facesOf(candidate)) === chosenKey);
      return gang ? { op, actioncard: { gang } } : null;
    }
    default:
      return { op, actioncard: {} };
  }
}
