import type { Description } from '../src/core/wire/fieldKinds.ts';

/**
 * Maximum number of characters in a text and of entries in a list. For a text, the description of the request can set
 * another maximum.
 */
const MAX_TEXT = 1000;
const MAX_LIST = 1000;

/**
 * Checks a single value. `max` is the highest allowed integer or the maximum length of a text; 0 if the description of
 * the request sets none.
 */
type Check = (value: unknown, max: number) => boolean;

const isInt: Check = (value, max) => {
  if (!Number.isSafeInteger(value)) return false;
  return !max || ((value as number) >= 0 && (value as number) <= max);
};
const isText: Check = (value, max) => typeof value === 'string' && value.length <= (max || MAX_TEXT);
const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const CHECKS: Record<string, Check> = {
  int: isInt,
  number: Number.isFinite,
  text: isText,
  words: isText,
  texts: (value) => {
    if (!isRecord(value)) return false;
    const entries = Object.entries(value);
    return entries.length <= MAX_LIST && entries.flat().every((text) => isText(text, 0));
  },
  any: () => true,
};

/**
 * Returns the described fields of a received record and leaves out all others. Throws an error if a required field is
 * missing or a value doesn't match.
 */
export function checkFields(description: Description, received: unknown): Record<string, unknown> {
  if (!isRecord(received)) throw new TypeError('no record');

  const fields: Record<string, unknown> = {};
  for (const [name, kind] of Object.entries(description)) {
    const value = Object.hasOwn(received, name) ? received[name] : null;
    // JSON turns NaN into null, so null counts as missing.
    if (value !== null) fields[name] = checkValue(name, kind, value);
    else if (typeof kind !== 'string' || !kind.endsWith('?')) throw new TypeError(`${name} is missing`);
  }

  return fields;
}

const isAllowedList = (value: unknown): value is unknown[] => Array.isArray(value) && value.length <= MAX_LIST;

/** Checks a value of a simple kind: a type, perhaps its maximum, and `[]` for a list. Example: `text(40)[]`. */
function isOfKind(kind: string, value: unknown): boolean {
  const [, type = '', max = '0', listMark] = kind.match(/^(\w+)(?:\((\d+)\))?(\[\])?/) ?? [];
  const isValid = (single: unknown) => CHECKS[type]!(single, Number(max));
  return listMark ? isAllowedList(value) && value.every(isValid) : isValid(value);
}

/** Returns the checked value of a field. Throws an error if it doesn't match the description. */
function checkValue(name: string, kind: Description[string], value: unknown): unknown {
  const mismatch = () => new TypeError(`${name} is no ${JSON.stringify(kind)}`);

  if (typeof kind === 'string') {
    if (!isOfKind(kind, value)) throw mismatch();
    return value;
  }

  // A list of records. Its description is a list, too, whose only entry describes each record.
  if (Array.isArray(kind)) {
    if (!isAllowedList(value)) throw mismatch();
    return value.map((record) => checkFields(kind[0], record));
  }

  return checkFields(kind as Description, value);
}
