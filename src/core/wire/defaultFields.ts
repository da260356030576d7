/**
 * Default values for missing fields of a message. Defaults inside a list apply to each entry of an array, or of a
 * record with any keys.
 */
export type DefaultFields = { readonly [field: string]: number | string | DefaultFields } | readonly DefaultFields[];

/** Creates a default of 0 for each of the named fields. */
export const zeroDefaults = (names: string): Record<string, number> =>
  Object.fromEntries(names.match(/\w+/g)!.map((name) => [name, 0]));

/**
 * Fills in the fields that a server leaves out because they are 0 or empty. A missing record isn't created if there are
 * defaults for its fields.
 */
export function addMissingFields<T>(message: T, defaults: DefaultFields): T {
  const record = message as Record<string, any>;
  if (Array.isArray(defaults)) {
    for (const entry of defaults.length ? Object.values(record) : []) if (entry) addMissingFields(entry, defaults[0]);
    return message;
  }
  for (const [field, value] of Object.entries(defaults)) {
    if (typeof value !== 'object') {
      record[field] ??= value;
      continue;
    }
    if (Array.isArray(value)) record[field] ??= [];
    else if (!Object.keys(value).length) record[field] ??= {};
    if (record[field]) addMissingFields(record[field], value);
  }
  return message;
}
