import type { Atlas, Picture } from '../Picture.ts';
import { artFile } from './artFile.ts';
import { noteMissing } from './missingAssets.ts';

/**
 * How the picture at an address is drawn: like that at another address ("art://item-coin"), or from a source of its
 * own.
 */
export type Drawing = string | Omit<Picture, 'address' | 'atlas'>;
/**
 * Returns the drawing for an address that was registered with a "*" at its end. `name` is what the address has in place
 * of the "*".
 */
type Family = (name: string) => Drawing | null;

const drawings = new Map<string, Drawing>();
const families = new Map<string, Family>();
const pictureCache = new Map<string, Picture>();
const atlases = new Map<string, Atlas>();

/**
 * Defines how pictures are drawn, by address. An address that ends in "*" is a family: `{ 'vip_res://*': (level) =>
 * `art://vip-${level}` }`.
 */
export function registerPictures(rows: Record<string, Drawing | Family>): void {
  for (const [address, row] of Object.entries(rows)) {
    if (typeof row === 'function') families.set(address.slice(0, -1), row);
    else drawings.set(address, row);
  }
  pictureCache.clear();
}

registerPictures({ 'art://*': artFile });

/** Returns the picture at an address. An unknown address is recorded as missing. */
export function pictureAt(address: string): Picture | null {
  const picture = findPicture(address);
  if (!picture) noteMissing('picture', address);
  return picture;
}

/** Returns the picture at an address, or null if there is none. */
export function findPicture(address: string): Picture | null {
  // Addresses of pictures in image files may have one of these endings.
  const name = address.replace(/\/(?:spriteFrame|texture)$/, '');
  const cachedPicture = pictureCache.get(name);
  if (cachedPicture) return cachedPicture;

  const registration = findDrawing(name);
  if (!registration) return null;

  const { drawing, atlasPrefix } = registration;
  const source = resolveDrawing(drawing, name);
  if (!source) return null;

  const picture = { ...source, atlas: atlasOf(atlasPrefix) };
  pictureCache.set(name, picture);

  return picture;
}

/**
 * Returns what is drawn for the picture at `address`. If its drawing only names another picture, that picture is
 * returned with its own address, so that both share a texture.
 */
function resolveDrawing(drawing: Drawing, address: string): Omit<Picture, 'atlas'> | null {
  const isOtherPicture = typeof drawing === 'string';
  if (isOtherPicture) return findPicture(drawing);
  return { ...drawing, address };
}

/** Returns an atlas of all pictures whose address begins with this one and a "/"; null if there are none. */
export function findAtlas(address: string): Atlas | null {
  const prefix = `${address}/`;
  const names = [...drawings.keys(), ...families.keys()];
  const hasPictures = names.some((name) => name.startsWith(prefix));
  return hasPictures ? atlasOf(prefix) : null;
}

/**
 * Finds out how the picture at an address is drawn. `atlasPrefix` is the beginning of the address that all pictures of
 * its atlas share.
 */
function findDrawing(address: string): { drawing: Drawing; atlasPrefix: string } | null {
  const ownDrawing = drawings.get(address);
  if (ownDrawing) {
    const folder = address.slice(0, address.lastIndexOf('/') + 1);
    return { drawing: ownDrawing, atlasPrefix: folder };
  }

  // The address may belong to a family, which is registered for all addresses with the same beginning. If there are
  // several, the longest beginning counts.
  for (let end = address.length - 1; end > 0; end--) {
    const prefix = address.slice(0, end);
    const drawing = families.get(prefix)?.(address.slice(end));
    if (drawing) return { drawing, atlasPrefix: prefix };
  }

  return null;
}

/** Returns the atlas of all pictures whose address begins with the prefix. */
function atlasOf(prefix: string): Atlas {
  const existingAtlas = atlases.get(prefix);
  if (existingAtlas) return existingAtlas;

  const atlas: Atlas = { name: prefix.replace(/\/+$/, ''), frame: (name) => findPicture(prefix + name) };
  atlases.set(prefix, atlas);
  return atlas;
}
