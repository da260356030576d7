import { readFileSync } from 'node:fs';
import { basename } from 'node:path';
import type { Plugin, Rolldown } from 'vite';
import { PACKAGES } from '../../src/engine/miniGame/packageNames.ts';

const MAIN = 'game.js';
/** Scripts that come before the client's code and are published as they are. */
const FIRST_SCRIPTS = ['firstPicture', 'start'];
/** Code that players need at a table, but not in the hall. */
const TABLE_CODE =
  /[\\/](?:src[\\/](?:table|cards|chess|puzzles|battleroom|variants|engine[\\/]view[\\/]space)|node_modules[\\/]three)[\\/]/;
/** Windows of the hall that are in the folders of their games. */
const HALL_WINDOWS = /(?:UiGoldMain_other|uiActMaiPaiMj)\.ts$/;

/**
 * Puts the client's code into the packages of a mini-game. Only the code up to the login is in the main package, because
 * that one is limited to 4 MB and has to be downloaded before the game starts.
 */
export function packages(): Plugin {
  return {
    name: 'packages',
    enforce: 'post',
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        const chunks = Object.values(bundle).filter((file) => file.type === 'chunk');
        const tableFiles = findTableFiles(chunks);
        const packageOf = (file: string) => (tableFiles.has(basename(file)) ? 'tables' : 'hall');
        const code: Record<string, string> = { main: '' };
        for (const name of PACKAGES) code[name] = '';

        for (const chunk of chunks) {
          const name = chunk.fileName === MAIN ? 'main' : packageOf(chunk.fileName);
          code[name] += wrapPart(chunk, packageOf);
          delete bundle[chunk.fileName];
        }

        const start = FIRST_SCRIPTS.map((name) => readFileSync(`tools/miniGame/${name}.js`, 'utf8')).join('\n');
        this.emitFile({ type: 'asset', fileName: MAIN, source: `${start}${code.main}GameGlobal.start();\n` });
        // Every package needs a script, even if it only contains pictures or sounds.
        for (const name of PACKAGES) this.emitFile({ type: 'asset', fileName: `${name}/game.js`, source: code[name]! });
      },
    },
  };
}

/** Returns the names of the chunks that only tables need. Chunks that any other code imports are needed earlier. */
function findTableFiles(chunks: Rolldown.OutputChunk[]): Set<string> {
  const isTableModule = (id: string) => TABLE_CODE.test(id) && !HALL_WINDOWS.test(id);
  const isTableChunk = ({ moduleIds }: Rolldown.OutputChunk) => moduleIds.every(isTableModule);
  const chunksByFile = new Map(chunks.map((chunk) => [basename(chunk.fileName), chunk]));
  const tableFiles = new Set(chunks.filter(isTableChunk).map(({ fileName }) => basename(fileName)));

  const removeImportsOf = ({ imports }: Rolldown.OutputChunk) => {
    for (const file of imports.map((path) => basename(path)))
      if (tableFiles.delete(file)) removeImportsOf(chunksByFile.get(file)!);
  };
  for (const [file, chunk] of chunksByFile) if (!tableFiles.has(file)) removeImportsOf(chunk);
  return tableFiles;
}

/** Returns a chunk as a function that defines a module. */
function wrapPart({ fileName, code }: Rolldown.OutputChunk, packageOf: (file: string) => string): string {
  // The platform's tools would look for the files in calls of `require`. `load` also gets the name of the package.
  const body = code.replace(/\brequire\((["'`])(.+?)\1\)/g, (_call, quote: string, path: string) => {
    const file = basename(path);
    return `load(${quote}${file}${quote}, ${quote}${packageOf(file)}${quote})`;
  });
  return `GameGlobal.parts['${basename(fileName)}'] = function (load, module, exports, loadPackage) {\n${body}\n};\n`;
}
