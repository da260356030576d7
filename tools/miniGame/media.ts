import { readdirSync, readFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import type { Plugin } from 'vite';
import { readMedia, sizeOf } from '../media.ts';
import { groupsOf, rasterize } from './drawings.ts';

const NAME = 'virtual:media';
/** The drawings that these source folders name are in the main package. All others arrive after the login screen. */
const FIRST_SCREENS = ['src/engine', 'src/ui/common', 'src/ui/kit', 'src/hall/start'];
/** How many drawings are converted at the same time. */
const WORKERS = 4;

/** Adds the drawings as images that the platform can read, and the sounds. */
export function miniGameMedia(): Plugin {
  return {
    name: 'mini-game-media',
    resolveId: (id) => (id === NAME ? `\0${NAME}` : undefined),
    async load(id) {
      if (id !== `\0${NAME}`) return undefined;

      const mentioned = namesIn(FIRST_SCREENS);
      const table: Record<string, unknown> = {};
      const first: string[] = [];
      const addDrawing = async (name: string, content: Buffer, width: number, height: number) => {
        const { end, content: image } = await rasterize(content, width, height);
        const isFirst = mentioned.has(name);
        this.emitFile({ type: 'asset', fileName: `${isFirst ? 'first/' : ''}${name}${end}`, source: image });
        if (isFirst) first.push(name);
        table[name] = [end, width, height];
      };

      const jobs = readMedia('.').map(({ name, extension, content }) => async () => {
        if (extension === '.mp3') {
          this.emitFile({ type: 'asset', fileName: `${name}.mp3`, source: content });
          table[name] = ['.mp3'];
          return;
        }

        const [width, height] = sizeOf(extension, content)!;
        await addDrawing(name, content, width, height);
        if (extension !== '.svg') return;
        for (const [group, svg] of groupsOf(basename(name), content.toString())) {
          const { content: image } = await rasterize(Buffer.from(svg), width, height);
          this.emitFile({ type: 'asset', fileName: `art/groups/${group}.png`, source: image });
        }
      });

      await Promise.all(
        Array.from({ length: WORKERS }, async () => {
          for (let job = jobs.shift(); job; job = jobs.shift()) await job();
        }),
      );

      for (const folder of ['art', 'sound'])
        this.emitFile({ type: 'asset', fileName: `${folder}/game.js`, source: '' });
      return `export const media = ${JSON.stringify(table)}; export const first = ${JSON.stringify(first)};`;
    },
  };
}

/** Returns the names of all drawings that the source files in these folders mention, such as "art/item-coin". */
function namesIn(folders: string[]): Set<string> {
  const names = new Set<string>();
  for (const folder of folders)
    for (const file of readdirSync(folder, { recursive: true, encoding: 'utf8' }))
      if (file.endsWith('.ts') && !/\.(?:test|shots)\.ts$/.test(file))
        for (const [, name] of readFileSync(join(folder, file), 'utf8').matchAll(/art:?\/\/?([\w/-]+)/g))
          names.add(`art/${name}`);
  return names;
}
