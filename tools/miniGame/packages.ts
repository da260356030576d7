import { readFileSync } from 'node:fs';
import { basename } from 'node:path';
import type { Plugin, Rolldown } from 'vite';

const MAIN = 'game.js';
/** Scripts that come before the client's code and are published as they are. */
const FIRST_SCRIPTS = ['firstPicture', 'start'];

/**
 * Puts the client's code into the packages of a mini-game. Everything that loads later than the login is in the package
 * of the hall, because the main package is limited to 4 MB and has to be downloaded before the game starts.
 */
export function packages(): Plugin {
  return {
    name: 'packages',
    enforce: 'post',
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        const start = FIRST_SCRIPTS.map((name) => readFileSync(`tools/miniGame/${name}.js`, 'utf8')).join('\n');
        let [mainParts, laterParts] = ['', ''];
        for (const chunk of Object.values(bundle)) {
          if (chunk.type !== 'chunk') continue;
          if (chunk.fileName === MAIN) mainParts += wrapPart(chunk);
          else laterParts += wrapPart(chunk);
          delete bundle[chunk.fileName];
        }

        this.emitFile({ type: 'asset', fileName: MAIN, source: `${start}${mainParts}GameGlobal.start();\n` });
        this.emitFile({ type: 'asset', fileName: 'hall/game.js', source: laterParts });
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
