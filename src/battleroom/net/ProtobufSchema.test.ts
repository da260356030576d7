/*
 * Compares encoded bytes with fixed hex strings, so that an error made alike in `encode` and
 * `decode` can't cancel itself out. The second test covers only the default packing of lists,
 * which depends on the schema's version.
 */
import { expect, test } from 'vitest';
import { ProtobufSchema } from './ProtobufSchema.ts';

test('messages with all kinds of fields have the same bytes as those of other protobuf libraries', () => {
  // `Tile` is found through the scope `games.Wall.`, the type of `next` has a leading dot, and
  // `Suit` is no message and so is written as a varint.
  const schema = new ProtobufSchema(`
    package games;
    enum Suit { DOTS = 0; BAMBOO = 1; };
    message Wall {
      message Tile { required sint32 face = 1; optional Suit suit = 2; }
      repeated Tile tiles = 2;
      optional .games.Wall next = 3;
      repeated fixed32 packed = 4 [packed = true];
      repeated uint64 unpacked = 5;
      repeated string words = 6;
      optional double share = 7;
      optional bytes data = 8;
      required string name = 9;
    };`);
  const wall = {
    tiles: [{ face: -3, suit: 1 }, { face: 300 }],
    next: { name: '' },
    packed: [1, 2],
    unpacked: [3, 400],
    words: ['a', 'b'],
    share: 0.5,
    data: Uint8Array.of(1, 2),
    name: '墙',
  };

  // In the first tile, `12` is tag 2 with a length, `04` that length, `0805` the face (-3 in
  // zigzag is 5) and `1001` the suit.
  const bytes = schema.encode('games.Wall', wall);
  expect(Buffer.from(bytes).toString('hex')).toBe(
    '120408051001' +
      '120308d804' +
      '1a024a00' +
      '22080100000002000000' +
      '2803289003' +
      '320161320162' +
      '39000000000000e03f' +
      '42020102' +
      '4a03e5a299',
  );
  expect(schema.decode('games.Wall', bytes)).toEqual(wall);
});

// Unpacked, each number repeats its tag `08`; packed, `0a02` announces two bytes for both.
test.each([
  ['syntax = "proto2"; package games;', '08010802'],
  ["// Games\nsyntax = 'proto3'; package games;", '0a020102'],
])('a schema that begins with %s encodes lists of numbers as its version requires', (start, bytes) => {
  const schema = new ProtobufSchema(`${start} message Hand { repeated int32 tiles = 1; }`);
  expect(Buffer.from(schema.encode('games.Hand', { tiles: [1, 2] })).toString('hex')).toBe(bytes);
});
