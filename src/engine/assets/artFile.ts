import sizes from 'virtual:art';
import type { Drawing } from './pictures.ts';

/** The drawing in art/ of that name, as "item-coin" or "tiles/op-hu". */
export function artFile(name: string): Drawing | null {
  const size = sizes[name];
  if (!size) return null;
  const [width, height, ending] = size;
  return { width, height, source: `/art/${name}.${ending}` };
}
