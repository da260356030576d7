import { faceOf, isHonour, isWild, kindOf, mjxxl_pai_type } from './tiles.ts';

type Values = readonly number[];

/** Sorts tiles by value, so that wild ones come last. */
const sortValues = (values: Values): number[] => [...values].sort((a, b) => a - b);

const withoutWild = (values: Values): number[] => sortValues(values).filter((value) => !isWild(value));
const areEqual = ([first, ...others]: Values): boolean => others.every((value) => value === first);
const hasAtMostOneWild = (values: Values): boolean => values.filter(isWild).length <= 1;

export const isPair = (values: Values): boolean =>
  values.length === 2 && hasAtMostOneWild(values) && areEqual(withoutWild(values));

export const isTriplet = (values: Values): boolean =>
  values.length === 3 && hasAtMostOneWild(values) && areEqual(withoutWild(values));

/**
 * Values of different suits differ by at least three, so a run (three consecutive tiles) can't extend over two suits.
 */
export function isRun(values: Values): boolean {
  if (values.length !== 3 || !hasAtMostOneWild(values) || values.some(isHonour)) return false;
  const [lowest, middle, highest] = withoutWild(values) as [number, number, number?];
  if (highest !== undefined) return middle === lowest + 1 && highest === middle + 1;
  // The wild tile can extend two adjacent tiles or fill the gap between two others.
  return middle === lowest + 1 || middle === lowest + 2;
}

/** Whether the tiles form a set that can be taken. It may contain one wild tile. */
export const isSet = (values: Values): boolean => isPair(values) || isTriplet(values) || isRun(values);

/**
 * The number with which the run starts when a wild tile completes two adjacent tiles. The index is the number on the
 * lower tile: for example, 2 and 3 become 1-2-3.
 */
const RUN_STARTS = [0, 1, 1, 3, 4, 4, 6, 7, 7];

/** Returns a set as displayed and counted, with the wild tile replaced by the tile it stands for. */
export function shownValuesOf(values: Values): number[] {
  const plainValues = withoutWild(values);
  const hasWild = plainValues.length < values.length;
  if (!hasWild) return plainValues;

  // In a pair or triplet, the wild tile equals the others.
  const [lower, higher] = plainValues as [number, number];
  if (!isRun(values)) return values.map(() => lower);

  // In a run, the wild tile fills the gap between the others.
  const hasGap = higher === lower + 2;
  if (hasGap) return [lower, lower + 1, higher];

  // Without a gap, it comes before or after them.
  const lowerNumber = faceOf(lower);
  const first = lower + RUN_STARTS[lowerNumber]! - lowerNumber;
  return [first, first + 1, first + 2];
}

/** Returns the position of the wild tile in the displayed set, or -1 if there is none. */
export function wildIndexOf(values: Values): number {
  if (!values.some(isWild)) return -1;
  const shownValues = shownValuesOf(values);
  const areAllEqual = shownValues[0] === shownValues[1];
  return areAllEqual ? shownValues.length - 1 : shownValues.findIndex((value) => !values.includes(value));
}

/** Returns the kind that all tiles of a set share, apart from a wild one. */
export function kindOfSet(values: Values): number {
  const [first] = withoutWild(values);
  return first === undefined ? mjxxl_pai_type.none : kindOf(first);
}
