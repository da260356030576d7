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
const RUNTIME_IMPORT = /^(?:import|export)\s(?!type\b)[^;]*?from '(\.[^']+)'|^import '(\.[^']+)'/gm;

const floorOf = (file: string) => FLOORS.findIndex((floor) => floor.includes(relative('src', file).split('/')[0]!));

/** Prints every import that goes up; types may. */
export function main(): void {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.ts') && !/\.(?:test|shots)\.ts$/.test(file))
    .map((file) => join('src', file));
  const upward = files.flatMap((file) => {
    const own = floorOf(file);
    if (own < 0) return [];
    return [...readFileSync(file, 'utf8').matchAll(RUNTIME_IMPORT)]
      .map(([, from, bare]) => resolve(dirname(file), from ?? bare!))
      .filter((target) => existsSync(target) && floorOf(relative('.', target)) > own)
      .map((target) => `${file} imports ${relative('.', target)} from a floor above`);
  });
  for (const line of upward) console.error(line);
  process.exit(upward.length ? 1 : 0);
}
