/**
 * Default values for fields of `Message` that a server may leave out. Defaults in square brackets apply to every entry
 * of a list, or of a record with arbitrary keys. Constants need this type, too, so that the compiler reports defaults
 * for fields that don't exist.
 */
export type DefaultsOf<Message> = { readonly [Field in keyof Message]?: DefaultsOf<Message[Field]> };

/**
 * Fills in the fields that a server leaves out because they are 0 or empty. Missing records stay missing, unless their
 * default is an empty record.
 */
export function addMissingFields<T>(message: T, defaults: object): T {
  const record = message as Record<string, any>;

  if (Array.isArray(defaults)) {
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
    } else if (Array.isArray(fieldDefaults)) {
      record[field] ??= [];
    } else {
      const isEmptyRecord = Object.keys(fieldDefaults).length === 0;
      if (isEmptyRecord) record[field] ??= {};
    }
  }

  return message;
}
