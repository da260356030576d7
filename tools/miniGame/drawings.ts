import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import sharp from 'sharp';

const CACHE = 'node_modules/.cache/drawings';
/**
 * Pixels per unit of a drawing. Most phones show between 1.5 and 1.8. The faces of tiles are drawn three times as large
 * as they are shown, and the words for moves are only seen for a moment.
 */
const DENSITY = 1.5;
const OTHER_DENSITIES: [names: RegExp, density: number][] = [
  [/^art\/tiles\/tile-/, 0.75],
  [/^art\/tiles\/call-/, 1],
];

export interface Drawing {
  end: '.png' | '.jpg';
  content: Buffer;
}

/** Turns a drawing into an image that the platform can read. Drawings without transparent parts become JPEG files. */
export async function rasterize(drawing: string, source: Buffer, width: number, height: number): Promise<Drawing> {
  const density = OTHER_DENSITIES.find(([names]) => names.test(drawing))?.[1] ?? DENSITY;
  const name = createHash('sha1').update(`${density}`).update(source).digest('hex').slice(0, 16);
  for (const end of ['.png', '.jpg'] as const) {
    const file = join(CACHE, name + end);
    if (existsSync(file)) return { end, content: readFileSync(file) };
  }

  const size = { width: Math.ceil(width * density), height: Math.ceil(height * density), fit: 'fill' as const };
  // Drawn only once, because that takes long for some drawings.
  const { data, info } = await sharp(source, { density: 72 * density })
    .resize(size)
    .ensureAlpha()
    .raw()
    .toBuffer({ resolveWithObject: true });
  const image = sharp(data, { raw: info });
  const end = isOpaque(data) ? '.jpg' : '.png';
  const content = await (end === '.jpg'
    ? image.jpeg({ quality: 88, mozjpeg: true })
    : image.png({ palette: true, effort: 7 })
  ).toBuffer();

  mkdirSync(CACHE, { recursive: true });
  writeFileSync(join(CACHE, `${name}${end}.${process.pid}`), content);
  renameSync(join(CACHE, `${name}${end}.${process.pid}`), join(CACHE, name + end));
  return { end, content };
}

/** Whether no pixel is transparent. Each pixel has four bytes, of which the last one is its opacity. */
function isOpaque(pixels: Buffer): boolean {
  for (let index = 3; index < pixels.length; index += 4) if (pixels[index] !== 255) return false;
  return true;
}

const TAG = /<(\/?)(\w+)([^>]*?)(\/?)>/g;

interface Element {
  tag: string;
  id: string;
  start: string;
  children: Element[];
}

/** Returns the named groups of a drawing whose parts move on their own, each as a drawing of the same size. */
export function groupsOf(name: string, svg: string): Map<string, string> {
  const groups = new Map<string, string>();
  if (!svg.includes(`<g id="${name}-`)) return groups;

  const root = parse(svg);
  const collect = (element: Element) => {
    if (element.tag === 'g' && element.id.startsWith(`${name}-`)) groups.set(element.id, write(root, element));
    element.children.forEach(collect);
  };
  collect(root);
  return groups;
}

/** Reads the elements of a drawing. Drawings contain no texts. */
function parse(svg: string): Element {
  const root: Element = { tag: '', id: '', start: '', children: [] };
  const open = [root];
  for (const [start, isEnd, tag = '', attributes = '', isEmpty] of svg.matchAll(TAG)) {
    if (isEnd) {
      open.pop();
      continue;
    }

    const element = { tag, id: /\bid="([^"]+)"/.exec(attributes)?.[1] ?? '', start, children: [] };
    open.at(-1)!.children.push(element);
    if (!isEmpty) open.push(element);
  }

  return root.children[0]!;
}

const contains = (element: Element, other: Element): boolean =>
  element === other || element.children.some((child) => contains(child, other));

/** Writes a drawing with only its definitions, one group, and the elements around that group. */
function write(element: Element, group: Element, isInside = false): string {
  const isGroup = element === group;
  const isPart = isInside && !(element.tag === 'g' && element.id);
  if (!isGroup && !isPart && element.tag !== 'defs' && !contains(element, group)) return '';

  const start = isGroup ? element.start.replace(' display="none"', '') : element.start;
  if (start.endsWith('/>')) return start;
  const isComplete = isInside || isGroup || element.tag === 'defs';
  const children = element.children.map((child) => write(child, group, isComplete));
  return `${start}${children.join('')}</${element.tag}>`;
}
