import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative, resolve } from 'node:path/posix';

/**
 * The floors (layers) of the source, from the bottom up. Except for types, a file may only import from its own floor or
 * a lower one.
 */
const FLOORS = [
  ['engine'],
  ['core'],
  ['ui'],
  ['net'],
  ['services'],
  ['hall', 'table', 'battleroom', 'cards', 'chess', 'puzzles'],
  ['variants'],
];
/** Number of lowest floors (layers) that must not import anything from a higher one, not even types. */
const STRICT_FLOORS = 2;
const TYPE_IMPORT = /^import type [^;]*? from '(\.[^']+)'/gm;
const RUNTIME_IMPORT = /^(?:import|export)\s(?!type\b)[^;]*?from '(\.[^']+)'|^import '(\.[^']+)'/gm;
/** A file that imports this one, even indirectly, only works in the running client. */
const CLIENT_ENTRY = 'src/hub.ts';
/** Files that load before the hall is visible, and the code that must not load with them. */
const START_FILES = ['src/main.ts', 'src/features.ts'];
const TABLE_ENTRY = 'src/table/client/mjClientBase.ts';
/** Files through which `globalData` can be written, and the only other files that may import them. */
const WRITABLE_SESSION = ['src/core/state/state.ts', 'src/demo/setSession.ts'];
const MAY_WRITE_SESSION = /^src\/core\/state\/|^src\/demo\/|\/example\w+\.ts$/;
/** Code that gets a window from its manager and shows it right away. `showForm.ts` has functions for that. */
const SHOWN_BY_HAND = [
  /getUiFrm\([^;]*?\((\w+)\) => (?:\{\s*)?\1\.show\(/g,
  /(\w+) = \(?await (?:hub\.)?uiManager\.getUiFrmPromise\([^;]*;\s*(?:if \(!\1\) return[^;]*;\s*)?\1\??\.show\(/g,
];

/** In these folders, `child('icon')` is allowed. All others reach nodes through fields, which the compiler checks. */
const FOLDERS_WITH_NAMES = /^src\/(?:engine|core|ui)\//;
const NAMED_NODE = /\.(?:child|find)\(['"`].*/g;

const floorOf = (file: string) => FLOORS.findIndex((floor) => floor.includes(relative('src', file).split('/')[0]!));

/** Lists the source files in a folder. Their paths contain "/" on Windows, too, as all paths here do. */
const sourcesOf = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.ts') && !/\.(?:test|test-d|shots)\.ts$/.test(file))
    .map((file) => join(folder, file.replaceAll('\\', '/')));

const importCache = new Map<string, string[]>();

const importTargets = (file: string, kind: RegExp): string[] =>
  [...readFileSync(file, 'utf8').matchAll(kind)]
    .map(([, from, bare]) => relative('.', resolve(dirname(file), from ?? bare!)))
    .filter((target) => target.endsWith('.ts') && existsSync(target));

/** Returns what a file imports at runtime, which excludes types. */
function importsOf(file: string): string[] {
  const imports = importCache.get(file) ?? importTargets(file, RUNTIME_IMPORT);
  importCache.set(file, imports);
  return imports;
}

function upwardImports(file: string): string[] {
  const ownFloor = floorOf(file);
  if (ownFloor < 0) return [];
  const types = ownFloor < STRICT_FLOORS ? importTargets(file, TYPE_IMPORT) : [];
  return [...importsOf(file), ...types]
    .filter((target) => floorOf(target) > ownFloor)
    .map((target) => `${file} imports ${target} from a floor above`);
}

/** Returns a message for each node that is looked up by a text, which the compiler can't check. */
function namedNodes(file: string): string[] {
  const calls = [...readFileSync(file, 'utf8').matchAll(NAMED_NODE)];
  return calls.map(([call]) => `${file} has to reach this node through a field: ${call}`);
}

/** Returns a message for each window that a file opens without `showForm`. The lowest floors can't import that. */
function windowsShownByHand(file: string): string[] {
  const canUseShowForm = floorOf(file) >= STRICT_FLOORS && !file.startsWith('src/ui/forms/');
  if (!canUseShowForm) return [];

  const text = readFileSync(file, 'utf8');
  const calls = SHOWN_BY_HAND.flatMap((pattern) => [...text.matchAll(pattern)]);
  return calls.map(([call]) => `${file} has to open this window with showForm: ${call}`);
}

/** Returns the chain of imports that leads from a file to the entry; null if there is none. */
function importChain(file: string, entry: string, seen = new Set<string>()): string[] | null {
  if (file === entry) return [file];
  if (seen.has(file)) return null;

  seen.add(file);
  for (const target of importsOf(file)) {
    const chain = importChain(target, entry, seen);
    if (chain) return [file, ...chain];
  }

  return null;
}

/** Returns a message for each file that makes the local server depend on the running client. */
function clientImportsOfLocalHall(): string[] {
  const serverImports = sourcesOf('localhall').flatMap(importsOf);
  const sharedFiles = new Set(serverImports.filter((target) => target.startsWith('src/')));
  const chains = [...sharedFiles].map((file) => importChain(file, CLIENT_ENTRY)).filter((chain) => chain !== null);
  return chains.map((chain) => `the local server needs the client: ${chain.join(' > ')}`);
}

/**
 * Returns a message for each start file that makes players download the code of the tables before they see the hall.
 */
function tableImportsOfStart(): string[] {
  // `boot.ts` imports these with a pattern, which `importsOf` doesn't find.
  const forms = sourcesOf('src').filter((file) => file.endsWith('/forms.ts'));
  const startFiles = [...START_FILES, ...forms];
  const chains = startFiles.map((file) => importChain(file, TABLE_ENTRY)).filter((chain) => chain !== null);
  return chains.map((chain) => `the start loads the tables: ${chain.join(' > ')}`);
}

/** Returns a message if a file writes the session's state without the functions in `core/state`. */
function sessionWrites(file: string): string[] {
  if (MAY_WRITE_SESSION.test(file)) return [];

  const imports = importsOf(file).filter((target) => WRITABLE_SESSION.includes(target));
  // The compiler refuses assignments to single fields, but not this.
  const isAssigned = readFileSync(file, 'utf8').includes('Object.assign(globalData,');
  return imports.length > 0 || isAssigned
    ? [`${file} writes globalData itself, not with a function in core/state`]
    : [];
}

/**
 * Prints every import from a higher floor (layer of the source), every import that makes the local server depend on the
 * running client or loads the tables at the start, every node that is looked up by its name, every window that isn't
 * opened with `showForm`, and every file that writes the session's state itself. The exit code is 1 if there are any.
 */
export function main(): void {
  const faults = [
    ...sourcesOf('src').flatMap((file) => [...upwardImports(file), ...windowsShownByHand(file)]),
    ...clientImportsOfLocalHall(),
    ...tableImportsOfStart(),
    ...sourcesOf('src')
      .filter((file) => !FOLDERS_WITH_NAMES.test(file))
      .flatMap(namedNodes),
    ...sourcesOf('src').flatMap(sessionWrites),
  ];
  for (const line of faults) console.error(line);
  process.exit(faults.length ? 1 : 0);
}
