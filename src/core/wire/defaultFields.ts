/**
 * Default values for missing fields of a message. Defaults in square brackets apply to every entry of a list, or of a
 * record with arbitrary keys.
 */
export type DefaultFields = { readonly [field: string]: number | string | DefaultFields } | readonly DefaultFields[];

/** Creates a default of 0 for each of the named fields. */
export const zeroDefaults = (names: string): Record<string, number> =>
  Object.fromEntries(names.match(/\w+/g)!.map((name) => [name, 0]));

/**
 * Fills in the fields that a server leaves out because they are 0 or empty. Missing records stay missing, unless their
 * default is an empty record.
 */
export function addMissingFields<T>(message: T, defaults: DefaultFields): T {
  const record = message as Record<string, any>;

  if (isList(defaults)) {
    const [entryDefaults] = defaults;
    if (!entryDefaults) return message;

    for (const entry of Object.values(record)) {
      if (entry) addMissingFields(entry, entryDefaults);
    }
    return message;
  }

  for (const [field, fieldDefaults] of Object.entries(defaults)) {
    if (typeof fieldDefaults !== 'object') {
      record[field] ??= fieldDefaults;
    } else if (record[field]) {
      addMissingFields(record[field], fieldDefaults);
    } else if (isList(fieldDefaults)) {
      record[field] ??= [];
    } else {
      const isEmptyRecord = Object.keys(fieldDefaults).length === 0;
      if (isEmptyRecord) record[field] ??= {};
    }
  }

  return message;
}

const isList = (defaults: DefaultFields): defaults is readonly DefaultFields[] => Array.isArray(defaults);
