import { log } from '../../engine/log.ts';
import { AppConfig } from '../config/AppConfig.ts';
import { utf8Api } from './UTF8Api.ts';

/** The number of values that 32 bits can have. */
const VAL32 = 2 ** 32;
/** The length of a text is a signed 16-bit number. */
const MAX_TEXT_BYTES = 32767;

/**
 * Cursor over a fixed block of bytes, little-endian. Reading or writing past the end throws a range error. Some
 * functions are unused so far.
 */
export class ByteBuffer {
  tPos = 0;
  private readonly bytes: Uint8Array;
  private readonly view: DataView;

  constructor(bytes?: Uint8Array, capacity = 12288) {
    this.bytes = bytes ?? new Uint8Array(capacity);
    this.view = new DataView(this.bytes.buffer, this.bytes.byteOffset, this.bytes.length);
  }

  readInt8(): number {
    return this.view.getInt8(this.advance(1));
  }

  writeInt8(value: number): void {
    this.view.setInt8(this.advance(1), value);
  }

  readUInt8(): number {
    return this.view.getUint8(this.advance(1));
  }

  writeUInt8(value: number): void {
    this.view.setUint8(this.advance(1), value);
  }

  readInt16(): number {
    return this.view.getInt16(this.advance(2), true);
  }

  writeInt16(value: number): void {
    this.view.setInt16(this.advance(2), value, true);
  }

  readUInt16(): number {
    return this.view.getUint16(this.advance(2), true);
  }

  writeUInt16(value: number): void {
    this.view.setUint16(this.advance(2), value, true);
  }

  readInt32(): number {
    return this.view.getInt32(this.advance(4), true);
  }

  writeInt32(value: number): void {
    this.view.setInt32(this.advance(4), value, true);
  }

  readUInt32(): number {
    return this.view.getUint32(this.advance(4), true);
  }

  writeUInt32(value: number): void {
    this.view.setUint32(this.advance(4), value, true);
  }

  /** Reads a 64-bit integer. It is exact within ±2^53; beyond that, returns the nearest number. */
  readInt64(): number {
    const offset = this.advance(8);
    const lowHalf = this.view.getUint32(offset, true);
    const highHalf = this.view.getInt32(offset + 4, true);
    return highHalf * VAL32 + lowHalf;
  }

  writeInt64(value: number): void {
    const offset = this.advance(8);
    const integer = Math.trunc(value);
    // `setUint32` only keeps the lowest 32 bits of a number.
    this.view.setUint32(offset, integer, true);
    this.view.setUint32(offset + 4, Math.floor(integer / VAL32), true);
  }

  /** Converts a number to the eight bytes of a 64-bit integer. */
  static long2Bytes(value: number): Uint8Array {
    const buffer = new ByteBuffer(undefined, 8);
    buffer.writeInt64(value);
    return buffer.getData();
  }

  static bytes2Long(bytes: ArrayLike<number>): number {
    return new ByteBuffer(Uint8Array.from(bytes)).readInt64();
  }

  /**
   * Reads `count` bytes. This is the only read function that doesn't throw: past the end it skips the remaining bytes
   * and returns undefined.
   */
  readArray(count: number): number[] | undefined {
    const remainingCount = this.bytes.length - this.tPos;
    const isReadable = count >= 0 && count <= remainingCount;
    if (isReadable) {
      const offset = this.advance(count);
      return Array.from(this.bytes.subarray(offset, offset + count));
    }

    if (count > remainingCount) this.tPos = this.bytes.length;
    if (AppConfig.DEBUG_ERROR) log.error('readArray error');

    return undefined;
  }

  writeArray(list: ArrayLike<number>): void {
    const offset = this.advance(list.length);
    this.bytes.set(list, offset);
  }

  /**
   * Reads a text of `count` bytes. If the count is missing or 0, the text is preceded by its length in bytes, as a
   * 16-bit number.
   */
  readString(count = 0): string {
    const length = count || this.readInt16();
    const offset = this.advance(length);
    return utf8Api.decodeUtf8(this.bytes.subarray(offset, offset + length));
  }

  /** Writes the text, preceded by its length in bytes unless `withCount` is false. */
  writeString(text: string, withCount = true): void {
    const bytes = utf8Api.encodeUtf8(text);
    if (withCount) {
      if (bytes.length > MAX_TEXT_BYTES) throw new RangeError(`text of ${bytes.length} bytes`);
      // Checks this first, so that a text that doesn't fit leaves no length without a text.
      this.requireBytes(2 + bytes.length);
      this.writeInt16(bytes.length);
    }

    this.writeArray(bytes);
  }

  setPos(position: number): void {
    this.tPos = position;
  }

  getPos(): number {
    return this.tPos;
  }

  /** Returns a copy of the bytes before the cursor. */
  getData(): Uint8Array {
    return this.bytes.slice(0, this.tPos);
  }

  /** Returns the size of the whole block. */
  getAlllen(): number {
    return this.bytes.length;
  }

  /** Moves the cursor by `width` bytes and returns its old position. */
  private advance(width: number): number {
    this.requireBytes(width);
    const offset = this.tPos;
    this.tPos += width;
    return offset;
  }

  /** Throws an error if fewer than `width` bytes follow the cursor. */
  private requireBytes(width: number): void {
    if (width < 0 || this.tPos + width > this.bytes.length) {
      throw new RangeError(`${width} bytes at ${this.tPos} of ${this.bytes.length}`);
    }
  }
}
