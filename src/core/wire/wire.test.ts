/*
 * Pins the wire format to literal bytes, so that a matching mistake in an encoder and its decoder
 * can't go unnoticed, as it could if values were only converted there and back. The tests go from
 * single numbers and strings in a byte buffer to UTF-8 texts, whole frames, percent-encoded names
 * and the signature of HTTP requests. Expected bytes are written in hexadecimal, and two small
 * helpers convert between that and byte arrays.
 */
import { createHash } from 'node:crypto';
import { describe, expect, test, vi } from 'vitest';
import { log } from '../../engine/log.ts';
import { ByteBuffer } from './ByteBuffer.ts';
import { packFrame, xorBytes } from './frame.ts';
import { textToSign } from './httpApi.ts';
import { MessageHead } from './MessageHead.ts';
import { MessageEmpty } from './messages.ts';
import { changeTexts, escapeText, PERCENT_TEXTS, unescapeText } from './percentTexts.ts';
import { utf8Api } from './UTF8Api.ts';

const hex = (bytes: ArrayLike<number> | undefined) => Buffer.from(Array.from(bytes ?? [])).toString('hex');
const bytes = (text: string) => Uint8Array.from(Buffer.from(text, 'hex'));

describe('byte buffer', () => {
  // Each row has the expected bytes, a write, a read and the value read. Some rows read with the
  // other signedness: 200 is written as c8 and read as -56. Strings start with a little-endian
  // 16-bit length that counts bytes, not characters, so '€' starts with 0300.
  test.each<[string, (buffer: ByteBuffer) => void, (buffer: ByteBuffer) => unknown, unknown]>([
    ['c8', (b) => b.writeInt8(200), (b) => b.readInt8(), -56],
    ['c8', (b) => b.writeUInt8(-56), (b) => b.readUInt8(), 200],
    ['feff', (b) => b.writeInt16(-2), (b) => b.readUInt16(), 65534],
    ['ffffffff', (b) => b.writeUInt32(4294967295), (b) => b.readInt32(), -1],
    ['ffffffffffffffff', (b) => b.writeInt64(-1), (b) => b.readInt64(), -1],
    ['feffffffffffffff', (b) => b.writeInt64(-2), (b) => b.readInt64(), -2],
    ['0000000001000000', (b) => b.writeInt64(4294967296), (b) => b.readInt64(), 4294967296],
    ['01000000feffffff', (b) => b.writeInt64(-8589934591), (b) => b.readInt64(), -8589934591],
    ['0068e5cf8b010000', (b) => b.writeInt64(1700000000000.6), (b) => b.readInt64(), 1700000000000],
    ['0000', (b) => b.writeString(''), (b) => b.readString(), ''],
    ['', (b) => b.writeString('', false), (b) => b.getPos(), 0],
    ['0300e282ac', (b) => b.writeString('€'), (b) => b.readString(0), '€'],
    ['6162e4bda0', (b) => b.writeString('ab你', false), (b) => b.readString(5), 'ab你'],
    ['0102ff', (b) => b.writeArray([1, 2, 255]), (b) => b.readArray(3), [1, 2, 255]],
  ])('%s', (expected, write, read, value) => {
    const buffer = new ByteBuffer();
    write(buffer);
    expect(hex(buffer.getData())).toBe(expected);
    // Writing and reading share one cursor, so without this the read would start after the written
    // bytes.
    buffer.setPos(0);
    expect(read(buffer)).toEqual(value);
  });

  test('uses only the part of the memory that it was given', () => {
    const memory = new Uint8Array(8);
    // The view starts at offset 2 of its memory. A buffer that ignored this offset would overwrite
    // the first bytes.
    const buffer = new ByteBuffer(memory.subarray(2, 6));
    buffer.writeInt32(0x04030201);
    expect(hex(memory)).toBe('0000010203040000');
    expect(buffer.getAlllen()).toBe(4);
  });

  test('throws if a value does not fit, and leaves the cursor where it was', () => {
    const buffer = new ByteBuffer(bytes('0500616263'));
    expect(() => new ByteBuffer(undefined, 3).writeInt32(1)).toThrow(RangeError);
    expect(() => new ByteBuffer(bytes('ffff6162')).readString()).toThrow(RangeError);
    // The buffer has room for this text, so the error comes from its length: 32768 is one more
    // than a signed 16-bit number can hold.
    expect(() => new ByteBuffer(undefined, 40000).writeString('a'.repeat(32768))).toThrow(RangeError);
    expect(() => buffer.readInt64()).toThrow(RangeError);
    expect(buffer.getPos()).toBe(0);
    // The prefix announces five bytes, but only three follow.
    expect(() => buffer.readString()).toThrow(RangeError);

    const write = vi.spyOn(log, 'write').mockReturnValue();
    // Unlike the other reads, this one logs an error and returns undefined instead of throwing.
    expect(buffer.readArray(9)).toBeUndefined();
    expect(write).toHaveBeenCalledWith('error', ['readArray error']);
    write.mockRestore();
  });
});

// Each 16-bit unit is encoded separately, so an emoji becomes two sequences of three bytes instead
// of the standard four bytes. This also lets half a surrogate pair survive the round trip.
test.each([
  ['A\u0000é€', '4100c3a9e282ac'],
  ['😀', 'eda0bdedb880'],
  ['\ud83d!', 'eda0bd21'],
  ['很长'.repeat(5000), 'e5be88e995bf'.repeat(5000)],
])('converts text %# to bytes and back', (text, expected) => {
  expect(hex(utf8Api.encodeUtf8(text))).toBe(expected);
  expect(utf8Api.decodeUtf8(bytes(expected))).toBe(text);
});

