import { media } from 'virtual:media';

/** Returns the path of a drawing or sound in the packages of the mini-game. */
export function publishedUrl(path: string): string {
  const name = path.slice(1, path.lastIndexOf('.'));
  const file = media[name];
  if (!file) return path;

  const [end, , , folder = ''] = file;
  return folder + name + end;
}
