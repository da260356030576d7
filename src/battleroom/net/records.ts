/** The kinds of values in a record: numbers, booleans, texts, lists and other records. */
export const [int, bool, text] = ['int', 'bool', 'text'] as const;
export const list = <const Item extends Kind>(item: Item) => ({ list: item }) as const;

type Kind = typeof int | typeof bool | typeof text | Fields;

/** The fields of a record, which are numbered from 1 in this order. */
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

interface Field {
  name: string;
  id: number;
  type: Kind;
  isList: boolean;
}

const toFields = (record: Fields): Field[] =>
  Object.entries(record).map(([name, kind], index) => {
    const isList = typeof kind === 'object' && 'list' in kind;
    return { name, id: index + 1, type: (isList ? kind.list : kind) as Kind, isList };
  });

/** How the value of a field is encoded. Each field starts with its tag, which combines its id and this encoding. */
const [NUMBER, EIGHT_BYTES, BYTES] = [0, 1, 2];
const tagOf = (id: number, encoding: number) => 8 * id + encoding;
const utf8 = { encoder: new TextEncoder(), decoder: new TextDecoder() };

const isNumeric = ({ type }: Field) => type === int || type === bool;

/** Encodes a record. Empty fields are left out. */
export function encode<const Record extends Fields>(fields: Record, record: Draft<Record>): Uint8Array {
  const output: number[] = [];
  for (const field of toFields(fields)) {
    const value = (record as any)[field.name];
    const isEmpty = field.isList ? !value?.length : !value;
    if (!isEmpty) writeField(output, field, value);
  }
  return Uint8Array.from(output);
}

function writeField(output: number[], field: Field, value: any): void {
  const { id, type, isList } = field;

  if (!isNumeric(field)) {
    // The texts or records in a list are written one by one, each with the field's tag.
    const items = isList ? value : [value];
    for (const item of items) writeBytes(output, id, bytesOf(type, item));
    return;
  }

  if (isList) {
    // The numbers in a list share one tag.
    writeBytes(output, id, packNumbers(value));
    return;
  }

  writeNumber(output, tagOf(id, NUMBER));
  writeNumber(output, value);
}

function writeBytes(output: number[], fieldId: number, bytes: Iterable<number> & { length: number }): void {
  writeNumber(output, tagOf(fieldId, BYTES));
  writeNumber(output, bytes.length);
  output.push(...bytes);
}

const bytesOf = (type: Kind, value: any) =>
  type === text ? utf8.encoder.encode(value) : encode(type as Fields, value);

function packNumbers(values: readonly number[]): number[] {
  const output: number[] = [];
  for (const value of values) writeNumber(output, value);
  return output;
}

/**
 * Writes a number with seven bits per byte, the lowest first. The eighth bit (128) is set if another byte follows.
 * Negative numbers take ten bytes.
 */
function writeNumber(output: number[], value: number | boolean): void {
  let rest = BigInt.asUintN(64, BigInt(value));
  while (rest > 127n) {
    const lowestBits = Number(rest & 127n);
    output.push(lowestBits | 128);
    rest >>= 7n;
  }
  output.push(Number(rest));
}

/** Reads an encoded record from the beginning to the end. */
class Reader {
  private position = 0;

  constructor(private readonly bytes: Uint8Array) {}

  get isDone(): boolean {
    return this.position >= this.bytes.length;
  }

  /** Reads a number that `writeNumber` has written. */
  readNumber(): number {
    let value = 0n;
    for (let shift = 0n; shift < 64n; shift += 7n) {
      const byte = this.readBytes(1)[0]!;
      value |= BigInt(byte & 127) << shift;
      const isLastByte = byte < 128;
      if (isLastByte) return Number(BigInt.asIntN(64, value));
    }

    throw new Error('a number without an end');
  }

  readBytes(length: number): Uint8Array {
    const end = this.position + length;
    if (length < 0 || end > this.bytes.length) throw new Error('a record ends too early');
    const part = this.bytes.subarray(this.position, end);
    this.position = end;
    return part;
  }
}

const EMPTY_VALUES = { int: 0, bool: false, text: '' };
const emptyValue = ({ type, isList }: Field) => {
  if (isList) return [];
  return typeof type === 'string' ? EMPTY_VALUES[type] : null;
};

/** Decodes a record. Fields that `layout` doesn't describe are skipped. */
export function decode<const Record extends Fields>(layout: Record, bytes: Uint8Array): Content<Record> {
  const fields = toFields(layout);
  const record: any = {};
  for (const field of fields) record[field.name] = emptyValue(field);

  const reader = new Reader(bytes);
  while (!reader.isDone) {
    // The reverse of `tagOf`.
    const tag = reader.readNumber();
    const fieldId = tag >> 3;
    const encoding = tag & 7;
    const content = readContent(reader, encoding);

    const field = fields.find(({ id }) => id === fieldId);
    if (!field || content === null) continue;

    const values = valuesOf(field, content);
    if (field.isList) record[field.name].push(...values);
    else if (values.length) record[field.name] = values.at(-1);
  }

  return record;
}

/**
 * Reads the content of the next field, which is a number or consists of bytes. Returns null for encodings that the
 * messages don't use, after skipping the content.
 */
function readContent(reader: Reader, encoding: number): number | Uint8Array | null {
  if (encoding === NUMBER) return reader.readNumber();
  if (encoding === BYTES) {
    const length = reader.readNumber();
    return reader.readBytes(length);
  }

  reader.readBytes(encoding === EIGHT_BYTES ? 8 : 4);
  return null;
}

/** Converts the content of a field to its values. Only the numbers in a list can be several values. */
function valuesOf(field: Field, content: number | Uint8Array): unknown[] {
  const { type } = field;
  if (typeof content === 'number') return [type === bool ? content !== 0 : content];
  if (isNumeric(field)) return unpackNumbers(content);
  return [type === text ? utf8.decoder.decode(content) : decode(type as Fields, content)];
}

function unpackNumbers(bytes: Uint8Array): number[] {
  const reader = new Reader(bytes);
  const values: number[] = [];
  while (!reader.isDone) values.push(reader.readNumber());
  return values;
}
