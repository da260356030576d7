import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';

/**
 * Fills in placeholders such as "${key}". This takes one pass, so that a value (a player's name) is never taken for a
 * placeholder.
 */
export function formatStr(template: string, values?: Record<string, unknown> | null): string {
  if (!values) return template;

  // A placeholder without a value stays in the text.
  const fillIn = (placeholder: string, key: string) => (Object.hasOwn(values, key) ? String(values[key]) : placeholder);
  return template.replace(/\$\{\s*([^{}]*?)\s*\}/g, fillIn);
}

/** Returns the first number in a text, such as that in the node name btn_12; -1 if there is none. */
export function getNumParms(text: string): number {
  const firstDigits = text.match(/\d+/)?.[0];
  return Number(firstDigits ?? -1);
}

/** Splits a text into number and unit: 100钻石 becomes 100 and 钻石. */
export function splitText(text: string): [string, string] {
  const [, digits = '', rest = ''] = text.match(/(\d+)(\D+)/) ?? [];
  return [digits, rest];
}

/** Whether a name only contains Latin letters, digits, points and Chinese characters. */
export function checkInputName(name: string): boolean {
  const allowedText = name.replace(/[^a-zA-Z0-9.\u4e00-\u9fa5]/g, '');
  log.debug('[Tools] checkInputName', allowedText);
  return allowedText === name;
}

export function sexGetRoleId(sex: number): string {
  return String(sex || 1);
}

/** Encodes a text for a URL, including the characters !'()* that `encodeURIComponent` leaves unchanged. */
export function fixedEncodeURIComponent(text: string): string {
  return encodeWhole(text).replace(/[!'()*]/g, (letter) => `%${letter.charCodeAt(0).toString(16)}`);
}

/**
 * Encodes a text that may end in half a surrogate pair, such as a truncated name. `encodeURIComponent` alone would
 * throw an error.
 */
export function encodeWhole(text: string): string {
  return encodeURIComponent(text.replace(/\p{Surrogate}/gu, '\uFFFD'));
}

/** Returns a URL parameter; empty if it is missing or the client isn't a web page. */
export function getQuery(name: string): string {
  if (!env.browser || env.miniGame) return '';

  const pairs = location.search.slice(1).split('&');
  for (const pair of pairs) {
    // The value may contain more equals signs.
    const [key, ...valueParts] = pair.split('=');
    if (key === name) return decodeOrKeep(valueParts.join('='));
  }

  return '';
}

/** Decodes a part of a URL. A part with invalid escape sequences is returned unchanged. */
function decodeOrKeep(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

/** Converts the first "\n" that is written out in a table's text to a line break. */
export const withBreak = (text: string): string => text.replace('\\n', '\n');

/** Removes the first "\n" that is written out in a table's text, for labels with a single line. */
export const inOneLine = (text: string): string => text.replace('\\n', '');
