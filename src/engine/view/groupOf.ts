import { files } from '../assets/files.ts';
import { publishedUrl } from '../assets/publishedUrl.ts';

/** Returns a data URL with only one group of an SVG drawing, for an address such as "/art/cat.svg#cat-head". */
export async function groupOf(url: string): Promise<string> {
  const [file = '', id = ''] = url.split('#');
  const root = new DOMParser().parseFromString(await textOf(file), 'image/svg+xml').documentElement;
  const group = root.querySelector(`g[id="${id}"]`);
  if (!group) throw new Error(url);

  // Named groups inside this one are separate parts, so they are removed.
  for (const innerGroup of group.querySelectorAll('g[id]')) innerGroup.remove();
  group.removeAttribute('display');

  // The groups around this one stay, because they may move or scale it. Everything else in them is removed.
  let branch: Element = group;
  while (branch.parentElement && branch.parentElement !== root) {
    branch.parentElement.replaceChildren(branch);
    branch = branch.parentElement;
  }

  // Definitions, such as gradients, may be used in the group.
  root.replaceChildren(...root.querySelectorAll('defs'), branch);

  return `data:image/svg+xml,${encodeURIComponent(root.outerHTML)}`;
}

const texts = new Map<string, Promise<string>>();

/** Returns the text of a file, which is loaded only once. After a failure, the next call tries again. */
function textOf(file: string): Promise<string> {
  let text = texts.get(file);
  if (!text) {
    text = files.text(publishedUrl(file));
    text.catch(() => texts.delete(file));
    texts.set(file, text);
  }

  return text;
}
