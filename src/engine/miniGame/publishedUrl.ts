import { first, media } from 'virtual:media';

const isFirst = new Set(first);

/** Returns the path of a drawing or sound in the package. Drawings of the first screens are in a folder of their own. */
export function publishedUrl(path: string): string {
  const name = path.slice(1, path.lastIndexOf('.'));
  const file = media[name];
  if (!file) return path;
  return `${isFirst.has(name) ? 'first/' : ''}${name}${file[0]}`;
}
