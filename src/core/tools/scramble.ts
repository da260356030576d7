import { utf8Api } from '../wire/UTF8Api.ts';

const BYTE_MASK = 0x15;

/** Scrambles the content of a configuration file for `decodeText`. */
export function scramble(content: unknown): string {
  // Only ASCII stays valid text when it is masked.
  const asciiJson = JSON.stringify(content).replace(
    /[\u0080-\uffff]/g,
    (unit) => `\\u${unit.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );
  return utf8Api.decodeUtf8(toMaskedBytes(asciiJson));
}

export function toMaskedBytes(text: string): Uint8Array {
  return utf8Api.encodeUtf8(text).map((byte) => byte ^ BYTE_MASK);
}
