import { readFileSync } from 'node:fs';
import { basename, relative } from 'node:path';
import type { Plugin, Rolldown } from 'vite';

const MAIN = 'game.js';
const TABLES = /^(?:src\/(?:table|variants|battleroom|cards|chess|puzzles)|node_modules\/three)\//;

/** The packages with the client's code, besides the main one. */
export const CODE_PACKAGES = ['hall', 'tables'];

/**
 * Puts the client's code into the packages of a mini-game. Everything that loads later than the login is in a package of
 * its own, because the main package is limited to 4 MB and has to be downloaded before the game starts.
 */
export function packages(): Plugin {
  return {
    name: 'packages',
    enforce: 'post',
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        const chunks = Object.values(bundle).filter((file) => file.type === 'chunk');
        const packageOf = (chunk: Rolldown.OutputChunk) => {
          if (chunk.fileName === MAIN) return '';
          return chunk.moduleIds.some((id) => TABLES.test(relative('.', id))) ? 'tables' : 'hall';
        };

        /** Returns the packages that a chunk needs, with those of everything that it imports. */
        const neededPackages = (file: string, seen = new Set<string>()): Set<string> => {
          const chunk = bundle[file];
          if (seen.has(file) || chunk?.type !== 'chunk') return new Set();
          seen.add(file);
          const imported = chunk.imports.flatMap((name) => [...neededPackages(name, seen)]);
          return new Set([packageOf(chunk), ...imported].filter(Boolean));
        };

        const packagesOf = Object.fromEntries(
          chunks.map(({ fileName }) => [basename(fileName), [...neededPackages(fileName)]]),
        );
        const partsOf = (name: string) => chunks.filter((chunk) => packageOf(chunk) === name).map(wrapPart);
        const start = readFileSync('tools/miniGame/start.js', 'utf8');
        const main = [
          start,
          `GameGlobal.packagesOf = ${JSON.stringify(packagesOf)};\n`,
          ...partsOf(''),
          'GameGlobal.start();\n',
        ];
        const sources = new Map([[MAIN, main.join('')]]);
        for (const name of CODE_PACKAGES) sources.set(`${name}/game.js`, partsOf(name).join(''));

        for (const { fileName } of chunks) delete bundle[fileName];
        for (const [fileName, source] of sources) this.emitFile({ type: 'asset', fileName, source });
      },
    },
  };
}

/** Returns a chunk as a function that defines a module. */
function wrapPart({ fileName, code }: Rolldown.OutputChunk): string {
  // The platform's tools would look for the files in calls of `require`.
  const body = code.replace(/\brequire\(/g, 'load(');
  return `GameGlobal.parts['${basename(fileName)}'] = function (load, module, exports, loadPackage) {\n${body}\n};\n`;
}
