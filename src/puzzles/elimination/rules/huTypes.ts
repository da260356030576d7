import { type Game, shownHand, valuesOf } from './Game.ts';
import { isPair, isRun, isTriplet, kindOfSet, shownValuesOf } from './sets.ts';
import { DRAGONS, faceOf, isDragon, mjxxl_pai_type, SUITS, WINDS } from './tiles.ts';

/** Hand types: the patterns that earn points for a complete hand. */
export const mjxxl_hu_type = {
  PIN_HU: 1,
  HUN_YISE: 2,
  QING_YISE: 3,
  PENGPENG_HU: 4,
  QING_PENGPENG_HU: 5,
  YI_TIAOLONG: 6,
  JL_BAODENG: 7,
  DA_SANYUAN: 8,
  XIAO_SANYUAN: 9,
  DA_SIXI: 10,
  XIAO_SIXI: 11,
  ZI_YISE: 12,
} as const;

const HuType = mjxxl_hu_type;
const NINE_GATES = '1112345678999';

interface Hand {
  /** The tile values of each group, and the kind (such as a suit) of each group. */
  groups: number[][];
  kinds: number[];
  /** The groups as displayed, with each wild tile replaced by the tile it stands for. */
  shown: number[][];
  /** The tiles of all groups in `shown`. */
  all: number[];
}

const countIn = (all: readonly number[], value: number): number => all.filter((other) => other === value).length;
const suitsOf = ({ kinds }: Hand): number[] => SUITS.filter((suit) => kinds.includes(suit));
const hasHonours = ({ kinds }: Hand): boolean => kinds.includes(mjxxl_pai_type.feng);
const isPure = (hand: Hand): boolean => suitsOf(hand).length === 1 && !hasHonours(hand);
/** Returns how many triplets (`size` 3) or pairs (`size` 2) of dragons the hand has. */
const countDragonGroups = ({ shown }: Hand, size: 2 | 3): number =>
  shown.filter((group) => group.length === size && isDragon(group[0]!)).length;

/** Whether the hand has the runs 123, 456 and 789 of one suit. */
function isStraight({ groups, shown }: Hand): boolean {
  const runs = shown.filter((_, index) => isRun(groups[index]!));
  const firstTiles = runs.map(([first]) => first!);
  const ones = firstTiles.filter((first) => faceOf(first) === 1);
  return ones.some((one) => firstTiles.includes(one + 3) && firstTiles.includes(one + 6));
}

/** Whether the hand is of the type "nine gates": 1112345678999 and any other tile, all in one suit. */
function isNineGates(hand: Hand): boolean {
  if (!isPure(hand)) return false;

  // Any of the tiles can be the additional one, so compare the hand without each of them.
  const numbers = hand.all.map(faceOf).sort();
  return numbers.some((_, index) => numbers.toSpliced(index, 1).join('') === NINE_GATES);
}

/** The tests for the hand types, in the order in which the types are shown. */
const TYPE_TESTS: readonly (readonly [type: number, test: (hand: Hand) => boolean])[] = [
  [HuType.HUN_YISE, (hand) => suitsOf(hand).length === 1 && hasHonours(hand)],
  [HuType.QING_YISE, isPure],
  [HuType.PENGPENG_HU, ({ groups }) => groups.every((group) => isPair(group) || isTriplet(group))],
  [HuType.YI_TIAOLONG, isStraight],
  [HuType.JL_BAODENG, isNineGates],
  [HuType.DA_SANYUAN, (hand) => countDragonGroups(hand, 3) === DRAGONS.length],
  [HuType.XIAO_SANYUAN, (hand) => countDragonGroups(hand, 3) === 2 && countDragonGroups(hand, 2) === 1],
  [HuType.DA_SIXI, ({ all }) => WINDS.every((wind) => countIn(all, wind) >= 3)],
  [
    HuType.XIAO_SIXI,
    ({ all }) => WINDS.every((wind) => countIn(all, wind) >= 2) && WINDS.some((wind) => countIn(all, wind) === 2),
  ],
  [HuType.ZI_YISE, ({ kinds }) => kinds.every((kind) => kind === mjxxl_pai_type.feng)],
];

/** For each hand type, the types that it already implies. They earn no additional points. */
const IMPLIED_TYPES: Record<number, readonly number[] | undefined> = {
  [HuType.JL_BAODENG]: [HuType.QING_YISE, HuType.YI_TIAOLONG],
  [HuType.DA_SIXI]: [HuType.PENGPENG_HU, HuType.HUN_YISE],
  [HuType.ZI_YISE]: [HuType.QING_YISE, HuType.PENGPENG_HU],
};
const PURE_TRIPLETS: readonly number[] = [HuType.QING_YISE, HuType.PENGPENG_HU];

/**
 * Returns the hand types of a complete hand. Types for which `isUnlocked` returns false are left out, because some only
 * count on later tower floors. A hand without any type, or with only a straight, also counts as plain.
 */
export function huTypesOf({ hand }: Pick<Game, 'hand'>, isUnlocked: (type: number) => boolean = () => true): number[] {
  const groups = hand.map(valuesOf);
  const handInfo: Hand = {
    groups,
    kinds: groups.map(kindOfSet),
    shown: groups.map(shownValuesOf),
    all: shownHand({ hand }),
  };
  const matchingTypes = TYPE_TESTS.filter(([, test]) => test(handInfo)).map(([type]) => type);

  // A type that another one implies earns no points of its own.
  const types = mergePureTriplets(matchingTypes);
  const impliedTypes = types.flatMap((type) => IMPLIED_TYPES[type] ?? []);
  const countedTypes = types.filter((type) => !impliedTypes.includes(type)).filter(isUnlocked);

  const isPlain = countedTypes.every((type) => type === HuType.YI_TIAOLONG);
  return isPlain ? [...countedTypes, HuType.PIN_HU] : countedTypes;
}

/**
 * A hand of triplets in a single suit has a type of its own. It replaces the type for triplets and the one for a single
 * suit.
 */
function mergePureTriplets(types: readonly number[]): readonly number[] {
  if (!PURE_TRIPLETS.every((type) => types.includes(type))) return types;
  return types
    .map((type) => (type === HuType.QING_YISE ? HuType.QING_PENGPENG_HU : type))
    .filter((type) => type !== HuType.PENGPENG_HU);
}

/**
 * Whether a hand type that a tower floor requires has been declared. A hand of triplets in one suit counts both as a
 * hand of triplets and as a hand of one suit.
 */
export function isDeclared(type: number, typesOfHands: readonly (readonly number[])[]): boolean {
  const acceptedTypes: number[] = PURE_TRIPLETS.includes(type) ? [type, HuType.QING_PENGPENG_HU] : [type];
  return typesOfHands.flat().some((declaredType) => acceptedTypes.includes(declaredType));
}
