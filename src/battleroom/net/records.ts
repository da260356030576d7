/** The kinds of values in a record: numbers, booleans, texts, lists and other records. */
export const [int, bool, text] = ['int', 'bool', 'text'] as const;
export const list = <const Item extends Kind>(item: Item) => ({ list: item }) as const;

type Kind = typeof int | typeof bool | typeof text | Fields;

/** The fields of a record. */
export interface Fields {
  readonly [name: string]: Kind | { readonly list: Kind };
}

type ValueOf<Item> = Item extends typeof int
  ? number
  : Item extends typeof bool
    ? boolean
    : Item extends typeof text
      ? string
      : Content<Item>;

/**
 * A received record. It has every field: those that were not sent are empty, and records that were not sent are null.
 */
export type Content<Record> = {
  -readonly [Name in keyof Record]: Record[Name] extends { readonly list: infer Item }
    ? ValueOf<Item>[]
    : Record[Name] extends string
      ? ValueOf<Record[Name]>
      : Content<Record[Name]> | null;
};

/** A record to be sent. Fields can be left out if they are empty. */
export type Draft<Record> = {
  readonly [Name in keyof Record]?: Record[Name] extends { readonly list: infer Item }
    ? readonly (Item extends string ? ValueOf<Item> : Draft<Item>)[]
    : Record[Name] extends string
      ? ValueOf<Record[Name]>
      : Draft<Record[Name]> | null;
};

/** Converts values that a server may send as another type, such as numbers as text. Empty texts become 0 or false. */
const CONVERT = { int: Number, bool: Boolean, text: String };

/** Adds the fields that a record leaves out. */
export function complete<const Record extends Fields>(fields: Record, draft: Draft<Record>): Content<Record> {
  const values = Object.entries(fields).map(([name, kind]) => [name, completeValue(kind, draft[name])]);
  return Object.fromEntries(values);
}

function completeValue(kind: Fields[string], value: any): unknown {
  if (typeof kind === 'string') return CONVERT[kind](value ?? '');
  if ('list' in kind) return (value ?? []).map((item: any) => completeValue(kind.list, item));
  return value ? complete(kind, value) : null;
}
