import { createHash } from 'node:crypto';
import type { Tables } from '../src/core/config/D.ts';
import { ALL_TABLES_ADDRESS, TABLE_FILES } from '../src/core/config/tableFiles.ts';
import type { LinkKeyword } from '../src/core/tools/navigation.ts';
import type { WindowName } from '../src/ui/forms/Forms.ts';
import { PACKAGES } from './packages.ts';
import { friendsRuleFiles, ruleFiles } from './tables/ruleFiles.ts';
import { tables } from './tables.ts';
import { textFiles } from './texts.ts';

/** Text files by bundle and path. */
export type Resources = Record<string, Record<string, string>>;

/**
 * A row, with the columns that are declared in `Tables`. These declarations may leave out the key column `id`, and accept
 * any text as `uiName`, because other servers may name windows that don't exist here.
 */
export type Row<Name extends keyof Tables> = Tables[Name] & { id?: number; uiName?: WindowName | LinkKeyword };

/** Rows of a table; `id` names the key column. Columns that a row leaves out are sent as null. */
export interface TableRows<Name extends keyof Tables> {
  id: keyof Row<Name>;
  rows: Row<Name>[];
}

/**
 * Words that are masked in names and messages: advertising for cheats, and common insults. Insults that also appear in
 * ordinary text are left out, such as 脑残 in 电脑残局.
 */
const BAD_WORDS = ['外挂', '代练', '刷分', '傻逼', '操你妈', '王八蛋'];
const VERSION_MAP_PATH = /^ver\w*\.json$/;
/**
 * The path of a file in a bundle. Example: "ab_rule/word.0123abcdef.txt" is the file "word" of the bundle "ab_rule".
 */
const VERSIONED_PATH = /^(?<bundle>\w+)\/(?<name>.+?)\.(?<version>\w+)(?:\.\w+)?$/;

/** The text files that the client loads: tables (empty if not defined here), rules, texts and the list of bad words. */
export function resourceFiles(): Resources {
  const tableTexts: Record<string, string> = {};
  for (const [name, address] of TABLE_FILES) {
    const path = address.split('://')[1]!;
    const text = tableText(tables[name] ?? {});
    // If the path ends with "_", each package has a file of its own, whose name ends with the package's id.
    const paths = path.endsWith('_') ? PACKAGES.map((id) => path + id) : [path];
    for (const fullPath of paths) tableTexts[fullPath] = text;
  }

  const ruleTexts = mapValues({ ...ruleFiles, ...friendsRuleFiles }, (file) => JSON.stringify(file));
  return {
    ab_config: addCombinedFiles(tableTexts),
    ab_rule: { word: BAD_WORDS.join(','), ...ruleTexts },
    ab_text: textFiles,
  };
}

/** Adds one file per package with all of its tables. It is built on each read, so it includes later changes to them. */
function addCombinedFiles(files: Record<string, string>): Record<string, string> {
  const combinedPath = ALL_TABLES_ADDRESS.split('://')[1]!;
  const tablePaths = Object.keys(files).filter((path) => !path.startsWith(combinedPath));
  for (const id of PACKAGES) {
    const otherPackages = PACKAGES.filter((other) => other !== id);
    const isForOtherPackage = (path: string) => otherPackages.some((other) => path.endsWith(`_${other}`));
    const ownPaths = tablePaths.filter((path) => !isForOtherPackage(path));
    Object.defineProperty(files, combinedPath + id, { enumerable: true, get: () => combineFiles(files, ownPaths) });
  }

  return files;
}

/** Returns a JSON object with the content of each file by its path. Leaves out empty files. */
function combineFiles(files: Record<string, string>, paths: readonly string[]): string {
  const entries = paths.filter((path) => files[path]).map((path) => `"${path}":${files[path]}`);
  return `{${entries.join(',')}}`;
}

/** Converts a table to the client's format, which names the columns once and has only values in its rows. */
function tableText(table: object): string {
  if (!('rows' in table)) return JSON.stringify(table);
  const { id, rows } = table as TableRows<any>;
  const key = [...new Set(rows.flatMap((row) => Object.keys(row)))];
  return JSON.stringify({ id, key, value: rows.map((row) => key.map((name) => row[name] ?? null)) });
}

/**
 * Returns the resource server's file at `path`: the map of bundle versions, a bundle's list of hashes, or a text.
 * Versions are hashes of the content, so browsers never keep using outdated rows from their cache.
 */
export function remoteFile(resources: Resources, path: string): string | undefined {
  if (VERSION_MAP_PATH.test(path)) return JSON.stringify(mapValues(resources, (texts) => hash(hashes(texts))));

  const { bundle, name, version } = path.match(VERSIONED_PATH)?.groups ?? {};
  if (!bundle || !name || !Object.hasOwn(resources, bundle)) return undefined;

  const texts = resources[bundle]!;
  let text: string | undefined;

  // The file with the same name as its bundle is the list of hashes.
  if (name === bundle) text = hashes(texts);
  else if (Object.hasOwn(texts, name)) text = texts[name];

  const isRequestedVersion = text !== undefined && hash(text) === version;
  return isRequestedVersion ? text : undefined;
}

/** The list of a bundle's files with the hash of each, as JSON. */
const hashes = (texts: Record<string, string>) => JSON.stringify(mapValues(texts, hash));

const hash = (text: string) => createHash('sha1').update(text).digest('hex').slice(0, 10);

function mapValues<T>(record: Record<string, T>, convert: (value: T) => string): Record<string, string> {
  return Object.fromEntries(Object.entries(record).map(([key, value]) => [key, convert(value)]));
}
