import type { CardId } from './cardIds.ts';

/** A card in the form that the analyzers need. */
export interface pokerCardRecord {
  /** Identifies the card, even among cards with the same face and suit. */
  val: CardId;
  /**
   * The card's rank: 15 for the highest card below the jokers (the two or, in Guandan, the current level), 16 and 17
   * for the jokers, otherwise the printed face. For mahjong tiles, the value that the server sends.
   */
  realval: number;
  /** 1 for a wild card, otherwise 0. */
  lai: number;
  /** The value that a wild card stands for in a play, or 0. */
  laival: number;
  /** The face printed on a playing card, by which runs are compared. Absent for mahjong tiles. */
  face?: number;
}

/** Cards played together: those that form the pattern, lowest first, and the kickers (cards played along with it). */
export interface pokerPlay {
  res: number;
  mainpai: pokerCardRecord[];
  otherpai: pokerCardRecord[];
  /** The value that the same pattern must exceed to beat this play. */
  start: number;
}

/** Kinds of bombs: soft ones include wild cards, hard ones don't, and wild ones consist of nothing else. */
export const BOMB = { soft: 'r', hard: 'y', wild: 'l', jokers: 'w' } as const;
export type BombKind = (typeof BOMB)[keyof typeof BOMB];

/** Names of the bombs, from the weakest to the strongest: the number of cards and the kind. */
const BOMBS = [
  ...['_4_r', '_4_y', '_4_l', '_2_w', '_5_r', '_5_y', '_5_l', '_3_w', '_6_r', '_6_y', '_6_l', '_7_r', '_7_y', '_7_l'],
  ...['_8_r', '_8_y', '_8_l', '_9_r', '_10_r', '_11_r', '_12_r', '_4_w', '_2_4_z', '_3_4_z', '_4_4_z', '_5_4_z'],
] as const;
const codeRange = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, at) => from + at);
const BOMB_CODES = [224, 225, 227, ...codeRange(230, 241), 226, ...codeRange(242, 245), ...codeRange(252, 257)];

/** Patterns by name. The code is also the id of the message that contains the play. */
export const pokerHandType = {
  /** A pass. */
  guo: 250,
  _1_0: 211,
  _2_0: 212,
  _3_0: 213,
  _3_1: 214,
  _3_2: 215,
  _4_1: 216,
  _4_2: 217,
  _4_4: 218,
  /** A straight, a run of pairs, and planes: runs of triples, alone or with singles or pairs. */
  _1n0: 219,
  _2n0: 220,
  _3n0: 221,
  _3n1: 222,
  _3n2: 223,
  ...(Object.fromEntries(BOMBS.map((name, at) => [name, BOMB_CODES[at]!])) as Record<(typeof BOMBS)[number], number>),
};

/** All message ids of plays and passes. */
export const PLAY_CODES: readonly number[] = [...codeRange(211, 227), ...codeRange(230, 245), ...codeRange(250, 257)];

const bombNames = new Map(BOMBS.map((name) => [pokerHandType[name], name]));

/** Returns a higher number for stronger bombs, and -1 for other patterns. */
export const bombOrder = (code: number): number => BOMB_CODES.indexOf(code);
export const checkOperBomb = (code: number): boolean => bombOrder(code) >= 0;
/** Returns undefined if the pattern isn't a bomb. */
export const bombKind = (code: number) => bombNames.get(code)?.at(-1) as BombKind | undefined;
/** Returns the code of a bomb, or -1 if there is none with this number of cards. */
export const bombCode = (count: number, kind: BombKind): number =>
  (pokerHandType as Record<string, number>)[`_${count}_${kind}`] ?? -1;

const { _1n0, _2n0, _3n0, _3n1, _3n2 } = pokerHandType;
const PLANES = [_3n0, _3n1, _3n2];
export const isPlane = (code: number): boolean => PLANES.includes(code);
export const isRun = (code: number): boolean => code === _1n0 || code === _2n0 || isPlane(code);

/**
 * Orders a play for display: from the highest card down, with the kickers on the right. The first `mainCount` cards
 * form the pattern.
 */
export const inTableOrder = <Card>(cards: readonly Card[], mainCount: number): Card[] => [
  ...cards.slice(0, mainCount).reverse(),
  ...cards.slice(mainCount).reverse(),
];

const PATTERN_NAMES = {
  不出: [pokerHandType.guo],
  单张: [pokerHandType._1_0],
  对子: [pokerHandType._2_0],
  三张: [pokerHandType._3_0],
  三带一: [pokerHandType._3_1],
  三带二: [pokerHandType._3_2],
  四带一: [pokerHandType._4_1],
  四带二: [pokerHandType._4_2],
  四带两对: [pokerHandType._4_4],
  顺子: [_1n0],
  连对: [_2n0],
  飞机: [_3n0],
  飞机带单: [_3n1],
  飞机带对: [_3n2],
};

/** What players call a pattern. */
export function patternName(code: number): string {
  if (checkOperBomb(code)) return bombKind(code) === BOMB.jokers ? '王炸' : '炸弹';
  return Object.entries(PATTERN_NAMES).find(([, codes]) => codes.includes(code))?.[0] ?? '';
}

export const cardsOf = ({ mainpai, otherpai }: pokerPlay): pokerCardRecord[] => [...mainpai, ...otherpai];
export const sizeOfPlay = ({ mainpai, otherpai }: pokerPlay): number => mainpai.length + otherpai.length;
