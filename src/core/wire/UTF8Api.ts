/** Some platforms overflow their stack if a call has more arguments than this. */
const MAX_ARGUMENTS = 4096;
const REPLACEMENT_CHARACTER = 0xfffd;
const LAST_CODE_POINT = 0x10ffff;

/**
 * The text codec of the protocol. It works on 16-bit units: a character outside the basic plane is encoded as two
 * three-byte sequences, which the platform's own codec rejects.
 */
class UTF8Api {
  encodeUtf8(text: string): Uint8Array {
    const bytes = new Uint8Array(encodedLength(text));
    let offset = 0;
    for (let i = 0; i < text.length; i++) {
      const unit = text.charCodeAt(i);
      // The first byte says how many bytes follow. Each of these contains six bits of the unit.
      if (unit < 0x80) {
        bytes[offset++] = unit;
      } else if (unit < 0x800) {
        bytes[offset++] = 0xc0 | (unit >> 6);
        bytes[offset++] = 0x80 | (unit & 0x3f);
      } else {
        bytes[offset++] = 0xe0 | (unit >> 12);
        bytes[offset++] = 0x80 | ((unit >> 6) & 0x3f);
        bytes[offset++] = 0x80 | (unit & 0x3f);
      }
    }

    return bytes;
  }

  /**
   * Decodes a text. Never throws: stray bytes are skipped, and the missing bytes of a truncated sequence count as 0.
   */
  decodeUtf8(bytes: ArrayLike<number>): string {
    let text = '';
    let units: number[] = [];
    let offset = 0;
    while (offset < bytes.length) {
      const leadByte = bytes[offset]!;
      const length = sequenceLength(leadByte);
      if (length === 0) {
        // Skip a stray byte.
        offset++;
        continue;
      }

      if (length === 1) units.push(leadByte);
      else pushCharacter(units, bytes, offset, length);
      offset += length;

      if (units.length >= MAX_ARGUMENTS) {
        text += String.fromCharCode.apply(null, units);
        units = [];
      }
    }

    return text + String.fromCharCode.apply(null, units);
  }
}

export const utf8Api = new UTF8Api();

/**
 * Returns a record as JSON. Characters outside the basic plane, such as emojis, are written as escape sequences. In this
 * way, servers can also read them with a standard decoder, which rejects what `encodeUtf8` makes of these characters.
 */
export function toJson(record: object): string {
  return JSON.stringify(record).replace(/[\ud800-\udfff]/g, (unit) => `\\u${unit.charCodeAt(0).toString(16)}`);
}

/** Returns the number of bytes that `encodeUtf8` needs for a text. */
function encodedLength(text: string): number {
  let length = 0;
  for (let i = 0; i < text.length; i++) {
    const unit = text.charCodeAt(i);
    if (unit < 0x80) length += 1;
    else if (unit < 0x800) length += 2;
    else length += 3;
  }
  return length;
}

/** Returns the number of bytes in the sequence that starts with this byte, or 0 for a byte that can't start one. */
function sequenceLength(leadByte: number): number {
  if (leadByte < 0x80) return 1;
  // A byte from the middle of a sequence.
  if (leadByte < 0xc0) return 0;
  if (leadByte < 0xe0) return 2;
  if (leadByte < 0xf0) return 3;
  if (leadByte < 0xf8) return 4;
  return 0;
}

/** Decodes the sequence of `length` bytes at `offset`, and adds the character to `units`. */
function pushCharacter(units: number[], bytes: ArrayLike<number>, offset: number, length: number): void {
  // The first byte begins with as many 1 bits as the sequence has bytes, followed by a 0.
  let codePoint = bytes[offset]! & (0x7f >> length);
  for (let i = 1; i < length; i++) {
    const byte = bytes[offset + i] ?? 0;
    codePoint = (codePoint << 6) | (byte & 0x3f);
  }

  if (codePoint > LAST_CODE_POINT) {
    units.push(REPLACEMENT_CHARACTER);
  } else if (codePoint >= 0x10000) {
    // Split the character into two surrogates, which contain ten bits each.
    const bits = codePoint - 0x10000;
    const highSurrogate = 0xd800 + (bits >> 10);
    const lowSurrogate = 0xdc00 + (bits & 0x3ff);
    units.push(highSurrogate, lowSurrogate);
  } else {
    units.push(codePoint);
  }
}
