/** Some platforms overflow their stack if a call has more arguments than this. */
const MAX_ARGUMENTS = 4096;
const REPLACEMENT_CHARACTER = 0xfffd;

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
    for (let offset = 0; offset < bytes.length; ) {
      const leadByte = bytes[offset]!;
      const length = sequenceLength(leadByte);
      if (length === 1) units.push(leadByte);
      else if (length > 1) pushCharacter(units, bytes, offset, length);
      offset += length || 1;
      if (units.length >= MAX_ARGUMENTS) {
        text += String.fromCharCode.apply(null, units);
        units = [];
      }
    }

    return text + String.fromCharCode.apply(null, units);
  }
}

export const utf8Api = new UTF8Api();

function encodedLength(text: string): number {
  let length = text.length;
  for (let i = 0; i < text.length; i++) {
    const unit = text.charCodeAt(i);
    if (unit >= 0x80) length += unit < 0x800 ? 1 : 2;
  }
  return length;
}

/** Returns the number of bytes in the sequence that starts with this byte, or 0 for a byte that can't start one. */
function sequenceLength(leadByte: number): number {
  if (leadByte < 0x80) return 1;
  if (leadByte < 0xc0 || leadByte >= 0xf8) return 0;
  if (leadByte < 0xe0) return 2;
  return leadByte < 0xf0 ? 3 : 4;
}

/** Decodes the sequence of `length` bytes at `offset`, and adds the character to `units`. */
function pushCharacter(units: number[], bytes: ArrayLike<number>, offset: number, length: number): void {
  let codePoint = bytes[offset]! & (0x7f >> length);
  for (let i = 1; i < length; i++) codePoint = (codePoint << 6) | ((bytes[offset + i] ?? 0) & 0x3f);

  if (codePoint > 0x10ffff) {
    units.push(REPLACEMENT_CHARACTER);
  } else if (codePoint >= 0x10000) {
    const [highSurrogate, lowSurrogate] = [0xd7c0 + (codePoint >> 10), 0xdc00 | (codePoint & 0x3ff)];
    units.push(highSurrogate, lowSurrogate);
  } else {
    units.push(codePoint);
  }
}
