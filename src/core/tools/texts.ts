import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { wordFilter } from '../text/WordFilter.ts';

/** Display widths as parts of the font size; every other character is 1 wide. */
const WIDTHS: [number, string][] = [
  [0.2222, 'ijl'],
  [0.2778, 'ftI'],
  [0.333, 'r'],
  [0.5, 'cksvxyzJ'],
  [0.5562, 'abdeghnopquL0123456789'],
  [0.6108, 'FTZ'],
  [0.667, 'ABEKPSVXY'],
  [0.7222, 'wCDHNRU'],
  [0.7778, 'GOQ'],
  [0.833, 'mM'],
  [0.9438, 'W'],
];

export const defaultLabelWidthConfig: ReadonlyMap<string, number> = new Map(
  WIDTHS.flatMap(([width, letters]) => Array.from(letters, (letter): [string, number] => [letter, width])),
);

/** One table serves for every font. */
export function getCharWidthConfig(_fontName?: string): ReadonlyMap<string, number> {
  return defaultLabelWidthConfig;
}

/** The text cut to a display width and, unless `keepWords`, without banned words. The label stays as it is. */
export function showStrCutting(
  _label: unknown,
  text: string | null | undefined,
  budget = 6,
  ellipsis = '...',
  keepWords = false,
): string {
  if (!text) {
    log.debug('showStrCutting 切除空字符串');
    return '';
  }
  const widths = getCharWidthConfig();
  let short = '';
  let width = 0;
  for (const letter of String(text)) {
    if (width >= budget) {
      short += ellipsis;
      break;
    }
    short += letter;
    width += widths.get(letter) ?? 1;
  }
  return keepWords ? short : wordFilter.doString(short);
}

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

/** The hall shows its plain logo. */
export function getShowDov_logo(): boolean {
  return false;
}
