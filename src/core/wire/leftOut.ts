/** What the fields of a message are when they are missing; a list says it of each entry, whether they go by place or by key. */
export type Blank = { readonly [field: string]: number | string | Blank } | readonly Blank[];

/** Fields that are 0 when they are missing, by their names. */
export const zeros = (names: string): Record<string, number> =>
  Object.fromEntries(names.match(/\w+/g)!.map((name) => [name, 0]));

/** Puts in what a server leaves out because it is 0 or empty. A record of which fields are told stays missing. */
export function fillIn<T>(message: T, blank: Blank): T {
  const record = message as Record<string, any>;
  if (Array.isArray(blank)) {
    for (const one of blank.length ? Object.values(record) : []) if (one) fillIn(one, blank[0]);
    return message;
  }
  for (const [field, value] of Object.entries(blank)) {
    if (typeof value !== 'object') {
      record[field] ??= value;
      continue;
    }
    if (Array.isArray(value)) record[field] ??= [];
    else if (!Object.keys(value).length) record[field] ??= {};
    if (record[field]) fillIn(record[field], value);
  }
  return message;
}
