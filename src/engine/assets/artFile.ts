import { media } from 'virtual:media';
import type { Drawing } from './pictures.ts';

/** Returns the drawing in art/ with this name, such as "item-coin" or "tiles/op-hu". */
export function artFile(name: string): Drawing | null {
  const file = media[`art/${name}`];
  if (!file) return null;

  // `end` is the end of the published file's name. In a release, it begins with a version.
  const [end, width = 0, height = 0] = file;
  const extension = end.slice(end.lastIndexOf('.'));
  return { width, height, source: `/art/${name}${extension}` };
}
