import type { Atlas, Picture } from '../Picture.ts';
import { findAtlas, findPicture } from './pictures.ts';

/** What an asset of each kind is. Floors above add theirs by declaration merging. */
export interface AssetKinds {
  picture: Picture;
  atlas: Atlas;
  text: string;
  json: any;
}
export type AssetKind = keyof AssetKinds;

type Finder<Kind extends AssetKind> = (address: string) => AssetKinds[Kind] | null;

const finders: { [Kind in AssetKind]?: Finder<Kind> } = { picture: findPicture, atlas: findAtlas };
const makers: { [Kind in AssetKind]?: Finder<Kind> } = {};
const rows = new Map<string, unknown>();

/** Puts assets under the addresses by which the system knows them. */
export function registerAssets<Kind extends AssetKind>(kind: Kind, assets: Record<string, AssetKinds[Kind]>): void {
  for (const [address, asset] of Object.entries(assets)) rows.set(`${kind} ${address}`, asset);
}

/** For a kind that has a table of its own; `make` gives something for an address that nobody knows. */
export function findAssetsBy<Kind extends AssetKind>(kind: Kind, find: Finder<Kind>, make?: Finder<Kind>): void {
  finders[kind] = find as (typeof finders)[Kind];
  makers[kind] = make as (typeof makers)[Kind];
}

/** What stands at an address now. */
export function findAsset<Kind extends AssetKind>(kind: Kind, address: string): AssetKinds[Kind] | null {
  const find = finders[kind] as Finder<Kind> | undefined;
  return (rows.get(`${kind} ${address}`) as AssetKinds[Kind] | undefined) ?? find?.(address) ?? null;
}

/** What shows in place of an asset that can't be had, for the kinds that others wait for. */
export function assetInPlace<Kind extends AssetKind>(kind: Kind, address: string): AssetKinds[Kind] | null {
  return (makers[kind] as Finder<Kind> | undefined)?.(address) ?? null;
}
