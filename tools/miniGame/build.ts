import { dirname, resolve } from 'node:path';
import { build, loadEnv, type Plugin } from 'vite';
import type { Replacements } from '../../src/engine/miniGame/replaced.ts';
import { omitUnusedModules, refuseDeveloperTools } from '../lean.ts';
import { miniGameFonts } from './fonts.ts';
import { miniGameMedia } from './media.ts';
import { packages } from './packages.ts';
import { project } from './project.ts';

const ENGINE = 'src/engine';
const OWN_MODULES = `${ENGINE}/miniGame`;
/** The folders of the engine's modules that those with the same names in `OWN_MODULES` replace. */
const REPLACED: Record<keyof Replacements, string> = {
  page: 'dom',
  inputElement: 'dom',
  frameElement: 'dom',
  fonts: 'text',
  cssFont: 'text',
  groupOf: 'view',
  publishedUrl: 'assets',
};
/** What `browserGlobals.ts` provides in place of a browser. */
const GLOBALS =
  'document WebGLRenderingContext Image Path2D performance navigator structuredClone TextEncoder TextDecoder btoa atob AudioContext OfflineAudioContext GainNode AudioBufferSourceNode addEventListener';

function ownModules(): Plugin {
  const replacements = new Map(
    Object.entries(REPLACED).map(([name, folder]) => [
      resolve(ENGINE, folder, `${name}.ts`),
      resolve(OWN_MODULES, `${name}.ts`),
    ]),
  );

  return {
    name: 'own-modules',
    enforce: 'pre',
    resolveId(source, importer) {
      if (!importer || !source.startsWith('.')) return undefined;
      return replacements.get(resolve(dirname(importer), source));
    },
    // Packages of a mini-game are always complete, so there is nothing to load before a chunk runs.
    load: (id) => (id.includes('vite/preload-helper') ? 'export const __vitePreload = (load) => load();' : undefined),
  };
}

/** Writes the project of a mini-game, which the platform's developer tools can open and upload. */
export async function buildMiniGame(folder: string, mode = 'production'): Promise<void> {
  const globals = resolve(OWN_MODULES, 'browserGlobals.ts');
  const inject = Object.fromEntries(GLOBALS.split(' ').map((name) => [name, [globals, name] as [string, string]]));

  const { MINI_GAME_ID, MINI_GAME_ENV = '0' } = loadEnv(mode, '.', 'MINI_GAME_');

  await build({
    configFile: false,
    mode,
    logLevel: 'warn',
    define: {
      'globalThis.wx': 'wx',
      'globalThis.dovConf': `({ env: ${Number(MINI_GAME_ENV)} })`,
      'import.meta.url': '""',
    },
    plugins: [
      ownModules(),
      miniGameFonts(),
      miniGameMedia(),
      omitUnusedModules(),
      refuseDeveloperTools(),
      packages(),
      project(MINI_GAME_ID),
    ],
    build: {
      outDir: resolve(folder),
      target: ['safari14', 'chrome80'],
      modulePreload: false,
      // The platform's tools leave out files with other endings.
      license: { fileName: 'licenses/code.txt' },
      chunkSizeWarningLimit: 10_000,
      minify: mode === 'production',
      rolldownOptions: {
        input: 'src/miniGame.ts',
        transform: { inject },
        output: { format: 'cjs', strict: true, entryFileNames: 'game.js', chunkFileNames: 'code/[name].js' },
      },
    },
  });
}
