import type { Atlas, Picture } from '../Picture.ts';
import { findAtlas, findPicture } from './pictures.ts';

/** The type of each kind of asset. Layers above add their own kinds by declaration merging. */
export interface AssetKinds {
  picture: Picture;
  atlas: Atlas;
  text: string;
  json: any;
}
export type AssetKind = keyof AssetKinds;

type Finder<Kind extends AssetKind> = (address: string) => AssetKinds[Kind] | null;

const finders: { [Kind in AssetKind]?: Finder<Kind> } = { picture: findPicture, atlas: findAtlas };
const substituteMakers: { [Kind in AssetKind]?: Finder<Kind> } = {};
const assetsByKey = new Map<string, unknown>();

/** Registers assets under the addresses by which the code requests them. */
export function registerAssets<Kind extends AssetKind>(kind: Kind, assets: Record<string, AssetKinds[Kind]>): void {
  for (const [address, asset] of Object.entries(assets)) assetsByKey.set(`${kind} ${address}`, asset);
}

/**
 * Sets the function that finds assets of a kind, for assets that aren't registered one by one with `registerAssets`.
 * `make` creates a substitute for an unknown address.
 */
export function findAssetsBy<Kind extends AssetKind>(kind: Kind, find: Finder<Kind>, make?: Finder<Kind>): void {
  finders[kind] = find as (typeof finders)[Kind];
  substituteMakers[kind] = make as (typeof substituteMakers)[Kind];
}

/** Returns the asset at an address, or null if there is none. */
export function findAsset<Kind extends AssetKind>(kind: Kind, address: string): AssetKinds[Kind] | null {
  const registeredAsset = assetsByKey.get(`${kind} ${address}`) as AssetKinds[Kind] | undefined;
  const find = finders[kind] as Finder<Kind> | undefined;
  return registeredAsset ?? find?.(address) ?? null;
}

/**
 * Returns a substitute for an asset that can't be loaded, or null if its kind has none. With a substitute, code that
 * waits for the asset can continue.
 */
export function substituteAsset<Kind extends AssetKind>(kind: Kind, address: string): AssetKinds[Kind] | null {
  const make = substituteMakers[kind] as Finder<Kind> | undefined;
  return make?.(address) ?? null;
}
