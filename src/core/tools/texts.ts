import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';

/** Fills in "${key}". One pass, so that a value (a player's name) is never taken for a placeholder. */
export function formatStr(template: string, values?: Record<string, unknown> | null): string {
  if (!values) return template;
  return template.replace(/\$\{\s*([^{}]*?)\s*\}/g, (whole, key) =>
    Object.hasOwn(values, key) ? String(values[key]) : whole,
  );
}

/** The first number in a text, as in the node name btn_12; -1 without one. */
export function getNumParms(text: string): number {
  return Number(text.match(/\d+/)?.[0] ?? -1);
}

/** Number and unit: 100钻石 gives 100 and 钻石. */
export function splitText(text: string): [string, string] {
  const [, digits = '', rest = ''] = text.match(/(\d+)(\D+)/) ?? [];
  return [digits, rest];
}

export function checkInputName(name: string): boolean {
  const allowed = name.replace(/[^a-zA-Z0-9.\u4e00-\u9fa5]/g, '');
  log.debug('[Tools] checkInputName', allowed);
  return allowed === name;
}

export function sexGetRoleId(sex: number): string {
  return String(sex || 1);
}

export function fixedEncodeURIComponent(text: string): string {
  return encodeWhole(text).replace(/[!'()*]/g, (letter) => `%${letter.charCodeAt(0).toString(16)}`);
}

/** Names may end in half a character, which the platform's own function refuses. */
export function encodeWhole(text: string): string {
  return encodeURIComponent(text.replace(/\p{Surrogate}/gu, '\uFFFD'));
}

/** A parameter of the page's address; empty without one or outside a browser. */
export function getQuery(name: string): string {
  if (!env.browser) return '';
  for (const pair of location.search.slice(1).split('&')) {
    const [key, ...value] = pair.split('=');
    if (key === name) return decoded(value.join('='));
  }
  return '';
}

function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

/** Tables write a line break as two characters; only the first one counts. */
export const withBreak = (text: string): string => text.replace('\\n', '\n');

/** The same where there is one line only. */
export const inOneLine = (text: string): string => text.replace('\\n', '');
