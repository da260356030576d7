import type { Plugin } from 'vite';

const EMPTY = '\0empty';
/** The library's own code for loading pictures and handling touches, which it would only load on request. */
const UNUSED_MODULES = /[\\/](?:browserAll|webworkerAll|spritesheet[\\/]init)\.mjs$/;

/** Leaves out parts of the drawing library that aren't used here, although its other parts import them. */
export function omitUnusedModules(): Plugin {
  return {
    name: 'lean',
    enforce: 'pre',
    resolveId: (id) => (UNUSED_MODULES.test(id) ? EMPTY : undefined),
    load: (id) => (id === EMPTY ? 'export {};' : undefined),
  };
}
