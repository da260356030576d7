import { media } from 'virtual:media';
import type { Drawing } from './pictures.ts';

/** Returns the drawing in art/ with this name, such as "item-coin" or "tiles/op-hu". */
export function artFile(name: string): Drawing | null {
  const file = media[`art/${name}`];
  if (!file) return null;
  const [end, width = 0, height = 0] = file;
  return { width, height, source: `/art/${name}${end.slice(end.lastIndexOf('.'))}` };
}
