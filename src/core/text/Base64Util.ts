/** Base64 encoding of UTF-8 text. */
export const Base64Util = {
  base64_encode(text: string): string {
    return btoa(Array.from(Base64Util.str2bytes(text), (byte) => String.fromCharCode(byte)).join(''));
  },

  /** Skips characters that don't belong to Base64, such as line breaks. Throws if the bytes aren't valid UTF-8. */
  base64_decode(base64: string): string {
    // Padding only ends a piece, because several encoded texts may follow each other.
    const pieces = base64.replace(/[^A-Za-z0-9+/=]/g, '').match(/[^=]+=*/g) ?? [];
    const binary = pieces.map((piece) => atob(piece)).join('');
    return Base64Util.bytes2str(Uint8Array.from(binary, (char) => char.charCodeAt(0)));
  },

  str2bytes(text: string): Uint8Array {
    return new TextEncoder().encode(text);
  },

  bytes2str(bytes: ArrayLike<number>): string {
    return new TextDecoder('utf-8', { fatal: true, ignoreBOM: true }).decode(Uint8Array.from(bytes));
  },
};
