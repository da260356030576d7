import { faceOf, isHonour, isWild, kindOf, mjxxl_pai_type } from './tiles.ts';

type Values = readonly number[];

/** Sorts tiles by value, so that wild ones come last. */
const inOrder = (values: Values): number[] => [...values].sort((a, b) => a - b);

const withoutWild = (values: Values): number[] => inOrder(values).filter((value) => !isWild(value));
const areEqual = ([first, ...others]: Values): boolean => others.every((value) => value === first);
const hasOneWildAtMost = (values: Values): boolean => values.filter(isWild).length <= 1;

export const isPair = (values: Values): boolean =>
  values.length === 2 && hasOneWildAtMost(values) && areEqual(withoutWild(values));

export const isTriplet = (values: Values): boolean =>
  values.length === 3 && hasOneWildAtMost(values) && areEqual(withoutWild(values));

/** The values of different suits are never adjacent, so a run can't extend over two suits. */
export function isRun(values: Values): boolean {
  if (values.length !== 3 || !hasOneWildAtMost(values) || values.some(isHonour)) return false;
  const [a, b, c] = withoutWild(values) as [number, number, number?];
  return c === undefined ? b - a === 1 || b - a === 2 : b - a === 1 && c - b === 1;
}

/** Whether the tiles form a set that can be taken. It may contain one wild tile. */
export const isSet = (values: Values): boolean => isPair(values) || isTriplet(values) || isRun(values);

/**
 * Number of the first tile in the run that two adjacent tiles form with a wild tile, indexed by the lower tile's
 * number.
 */
const RUN_STARTS = [0, 1, 1, 3, 4, 4, 6, 7, 7];

/** Returns a set as displayed and counted, with the wild tile replaced by the tile it stands for. */
export function displayOf(values: Values): number[] {
  const plainValues = withoutWild(values);
  if (plainValues.length === values.length) return plainValues;
  const [a, b] = plainValues as [number, number];
  if (!isRun(values)) return values.map(() => a);
  const first = b - a === 2 ? a : a - faceOf(a) + RUN_STARTS[faceOf(a)]!;
  return [first, first + 1, first + 2];
}

/** Returns the position of the wild tile in the displayed set, or -1 without one. */
export function wildAt(values: Values): number {
  if (!values.some(isWild)) return -1;
  const display = displayOf(values);
  return display[0] === display[1] ? display.length - 1 : display.findIndex((value) => !values.includes(value));
}

export function kindOfSet(values: Values): number {
  const [first] = withoutWild(values);
  return first === undefined ? mjxxl_pai_type.none : kindOf(first);
}
