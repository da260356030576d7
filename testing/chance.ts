import crypto from 'node:crypto';
import { syncBuiltinESMExports } from 'node:module';
import { randomInt } from '../src/core/tools/random.ts';

/**
 * Replaces random numbers by seeded ones. They are the same for every test file, so that failures can be repeated. The
 * environment variable SEED selects other numbers.
 */
let state = Number(process.env.SEED ?? 1);

Math.random = () => {
  state = (state + 0x6d2b79f5) | 0;
  let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
  mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
  return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
};

// The hall draws seats and opponents with secure random numbers, which would otherwise lead to another game each time.
Object.assign(crypto, {
  randomInt: (first: number, end?: number) => (end === undefined ? randomInt(0, first) : randomInt(first, end)),
});
syncBuiltinESMExports();
