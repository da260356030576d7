import { type Field, records } from './schema.ts';

/** How the value of a field is encoded. */
const [NUMBER, EIGHT_BYTES, BYTES] = [0, 1, 2];
const utf8 = { encoder: new TextEncoder(), decoder: new TextDecoder() };

const isNumeric = ({ type }: Field) => type === 'number' || type === 'boolean';

/** Encodes a record. Empty fields are left out. */
export function encode(name: string, record: any): Uint8Array {
  const output: number[] = [];
  for (const field of records[name]!) {
    const value = record[field.name];
    if (field.isList ? value?.length : value) writeField(output, field, value);
  }
  return Uint8Array.from(output);
}

function writeField(output: number[], field: Field, value: any): void {
  const { id, type, isList } = field;
  if (isNumeric(field) && !isList) {
    writeNumber(output, 8 * id + NUMBER);
    writeNumber(output, value);
    return;
  }
  const parts = isNumeric(field)
    ? [packNumbers(value)]
    : (isList ? value : [value]).map((item: any) => bytesOf(type, item));
  for (const part of parts) {
    writeNumber(output, 8 * id + BYTES);
    writeNumber(output, part.length);
    output.push(...part);
  }
}

const bytesOf = (type: string, value: any) => (type === 'text' ? utf8.encoder.encode(value) : encode(type, value));

function packNumbers(values: readonly number[]): number[] {
  const output: number[] = [];
  for (const value of values) writeNumber(output, value);
  return output;
}

/** Writes a number with seven bits per byte, the lowest first. Negative numbers take ten bytes. */
function writeNumber(output: number[], value: number | boolean): void {
  let rest = BigInt.asUintN(64, BigInt(value));
  for (; rest > 127n; rest >>= 7n) output.push(Number(rest & 127n) | 128);
  output.push(Number(rest));
}

class Reader {
  private at = 0;

  constructor(private readonly bytes: Uint8Array) {}

  get isDone(): boolean {
    return this.at >= this.bytes.length;
  }

  number(): number {
    let value = 0n;
    for (let shift = 0n; shift < 64n; shift += 7n) {
      const [byte] = this.take(1);
      value |= BigInt(byte! & 127) << shift;
      if (byte! < 128) return Number(BigInt.asIntN(64, value));
    }
    throw new Error('a number without an end');
  }

  take(length = this.number()): Uint8Array {
    const end = this.at + length;
    if (length < 0 || end > this.bytes.length) throw new Error('a record ends too early');
    const part = this.bytes.subarray(this.at, end);
    this.at = end;
    return part;
  }
}

const EMPTY_VALUES: Record<string, number | boolean | string | undefined> = { number: 0, boolean: false, text: '' };

/** The result has every field: those that were not sent are empty, and records that were not sent are null. */
export function decode(name: string, bytes: Uint8Array): any {
  const fields = records[name]!;
  const record: any = Object.fromEntries(
    fields.map((field) => [field.name, field.isList ? [] : (EMPTY_VALUES[field.type] ?? null)]),
  );
  const reader = new Reader(bytes);
  while (!reader.isDone) {
    const tag = reader.number();
    const field = fields.find(({ id }) => id === tag >> 3);
    const values = readValues(reader, tag & 7, field);
    if (!field || !values.length) continue;
    if (field.isList) record[field.name].push(...values);
    else record[field.name] = values.at(-1);
  }
  return record;
}

function readValues(reader: Reader, encoding: number, field: Field | undefined): unknown[] {
  if (encoding === NUMBER) {
    const value = reader.number();
    return [field?.type === 'boolean' ? value !== 0 : value];
  }
  const part = encoding === BYTES ? reader.take() : reader.take(encoding === EIGHT_BYTES ? 8 : 4);
  if (!field || encoding !== BYTES) return [];
  if (!isNumeric(field)) return [field.type === 'text' ? utf8.decoder.decode(part) : decode(field.type, part)];
  const values: number[] = [];
  for (const numbers = new Reader(part); !numbers.isDone; ) values.push(numbers.number());
  return values;
}
