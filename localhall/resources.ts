import { createHash } from 'node:crypto';
import type { RowOf } from '../src/core/config/D.ts';
import { ALL_TABLES_ADDRESS, TABLE_FILES } from '../src/core/config/tableFiles.ts';
import { PACKAGES } from './packages.ts';
import { ruleFiles } from './tables/ruleFiles.ts';
import { tables } from './tables.ts';
import { textFiles } from './texts.ts';

/** Text files by bundle and path. */
export type Resources = Record<string, Record<string, string>>;

/** Rows of a table; `id` names the key column. Columns that a row leaves out are sent as null. */
export interface TableRows<Name extends string> {
  id: string;
  rows: (RowOf<Name> & Record<string, unknown>)[];
}

const BAD_WORDS = ['外挂', '代练', '刷分'];

/** All files that the client loads: tables (empty if not defined here), rules, texts and the list of bad words. */
export function resourceFiles(): Resources {
  const files = TABLE_FILES.flatMap(([name, address]) => {
    const file = address.split('://')[1]!;
    const text = tableText(tables[name] ?? {});
    const paths = file.endsWith('_') ? PACKAGES.map((id) => file + id) : [file];
    return paths.map((path) => [path, text]);
  });
  const ruleTexts = mapValues(ruleFiles, (file) => JSON.stringify(file));
  return {
    ab_config: addCombinedFiles(Object.fromEntries(files)),
    ab_rule: { word: BAD_WORDS.join(','), ...ruleTexts },
    ab_text: textFiles,
  };
}

/** Adds one file per package with all of its tables. It is built on each read, so it includes later changes to them. */
function addCombinedFiles(files: Record<string, string>): Record<string, string> {
  const start = ALL_TABLES_ADDRESS.split('://')[1]!;
  const isOther = (path: string, id: number) => PACKAGES.some((other) => other !== id && path.endsWith(`_${other}`));
  for (const id of PACKAGES) {
    const ownPaths = Object.keys(files).filter((path) => !path.startsWith(start) && !isOther(path, id));
    const get = () => `{${ownPaths.filter((path) => files[path]).map((path) => `"${path}":${files[path]}`)}}`;
    Object.defineProperty(files, start + id, { enumerable: true, get });
  }
  return files;
}

function tableText(table: object): string {
  if (!('rows' in table)) return JSON.stringify(table);
  const { id, rows } = table as TableRows<string>;
  const key = [...new Set(rows.flatMap((row) => Object.keys(row)))];
  return JSON.stringify({ id, key, value: rows.map((row) => key.map((name) => row[name] ?? null)) });
}

/**
 * Returns the resource server's file at `path`: the map of bundle versions, a bundle's list of hashes, or a text.
 * Versions are hashes of the content, so browsers never keep using outdated rows from their cache.
 */
export function remoteFile(resources: Resources, path: string): string | undefined {
  if (/^ver\w*\.json$/.test(path)) {
    return JSON.stringify(mapValues(resources, (texts) => hash(hashes(texts))));
  }
  const [, bundle, name, version] = path.match(/^(\w+)\/(.+?)\.(\w+)(?:\.\w+)?$/) ?? [];
  if (!bundle || !name || !Object.hasOwn(resources, bundle)) return undefined;
  const texts = resources[bundle]!;
  const text = name === bundle ? hashes(texts) : Object.hasOwn(texts, name) ? texts[name] : undefined;
  return text !== undefined && hash(text) === version ? text : undefined;
}

const hashes = (texts: Record<string, string>) => JSON.stringify(mapValues(texts, hash));

const hash = (text: string) => createHash('sha1').update(text).digest('hex').slice(0, 10);

function mapValues<T>(record: Record<string, T>, convert: (value: T) => string): Record<string, string> {
  return Object.fromEntries(Object.entries(record).map(([key, value]) => [key, convert(value)]));
}