// The decoder is lenient: it accepts standard four-byte sequences, drops stray bytes, counts a
// missing last byte as zero bits (e282 gives U+2080), and replaces code points above the Unicode
// range.
test.each([
  ['f09f9880', '😀'],
  ['4180ff42', 'AB'],
  ['e282', '\u2080'],
  ['f7bfbfbf', '\ufffd'],
])('decodes bytes that the encoder never produces: %s', (given, text) => {
  expect(utf8Api.decodeUtf8(bytes(given))).toBe(text);
});

describe('frames', () => {
  const head = (fields: Partial<MessageHead>) =>
    Object.assign(new MessageHead(), { TM: 1, RT: 1, Uid: 500001, Token: 123456789, SendTime: 1700000000000 }, fields);

  // The check byte, at offset 50, is the low byte of a sum over header fields and the body length.
  // In the second frame, the low bytes add up to 1 + 1 + 3 + 33 + 21 + 3 + 6 + 4 = 72, or 48 in
  // hexadecimal, and the body's 0f becomes 0f XOR 48 = 47.
  test.each([
    [
      head({ Id: 1, CallbackId: 1, Key: 500001, FuncId: 100001 }),
      utf8Api.encodeUtf8('{"__funcID":0,"apk_id":201,"ver":1,"acctype":"guest","ipv4":""}'),
      '24010100010000000000000021a1070015cd5b070100000021a10700000000000068e5cf8b010000a18601003f00000000003b24',
      '401964645d4e5558',
    ],
    [
      head({ Id: 3, CallbackId: 3, FuncId: 6 }),
      bytes('0f000000'),
      '24010100030000000000000021a1070015cd5b070300000000000000000000000068e5cf8b010000060000000400000000004824',
      '47484848',
    ],
  ])('encoding and decoding a frame returns the same header and body', (given, body, expectedHead, expectedBody) => {
    const frame = packFrame(given, body);
    expect(hex(frame.subarray(0, 52))).toBe(expectedHead);
    expect(hex(frame.subarray(52, 60))).toBe(expectedBody);

    const read = new MessageHead();
    read.decode(frame);
    expect(read).toEqual(given);
    // The header isn't masked, so it can be decoded first to get the check byte that unmasks the
    // body.
    expect(xorBytes(frame, read.Check, read.headSize).subarray(52)).toEqual(body);
  });

  test('the check byte is correct for negative and for very large fields', () => {
    const given = head({ Key: -500001, Id: 2 ** 53 - 1, SendTime: 2 ** 53 - 1 });
    const frame = packFrame(given, new Uint8Array(0));
    // The sum exceeds the integers that a number holds exactly, hence BigInt. Its low byte is 21
    // here, with -500001 counting as 223.
    const sum = [1, 1, -500001, 2 ** 53 - 1, 500001, 123456789, 2 ** 53 - 1].reduce((all, n) => all + BigInt(n), 0n);
    expect(frame[50]).toBe(Number(BigInt.asUintN(8, sum)));
  });

  test('a request without fields contains at most a flag byte', () => {
    expect(hex(new MessageEmpty(1, 100002).Encode())).toBe('');
    expect(hex(new MessageEmpty(1, 100002, 1).Encode())).toBe('01');
  });
});

describe('percent-encoded texts', () => {
  test.each([
    ['a b', 'a%20b'],
    ['é你@*_+-./', '%E9%u4F60@*_+-./'],
    ['100%', '100%25'],
    ['😀', '%uD83D%uDE00'],
  ])('%s', (text, escaped) => {
    expect(escapeText(text)).toBe(escaped);
    expect(unescapeText(escaped)).toBe(text);
  });

  test('only complete percent sequences are decoded', () => {
    expect(unescapeText('%e9 %u4f6 %U4F60 %zz 5%')).toBe('é %u4f6 %U4F60 %zz 5%');
  });

  test.each([
    [104001, { ret: 1 }, { ret: 1 }],
    [117001, { gold_bean: 5 }, { gold_bean: 5 }],
    [12201, { attr: ['%u4F60', 3] }, { attr: ['你', 3] }],
    [48222, { list: [{ user_infos: [{ userName: '%20' }] }, {}] }, { list: [{ user_infos: [{ userName: ' ' }] }, {}] }],
    [148142, { list: { user_infos: [{ userName: '%20' }] } }, { list: { user_infos: [{ userName: ' ' }] } }],
    [5, { name: '%20' }, { name: '%20' }],
  ])('percent-encoded texts are decoded in the listed fields of message %i', (id, given, expected) => {
    // The strict comparison would also notice a missing field that was added as undefined.
    expect(changeTexts(given, PERCENT_TEXTS[id], unescapeText)).toStrictEqual(expected);
  });

  test('throws if the record that contains percent-encoded texts is missing', () => {
    expect(() => changeTexts({ ret: 1 }, PERCENT_TEXTS[148137], unescapeText)).toThrow();
  });
});

test('the signature of a request covers the values in the order of their names', () => {
  // The values are joined as those of `a`, then `b`, although `b` is given first; `none` and the
  // old `sign` are left out.
  const text = textToSign({ b: 'P', a: 'Q R', none: undefined, sign: 'old' }, '0123456789abcdefghijklmnopqrstuv');
  expect(createHash('md5').update(text).digest('hex').toUpperCase()).toBe('90AA2A4C62A06453B8E4CA3F78B58C4F');
});
