/** What fields are when they are missing. A record in a list stands for each one in it. */
export interface Blank {
  readonly [field: string]: number | string | readonly [] | readonly [Blank] | Blank;
}

/** Fields that are 0 when they are missing, by their names. */
export const zeros = (names: string): Record<string, number> =>
  Object.fromEntries(names.match(/\w+/g)!.map((name) => [name, 0]));

/** Puts in what a server leaves out because it is 0 or empty. */
export function fillIn<T>(message: T, blank: Blank): T {
  const record = message as Record<string, any>;
  for (const [field, value] of Object.entries(blank)) {
    if (Array.isArray(value)) {
      record[field] ??= [];
      for (const one of value.length ? record[field] : []) fillIn(one, value[0]);
    } else if (typeof value === 'object') {
      record[field] ??= {};
      fillIn(record[field], value as Blank);
    } else record[field] ??= value;
  }
  return message;
}
