import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { basename, join, parse } from 'node:path';
import sharp from 'sharp';
import type { Plugin } from 'vite';

const NAME = 'virtual:media';
const FOLDERS = ['art', 'sound'];
/**
 * Length of the part of a published name that depends on the file's content. With three characters, one changed file in
 * 262,144 keeps its name. Longer names would make the client larger.
 */
const VERSION_LENGTH = 3;

interface MediaFile {
  /** Path without the extension, e.g. "art/tiles/op-hu". */
  name: string;
  extension: string;
  content: Buffer;
}

/** Reads all drawings and sounds of the project in the folder `root`. */
export function readMedia(root: string): MediaFile[] {
  return FOLDERS.flatMap((folder) =>
    readdirSync(join(root, folder), { recursive: true, encoding: 'utf8' })
      .map((file) => `${folder}/${file}`)
      // On a Mac, each folder that was opened in the Finder contains a hidden file.
      .filter((path) => statSync(join(root, path)).isFile() && !basename(path).startsWith('.'))
      .sort()
      .map((path) => {
        const { dir, name, ext } = parse(path);
        return { name: `${dir}/${name}`, extension: ext, content: readFileSync(join(root, path)) };
      }),
  );
}

/**
 * Returns the part of a published file's name that changes with its content, so that browsers can cache it for good.
 */
const versionOf = (content: Buffer): string =>
  createHash('sha1').update(content).digest('base64url').slice(0, VERSION_LENGTH);

type Size = [width: number, height: number];

const SIZE_READERS: Record<string, ((bytes: Buffer) => Size | Promise<Size>) | undefined> = {
  '.svg': (bytes) => {
    const tag = /<svg[^>]*>/.exec(bytes.toString('utf8', 0, 1000))?.[0] ?? '';
    const readSide = (side: string) => Number(new RegExp(`\\s${side}="([\\d.]+)`).exec(tag)?.[1]);
    return [readSide('width'), readSide('height')];
  },
  '.webp': async (bytes) => {
    const { width, height } = await sharp(bytes).metadata();
    return [width, height];
  },
};

/** Returns the size of a drawing in design units; undefined for sounds. */
export const sizeOf = async (extension: string, content: Buffer): Promise<Size | undefined> =>
  SIZE_READERS[extension]?.(content);

/**
 * Adds the drawings and sounds to a build, and tells the client their published names. It also tells the client how
 * large the drawings are, so that windows can be laid out before the drawings have loaded.
 */
export function media(): Plugin {
  let isBuild = false;
  let root = '';
  /** Addresses of the published files by path, e.g. "/art/tiles/op-hu.svg". */
  const publishedUrls = new Map<string, string>();
  return {
    name: 'media',
    configResolved(config) {
      isBuild = config.command === 'build';
      root = config.root;
    },
    resolveId: (id) => (id === NAME ? `\0${NAME}` : undefined),
    async load(id) {
      if (id !== `\0${NAME}`) return undefined;

      const rows = readMedia(root).map(async ({ name, extension, content }) => {
        const end = isBuild ? `-${versionOf(content)}${extension}` : extension;
        if (isBuild) {
          publishedUrls.set(`/${name}${extension}`, `/assets/${name}${end}`);
          this.emitFile({ type: 'asset', fileName: `assets/${name}${end}`, source: content });
        }
        return [name, [end, ...((await sizeOf(extension, content)) ?? [])]];
      });

      const table = JSON.stringify(Object.fromEntries(await Promise.all(rows)));
      return `export const folder = '${isBuild ? '/assets/' : '/'}'; export const media = ${table};`;
    },
    // Drawings that the page itself shows are marked with "vite-ignore", because Vite would publish a second copy of
    // them.
    transformIndexHtml: {
      order: 'post',
      handler: (html) => html.replace(/(?<=")\/art\/[^"]+/g, (path) => publishedUrls.get(path) ?? path),
    },
    // If a drawing or sound changes, the development server reloads the page.
    hotUpdate({ file }) {
      const isMedia = FOLDERS.some((folder) => file.startsWith(`${root}/${folder}/`));
      const module = isMedia && this.environment.moduleGraph.getModuleById(`\0${NAME}`);
      return module ? [module] : undefined;
    },
  };
}
