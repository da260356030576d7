import { utf8Api } from '../wire/UTF8Api.ts';
import { parseRemoteJson } from './remoteJson.ts';
import { toMaskedBytes } from './scramble.ts';

/** Parses the bytes of a JSON text. */
export function readJson(bytes: ArrayLike<number>): any {
  return parseRemoteJson(utf8Api.decodeUtf8(bytes));
}

/** Returns the content of a scrambled configuration file. */
export function decodeText(text: string): any {
  return readJson(toMaskedBytes(text));
}

/** Converts hexadecimal digits to bytes. Unused so far; for messages that contain bytes as text. */
export function fromHexString(hex: string): Uint8Array {
  const digitPairs = hex.match(/..?/g) ?? [];
  return Uint8Array.from(digitPairs, (pair) => Number.parseInt(pair, 16));
}
