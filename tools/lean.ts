import type { Plugin } from 'vite';

const EMPTY = '\0empty';
/** Its own ways to load pictures and to take touches, which it would only fetch if it was asked to. */
const UNUSED = /[\\/](?:browserAll|webworkerAll|spritesheet[\\/]init)\.mjs$/;

/** Leaves out those parts of the drawing library that nothing here uses but that its other parts name. */
export function lean(): Plugin {
  return {
    name: 'lean',
    enforce: 'pre',
    resolveId: (id) => (UNUSED.test(id) ? EMPTY : undefined),
    load: (id) => (id === EMPTY ? 'export {};' : undefined),
  };
}
