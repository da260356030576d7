import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';

/**
 * Fills in placeholders such as "${key}". This takes one pass, so that a value (a player's name) is never taken for a
 * placeholder.
 */
export function formatStr(template: string, values?: Record<string, unknown> | null): string {
  if (!values) return template;
  return template.replace(/\$\{\s*([^{}]*?)\s*\}/g, (placeholder, key) =>
    Object.hasOwn(values, key) ? String(values[key]) : placeholder,
  );
}

/** Returns the first number in a text, such as that in the node name btn_12; -1 if there is none. */
export function getNumParms(text: string): number {
  return Number(text.match(/\d+/)?.[0] ?? -1);
}

/** Splits a text into number and unit: 100钻石 becomes 100 and 钻石. */
export function splitText(text: string): [string, string] {
  const [, digits = '', rest = ''] = text.match(/(\d+)(\D+)/) ?? [];
  return [digits, rest];
}

export function checkInputName(name: string): boolean {
  const allowedText = name.replace(/[^a-zA-Z0-9.\u4e00-\u9fa5]/g, '');
  log.debug('[Tools] checkInputName', allowedText);
  return allowedText === name;
}

export function sexGetRoleId(sex: number): string {
  return String(sex || 1);
}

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

/** Returns a URL parameter; empty if it is missing or outside a browser. */
export function getQuery(name: string): string {
  if (!env.browser) return '';
  for (const pair of location.search.slice(1).split('&')) {
    const [key, ...value] = pair.split('=');
    if (key === name) return decodeOrKeep(value.join('='));
  }
  return '';
}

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
