import { publishedUrl } from './publishedUrl.ts';

/** Returns the picture with only one group of a drawing. The build has made one for each group. */
export async function groupOf(url: string): Promise<string> {
  const [drawing = '', group] = url.split('#');
  return publishedUrl(drawing).replace(/\.\w+$/, `/${group}.png`);
}
