import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative, resolve } from 'node:path';

/** From the ground up; an import goes down, or stays within its floor. */
const FLOORS = [
  ['engine'],
  ['core'],
  ['ui'],
  ['net'],
  ['services'],
  ['hall', 'table', 'battleroom', 'cards', 'chess', 'puzzles'],
  ['variants'],
];
/** What everything stands on knows nothing of what is above it, types included. */
const GROUND = 2;
const TYPE_IMPORT = /^import type [^;]*? from '(\.[^']+)'/gm;
const RUNTIME_IMPORT = /^(?:import|export)\s(?!type\b)[^;]*?from '(\.[^']+)'|^import '(\.[^']+)'/gm;
/** Whatever leads there belongs to the running client. */
const CLIENT = 'src/hub.ts';

const floorOf = (file: string) => FLOORS.findIndex((floor) => floor.includes(relative('src', file).split('/')[0]!));

const sourcesOf = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.ts') && !/\.(?:test|shots)\.ts$/.test(file))
    .map((file) => join(folder, file));

const known = new Map<string, string[]>();

const targetsOf = (file: string, kind: RegExp): string[] =>
  [...readFileSync(file, 'utf8').matchAll(kind)]
    .map(([, from, bare]) => relative('.', resolve(dirname(file), from ?? bare!)))
    .filter((target) => target.endsWith('.ts') && existsSync(target));

/** What a file imports when it runs; types don't count. */
function importsOf(file: string): string[] {
  const imports = known.get(file) ?? targetsOf(file, RUNTIME_IMPORT);
  known.set(file, imports);
  return imports;
}

function upward(file: string): string[] {
  const own = floorOf(file);
  if (own < 0) return [];
  const types = own < GROUND ? targetsOf(file, TYPE_IMPORT) : [];
  return [...importsOf(file), ...types]
    .filter((target) => floorOf(target) > own)
    .map((target) => `${file} imports ${target} from a floor above`);
}

/** How a file comes to the client, if it does. */
function wayToClient(file: string, seen = new Set<string>()): string[] | null {
  if (file === CLIENT) return [file];
  if (seen.has(file)) return null;
  seen.add(file);
  for (const target of importsOf(file)) {
    const way = wayToClient(target, seen);
    if (way) return [file, ...way];
  }
  return null;
}

/** Prints every import that goes up, and what the local server takes from the client beyond plain rules and data. */
export function main(): void {
  const shared = new Set(
    sourcesOf('localhall')
      .flatMap(importsOf)
      .filter((target) => target.startsWith('src/')),
  );
  const faults = [
    ...sourcesOf('src').flatMap(upward),
    ...[...shared].flatMap((file) => {
      const way = wayToClient(file);
      return way ? [`the local server needs the client: ${way.join(' > ')}`] : [];
    }),
  ];
  for (const line of faults) console.error(line);
  process.exit(faults.length ? 1 : 0);
}
