import { readdirSync, readFileSync } from 'node:fs';
import { join, parse, resolve } from 'node:path';
import type { Plugin } from 'vite';

const NAME = 'virtual:art';
const FOLDER = 'art';

/** Width, height and file extension of each picture, by its name, e.g. "tiles/op-hu". */
function readSizes(): Record<string, [width: number, height: number, ending: string]> {
  const sizes: ReturnType<typeof readSizes> = {};
  for (const file of readdirSync(FOLDER, { recursive: true, encoding: 'utf8' }).sort()) {
    const { dir, name, ext } = parse(file);
    const size = SIZE_READERS[ext]?.(readFileSync(join(FOLDER, file)));
    if (size) sizes[dir ? `${dir}/${name}` : name] = [...size, ext.slice(1)];
  }
  return sizes;
}

const SIZE_READERS: Record<string, ((bytes: Buffer) => [number, number]) | undefined> = {
  '.svg': (bytes) => {
    const tag = /<svg[^>]*>/.exec(bytes.toString('utf8', 0, 1000))?.[0] ?? '';
    const readSide = (side: string) => Number(new RegExp(`\\s${side}="([\\d.]+)`).exec(tag)?.[1]);
    return [readSide('width'), readSide('height')];
  },
  // The size comes after 20 bytes of file headers, a frame tag of 3 bytes and a start code of 3 bytes.
  '.webp': (bytes) => [bytes.readUInt16LE(26) & 0x3fff, bytes.readUInt16LE(28) & 0x3fff],
};

/** Tells the client how large its pictures are, so that windows can be laid out before the pictures have loaded. */
export function art(): Plugin {
  return {
    name: 'art',
    resolveId: (id) => (id === NAME ? `\0${NAME}` : undefined),
    load: (id) => (id === `\0${NAME}` ? `export default ${JSON.stringify(readSizes())}` : undefined),
    // A changed drawing reloads the page of the development server.
    hotUpdate({ file }) {
      const module = file.startsWith(`${resolve(FOLDER)}/`) && this.environment.moduleGraph.getModuleById(`\0${NAME}`);
      return module ? [module] : undefined;
    },
  };
}
