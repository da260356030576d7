/** Base64 encoding of UTF-8 text. */
export const Base64Util = {
  base64_encode(text: string): string {
    // `btoa` expects a text in which every character stands for one byte.
    const characters = Array.from(Base64Util.str2bytes(text), (byte) => String.fromCharCode(byte));
    return btoa(characters.join(''));
  },

  /** Skips characters that don't belong to Base64, such as line breaks. Throws if the bytes aren't valid UTF-8. */
  base64_decode(base64: string): string {
    const cleaned = base64.replace(/[^A-Za-z0-9+/=]/g, '');

    // Several encoded texts may follow each other. Each one ends after its padding, and is decoded on its own.
    const pieces = cleaned.match(/[^=]+=*/g) ?? [];
    const characters = pieces.map((piece) => atob(piece)).join('');

    const bytes = Uint8Array.from(characters, (character) => character.charCodeAt(0));
    return Base64Util.bytes2str(bytes);
  },

  str2bytes(text: string): Uint8Array {
    return new TextEncoder().encode(text);
  },

  /** Throws if the bytes aren't valid UTF-8. A byte order mark at the beginning stays in the text. */
  bytes2str(bytes: ArrayLike<number>): string {
    return new TextDecoder('utf-8', { fatal: true, ignoreBOM: true }).decode(Uint8Array.from(bytes));
  },
};
