import sizes from 'virtual:art';
import type { Drawing } from './pictures.ts';

/** Returns the drawing in art/ with this name, such as "item-coin" or "tiles/op-hu". */
export function artFile(name: string): Drawing | null {
  const size = sizes[name];
  if (!size) return null;
  const [width, height, ending] = size;
  return { width, height, source: `/art/${name}.${ending}` };
}
