import { ByteBuffer } from '../../core/wire/ByteBuffer.ts';

/** A single value in the body of a table message, usually a number or a text. */
export interface Field<T> {
  /** The value that is used if the sender doesn't provide one. */
  readonly none: T;
  read(from: ByteBuffer): T;
  write(to: ByteBuffer, value: T): void;
}

/** A list. Its length is the number right before it, or the field named in `count`. */
export interface List<Item> {
  readonly item: Item;
  readonly count?: string;
}

/** The fields of a message body, in the order in which they are sent. */
export type Layout = { readonly [name: string]: Field<any> | List<any> };

type ValueOf<F> =
  F extends Field<infer T> ? T : F extends List<infer Item> ? (Item extends Field<infer T> ? T : Body<Item>)[] : never;

/** The type of a body decoded with a layout. */
export type Body<L> = { -readonly [Name in keyof L]: ValueOf<L[Name]> };

type DraftOf<F> =
  F extends Field<infer T>
    ? T
    : F extends List<infer Item>
      ? readonly (Item extends Field<infer T> ? T : Draft<Item>)[]
      : never;

/**
 * The values that a sender passes in. The lengths of lists are filled in automatically, and missing values become 0 or
 * empty.
 */
export type Draft<L> = { [Name in keyof L]?: DraftOf<L[Name]> };

function numberField(
  read: (from: ByteBuffer) => number,
  write: (to: ByteBuffer, value: number) => void,
): Field<number> {
  return { none: 0, read, write };
}

export const i8 = numberField(
  (from) => from.readInt8(),
  (to, value) => to.writeInt8(value),
);
export const u8 = numberField(
  (from) => from.readUInt8(),
  (to, value) => to.writeUInt8(value),
);
export const i16 = numberField(
  (from) => from.readInt16(),
  (to, value) => to.writeInt16(value),
);
export const i32 = numberField(
  (from) => from.readInt32(),
  (to, value) => to.writeInt32(value),
);
export const u32 = numberField(
  (from) => from.readUInt32(),
  (to, value) => to.writeUInt32(value),
);
export const i64 = numberField(
  (from) => from.readInt64(),
  (to, value) => to.writeInt64(value),
);
export const str: Field<string> = {
  none: '',
  read: (from) => from.readString(),
  write: (to, value) => to.writeString(value),
};

/** An optional field at the end of a message, which not every server sends. */
export const optionalField = <T>(field: Field<T>): Field<T> => ({
  ...field,
  read: (from) => (from.getPos() < from.getAlllen() ? field.read(from) : field.none),
});

export const list = <Item>(item: Item, count?: string): List<Item> => ({ item, count });

const isField = (part: object): part is Field<any> => 'read' in part;

/** Returns the name of the field that contains the length of a list. By default, it is the field before the list. */
function lengthFieldOf(layout: Layout, listName: string): string {
  const names = Object.keys(layout);
  const previousName = names[names.indexOf(listName) - 1]!;
  return (layout[listName] as List<unknown>).count ?? previousName;
}

export function readBody<L extends Layout>(layout: L, from: ByteBuffer): Body<L> {
  const body: Record<string, any> = {};
  for (const name in layout) {
    const part = layout[name]!;
    body[name] = isField(part) ? part.read(from) : readItems(part.item, body[lengthFieldOf(layout, name)], from);
  }

  return body as Body<L>;
}

function readItems(item: Field<unknown> | Layout, length: number, from: ByteBuffer): unknown[] {
  const items: unknown[] = [];
  while (items.length < length) items.push(isField(item) ? item.read(from) : readBody(item, from));
  return items;
}

function writeBody<L extends Layout>(layout: L, draft: Draft<L>, to: ByteBuffer): void {
  const values = draft as Record<string, any>;
  const lengths = listLengths(layout, values);

  for (const name in layout) {
    const part = layout[name]!;
    if (isField(part)) part.write(to, lengths[name] ?? values[name] ?? part.none);
    else writeItems(part.item, values[name] ?? [], to);
  }
}

/** Returns the lengths of all lists, by the names of the fields in which they are sent. */
function listLengths(layout: Layout, lists: Record<string, any>): Record<string, number> {
  const lengths: Record<string, number> = {};
  for (const name in layout) {
    if (isField(layout[name]!)) continue;
    // Two lists can share a field. The first one counts, because senders may leave out the second.
    lengths[lengthFieldOf(layout, name)] ??= lists[name]?.length ?? 0;
  }

  return lengths;
}

function writeItems(item: Field<any> | Layout, values: Iterable<any>, to: ByteBuffer): void {
  for (const value of values) {
    if (isField(item)) item.write(to, value);
    else writeBody(item, value, to);
  }
}

export function encodeBody<L extends Layout>(layout: L, draft: Draft<L>): Uint8Array {
  const buffer = new ByteBuffer();
  writeBody(layout, draft, buffer);
  return buffer.getData();
}
