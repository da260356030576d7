import { publishedUrl } from './publishedUrl.ts';

/** Returns the picture with only one group of a drawing. The build has made one for each group. */
export async function groupOf(url: string): Promise<string> {
  const [drawing = '', group] = url.split('#');
  // The main package contains no groups, because nothing moves before the hall.
  const file = publishedUrl(drawing).replace(/^first\//, 'hall/');
  return file.replace(/\.\w+$/, `/${group}.png`);
}
