import { utf8Api } from '../wire/UTF8Api.ts';

/** Every byte of a configuration file is XORed with this. */
const BYTE_MASK = 0x15;

/** Scrambles the content of a configuration file for `decodeText`. */
export function scramble(content: unknown): string {
  // Only ASCII stays valid text when it is masked, so all other characters are escaped.
  const escapeUnit = (unit: string) => `\\u${unit.charCodeAt(0).toString(16).padStart(4, '0')}`;
  const asciiJson = JSON.stringify(content).replace(/[\u0080-\uffff]/g, escapeUnit);
  return utf8Api.decodeUtf8(toMaskedBytes(asciiJson));
}

/** Returns the bytes of a text, masked if they were plain and plain if they were masked. */
export function toMaskedBytes(text: string): Uint8Array {
  return utf8Api.encodeUtf8(text).map((byte) => byte ^ BYTE_MASK);
}
