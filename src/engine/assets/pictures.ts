import type { Atlas, Picture } from '../Picture.ts';
import { artFile } from './artFile.ts';
import { noteMissing } from './missing.ts';

/** How an address is drawn: as another address is ("art://item-coin"), or on its own. */
export type Drawing = string | Omit<Picture, 'address' | 'atlas'>;
/** Draws the members of a family by what their addresses have in place of the "*". */
export type Family = (name: string) => Drawing | null;

const drawings = new Map<string, Drawing>();
const families = new Map<string, Family>();
const made = new Map<string, Picture>();
const atlases = new Map<string, Atlas>();

/**
 * Says how pictures are drawn, by address. One that ends in "*" is a family:
 * `{ 'vip_res://*': (level) => `art://vip-${level}` }`.
 */
export function registerPictures(rows: Record<string, Drawing | Family>): void {
  for (const [address, row] of Object.entries(rows)) {
    if (typeof row === 'function') families.set(address.slice(0, -1), row);
    else drawings.set(address, row);
  }
  made.clear();
}

registerPictures({ 'art://*': artFile });

/** The picture at an address. One that is not known is noted as missing. */
export function pictureAt(address: string): Picture | null {
  const picture = findPicture(address);
  if (!picture) noteMissing('picture', address);
  return picture;
}

export function findPicture(address: string): Picture | null {
  // The system names the picture in an image file like this.
  const name = address.replace(/\/(?:spriteFrame|texture)$/, '');
  const known = made.get(name);
  if (known) return known;
  const [drawing, prefix] = drawingAt(name);
  // Drawn as another address it keeps that one, and with it the texture.
  const look = typeof drawing === 'string' ? findPicture(drawing) : drawing && { ...drawing, address: name };
  if (!look) return null;
  const picture = { ...look, atlas: atlasOf(prefix) };
  made.set(name, picture);
  return picture;
}

/** The family of pictures whose addresses go on from this one with "/" and the frame's name. */
export function findAtlas(address: string): Atlas | null {
  const prefix = `${address}/`;
  const known = [...drawings.keys(), ...families.keys()].some((name) => name.startsWith(prefix));
  return known ? atlasOf(prefix) : null;
}

/** How an address is drawn, and what the addresses of its family begin with. */
function drawingAt(address: string): [Drawing | null, prefix: string] {
  const own = drawings.get(address);
  const folder = address.slice(0, address.lastIndexOf('/') + 1);
  if (own) return [own, folder];
  for (let end = address.length - 1; end > 0; end--) {
    const prefix = address.slice(0, end);
    const drawing = families.get(prefix)?.(address.slice(end));
    if (drawing) return [drawing, prefix];
  }
  return [null, folder];
}

function atlasOf(prefix: string): Atlas {
  let atlas = atlases.get(prefix);
  if (!atlas) {
    atlas = { name: prefix.replace(/\/+$/, ''), frame: (name) => findPicture(prefix + name) };
    atlases.set(prefix, atlas);
  }
  return atlas;
}
