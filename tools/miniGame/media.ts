import { readdirSync, readFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import type { Plugin } from 'vite';
import { FIRST_SCREENS } from '../fonts.ts';
import { readMedia, sizeOf } from '../media.ts';
import { groupsOf, rasterize } from './drawings.ts';

const NAME = 'virtual:media';
/** Drawings that these source folders name are in the main package. */
const FIRST_DRAWINGS = [...FIRST_SCREENS, 'src/ui/kit'];
/** Drawings that these source folders name are in the package of the hall, because players see them after the login. */
const AFTER_LOGIN = ['src/hall/main', 'src/services/activity', 'src/hall/newPlayer', 'src/hall/school/story'];
/**
 * The packages of all other drawings, by name. The first match counts; what matches nothing is in the package "art". The
 * platform downloads a package as a whole, so the drawings of the hall come with its code.
 */
const PLACES: [folder: string, names: RegExp][] = [
  ['first/', /^scene-(?:house-\w+-night|tree|bush|lotus)/],
  ['hall/', /^(?:hall-(?:day|night)$|(?:game|menu|face|frame|glyph|rank|item|scene-lantern)-)/],
  // These appear for a moment at tables. Frequent calls are in the package of the tables.
  ['effects/', /^(?:tiles\/call-(?!(?:chi|peng|gang|hu|zimo|ting|guohu|buhua)$)|(?:throw|emote|skill)-)/],
  ['tables/', /^(?:(?:tiles|cards|chess)\/|card-)/],
];
/** Where the moving parts of figures are. Before the hall, figures don't move. */
const groupFolderOf = (folder: string) => (folder === 'first/' ? 'hall/' : folder);
/** How many drawings are converted at the same time. */
const WORKERS = 4;

/** Adds the drawings as images that the platform can read, and the sounds. */
export function miniGameMedia(): Plugin {
  return {
    name: 'mini-game-media',
    resolveId: (id) => (id === NAME ? `\0${NAME}` : undefined),
    async load(id) {
      if (id !== `\0${NAME}`) return undefined;

      const firstNames = namesIn(FIRST_DRAWINGS, /art:?\/\/?([\w/-]+)/g);
      // Icons are named without the beginning of their address.
      const hallNames = namesIn(AFTER_LOGIN, /'(?:art:\/\/)?([\w/-]+)/g);
      const table: Record<string, unknown> = {};
      const folderOf = (drawing: string) => {
        if (firstNames.has(drawing)) return 'first/';
        if (hallNames.has(drawing)) return 'hall/';
        return PLACES.find(([, names]) => names.test(drawing))?.[0] ?? '';
      };
      const jobs = readMedia('.').map(({ name, extension, content }) => async () => {
        if (extension === '.mp3') {
          this.emitFile({ type: 'asset', fileName: `${name}.mp3`, source: content });
          table[name] = ['.mp3'];
          return;
        }

        const [width, height] = (await sizeOf(extension, content))!;
        const { end, content: image } = await rasterize(name, content, width, height);
        const folder = folderOf(name.slice('art/'.length));
        this.emitFile({ type: 'asset', fileName: `${folder}${name}${end}`, source: image });
        table[name] = [end, width, height, folder];

        if (extension !== '.svg') return;
        for (const [group, svg] of groupsOf(basename(name), content.toString())) {
          const { content: part } = await rasterize(name, Buffer.from(svg), width, height);
          this.emitFile({ type: 'asset', fileName: `${groupFolderOf(folder)}${name}/${group}.png`, source: part });
        }
      });

      await Promise.all(
        Array.from({ length: WORKERS }, async () => {
          for (let job = jobs.shift(); job; job = jobs.shift()) await job();
        }),
      );

      return `export const media = ${JSON.stringify(table)};`;
    },
  };
}

/** Returns everything in the source files of these folders that could be the name of a drawing, such as "item-coin". */
function namesIn(folders: string[], pattern: RegExp): Set<string> {
  const names = new Set<string>();
  for (const folder of folders)
    for (const file of readdirSync(folder, { recursive: true, encoding: 'utf8' }))
      if (file.endsWith('.ts') && !/\.(?:test|shots)\.ts$/.test(file))
        for (const [, name] of readFileSync(join(folder, file), 'utf8').matchAll(pattern)) names.add(name!);
  return names;
}
