import { folder, media } from 'virtual:media';

/**
 * Returns the URL of a drawing or sound. The code names these files by their path in the project, such as
 * "/art/item-coin.svg". In a release, their names also contain a version that changes with the content. URLs of other
 * files are returned unchanged.
 */
export function publishedUrl(path: string): string {
  const name = path.slice(1, path.lastIndexOf('.'));
  const file = media[name];
  return file ? `${folder}${name}${file[0]}` : path;
}
