import type { Description } from '../src/core/wire/fieldKinds.ts';

/** The maximum length of texts and of lists, unless the description says otherwise. */
const MAX_TEXT = 1000;
const MAX_LIST = 1000;

type Check = (value: unknown, max: number) => boolean;

const isInt: Check = (value, max) =>
  Number.isSafeInteger(value) && (!max || ((value as number) >= 0 && (value as number) <= max));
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
 * Returns the described fields of a received record and leaves out all others. Throws an error that names the field
 * which doesn't match.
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

function checkValue(name: string, kind: Description[string], value: unknown): unknown {
  if (typeof kind !== 'string') {
    if (!Array.isArray(kind)) return checkFields(kind as Description, value);
    if (Array.isArray(value) && value.length <= MAX_LIST) return value.map((one) => checkFields(kind[0], one));
  } else {
    const [, one = '', max, list] = kind.match(/^(\w+)(?:\((\d+)\))?(\[\])?/) ?? [];
    const isValid = (single: unknown) => CHECKS[one]!(single, Number(max ?? 0));
    if (list ? Array.isArray(value) && value.length <= MAX_LIST && value.every(isValid) : isValid(value)) return value;
  }
  throw new TypeError(`${name} is no ${JSON.stringify(kind)}`);
}
