import { clock } from '../../engine/clock.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { BattleModel } from '../model/BattleModel.ts';
import { cardOf, faceOf } from '../net/cards.ts';
import { KONG, KONG_CODES, MOVE, MOVE_BY_CODE, RED_DRAGON } from '../net/moves.ts';
import type { BattleContent, BattleDraft } from '../net/schema.ts';
import { THINKING_SECONDS } from './battleData.ts';
import { battle } from './messages.ts';
import { type TableMessage, tableMessage } from './tableMessages.ts';

const { OPT_CHU_PAI, OPT_PENG, OPT_HU, OPT_GUO, YING_GANG, JING_GANG } = Opt_Enum_MJ;

/** A move that the player can make. `args` contains the melds for a pung or a kong. */
export type Tip = BattleContent<'S2c_Tip'>['tip'][number];

/** Whether an option is taken automatically: after the player has won, or during auto-play. */
function isAutomatic(op: number, tips: readonly Tip[], { hasWon, players, own }: BattleModel, isOwnTurn: boolean) {
  const hasOption = (...ops: number[]) => tips.some((tip) => ops.includes(tip.op));
  const isEntrusted = !!players[own]?.isEntrusted;
  if (op === MOVE.discard) {
    if (!isEntrusted) return hasWon && !hasOption(MOVE.win, MOVE.kong);
    return !hasOption(MOVE.win) && (hasWon || hasOption(MOVE.kong, MOVE.pung));
  }
  if (op === MOVE.win) return hasWon && (isEntrusted || !hasOption(MOVE.kong));
  return op === MOVE.pass && isEntrusted && !isOwnTurn && !(hasWon && hasOption(MOVE.win));
}

/** Returns the code of a kong. One that uses a dragon has its own code, and so its own button. */
function kongCode(type: number, faces: readonly number[]): number {
  if (!faces.includes(RED_DRAGON)) return KONG_CODES[type]!;
  return type === KONG.added ? YING_GANG : JING_GANG;
}

type Gang = NonNullable<Tip['args']>['gangs'][number];

/** The tiles of a kong. The server may omit them if all four are equal. */
function facesOf({ card, cards }: Gang): number[] {
  const faces = [...cards, card].map(faceOf);
  return faces.includes(RED_DRAGON) ? faces : Array(4).fill(faceOf(card));
}

/** Returns a key that is the same for the same tiles in any order. */
const keyOf = (faces: readonly number[]) => [...faces].sort().join();

/** The possible kongs; those with the same tiles are listed once. */
function distinctKongs(gangs: readonly Gang[]) {
  const kongs = gangs.map((gang) => {
    const faces = facesOf(gang);
    return { code: kongCode(gang.type, faces), faces, key: keyOf(faces) };
  });
  return kongs.filter(({ key }, index) => kongs.findIndex((other) => other.key === key) === index);
}

/**
 * Offers the player's possible moves for the given number of seconds. The server lists all moves except discards, which
 * are added here.
 */
export function offerMoves(
  model: BattleModel,
  tips: readonly Tip[],
  isOwnTurn: boolean,
  seconds = THINKING_SECONDS,
): TableMessage[] {
  const { own: pSite, hand, hasWon } = model;
  const option = (operCode: number, faces: readonly number[]) => ({
    operCode,
    flgAuto: Number(isAutomatic(MOVE_BY_CODE[operCode]!, tips, model, isOwnTurn)),
    paiNum: faces.length,
    paiArr: faces.map((paiVal) => ({ paiVal, paiflg: 0 })),
  });
  const optionsForTip = ({ op, args }: Tip) => {
    if (op === MOVE.pass && !isOwnTurn) return [option(OPT_GUO, [])];
    if (op === MOVE.win) return [option(OPT_HU, [])];
    if (op === MOVE.pung) return [option(OPT_PENG, Array(3).fill(faceOf(args!.peng!.card1)))];
    if (op !== MOVE.kong) return [];
    return distinctKongs(args!.gangs).map(({ code, faces }) => option(code, faces));
  };
  const canDiscard = isOwnTurn && !(hasWon && tips.some(({ op }) => op === MOVE.win));
  // A player who has won can only discard the drawn tile. For other players the drawn tile comes first, because
  // auto-play discards the first option.
  const faces = canDiscard ? new Set((hasWon ? hand.slice(-1) : hand.toReversed()).map(faceOf)) : [];
  const optArr = [...[...faces].map((face) => option(OPT_CHU_PAI, [face])), ...tips.flatMap(optionsForTip)];
  const until = clock.now() + 1000 * seconds;
  const question = { pSite, operIndex: 0, operNum: optArr.length, optArr, until };
  Object.assign(model, { tips, offer: question });
  return optArr.length ? [tableMessage(battle.OPT_OPERLIST, question)] : [];
}

/** Repeats the offer after the server has rejected a move. No option is taken automatically this time. */
export function offerAgain({ offer }: BattleModel): TableMessage[] {
  for (const option of offer?.optArr ?? []) option.flgAuto = 0;
  return offer ? [tableMessage(battle.OPT_OPERLIST, offer)] : [];
}

/** Translates the player's choice into a message for the server. */
export function moveRequest(
  { hand, tips }: BattleModel,
  code: number,
  values: readonly number[],
): BattleDraft<'C2s_Action'> | null {
  const op = MOVE_BY_CODE[code]!;
  if (op === MOVE.discard) {
    const [face] = values as [number];
    return { op, actioncard: { card: hand.find((card) => faceOf(card) === face) ?? cardOf(face) } };
  }
  const matchingArgs = tips.filter((tip) => tip.op === op).map(({ args }) => args!);
  if (op === MOVE.pung) return { op, actioncard: { peng: matchingArgs[0]!.peng } };
  if (op !== MOVE.kong) return { op, actioncard: {} };
  // The server may send the kongs in one tip or in several.
  const gang = matchingArgs
    .flatMap(({ gangs }) => gangs)
    .find((candidate: Gang) => keyOf(facesOf(candidate)) === keyOf(values));
  return gang ? { op, actioncard: { gang } } : null;
}
