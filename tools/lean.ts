import { existsSync } from 'node:fs';
import { relative } from 'node:path';
import { normalizePath, type Plugin } from 'vite';

const EMPTY = '\0empty';
/** Parts of the drawing library that the client doesn't need, such as those that load pictures and handle touches. */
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

/**
 * Files that only developers need. A release doesn't contain them, because they are only used if the client is built
 * for development.
 */
const DEVELOPER_TOOLS = [
  'src/battleroom/table/debugKeys.ts',
  'src/demo/bench.ts',
  'src/demo/shots.ts',
  'src/hall/main/debug/CConsole.ts',
  'src/hall/main/debug/FrameStats.ts',
  'src/hall/main/debug/VConsole.ts',
  'src/hall/main/debugKeys.ts',
  'src/hall/shop/cashier/UiTestCashier.ts',
  'src/table/overlays/SimpleGM.ts',
  'src/table/shows/cameraKeys.ts',
];

/** Ends the build of a release with an error if it contains a developer tool. */
export function refuseDeveloperTools(): Plugin {
  return {
    name: 'refuse-developer-tools',
    apply: (_config, { command, mode }) => command === 'build' && mode === 'production',
    generateBundle(_options, bundle) {
      const included = new Set<string>();
      for (const file of Object.values(bundle))
        if (file.type === 'chunk')
          for (const [id, { renderedLength }] of Object.entries(file.modules))
            if (renderedLength > 0) included.add(normalizePath(relative('.', id)));

      for (const file of DEVELOPER_TOOLS) {
        if (included.has(file)) this.error(`A release must not contain ${file}.`);
        if (!existsSync(file)) this.error(`Correct the list of developer tools: ${file} doesn't exist.`);
      }
    },
  };
}
