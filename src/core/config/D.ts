import type { OnOffKey } from './OnOffType.ts';
import { FIRST_TABLES, type TableName } from './tableNames.ts';

/**
 * The rows of each table, by table name. A feature declares the tables and columns that it reads in a `declare module`
 * for this file. Tables that aren't declared can't be read.
 */
export interface Tables {
  accountLevel: AccountLevelRow;
  adConfig: AdRow;
  onoff: OnOffRow;
  wxImg: { img_url: string; img_id: string };
  wxImgScene: { ids: number[] };
}

export interface AccountLevelRow {
  level: number;
  /** Features that are unlocked at this level, as values of `FunctionType`. */
  funcUnlock?: number[];
}

/** The advertisement for a place in the game. */
export interface AdRow {
  /** The place, as a value of `AdSceneType`. */
  scene_type: number;
  /** Ids of the advertisement and the place on the platform. */
  ad_id: string;
  ad_scene: string;
  /** 1 if players who own the item for it can skip the advertisement. */
  minigameadv_off?: number;
}

export interface OnOffRow {
  id: number;
  key: OnOffKey;
  /** 0 if the feature is on, 1 if it is off. */
  ids: number;
}

/** Rows by id. A row may be missing for an id that comes from outside. */
export type Table<Row> = Record<string | number, Row | undefined>;

export type RowOf<Name> = Name extends keyof Tables ? Tables[Name] : unknown;

type Registry = { [Name in TableName | keyof Tables]: Table<RowOf<Name>> };

/** All configuration tables, complete once `on_load_bundle_ok` has been raised. */
export const D: Registry = Object.create(null);
for (const name of FIRST_TABLES) D[name] = Object.create(null);

/**
 * The rows of a table: those with integer ids first, in ascending order, then the others in the order in which they
 * were added.
 */
export function rowsOf<Row>(table: Table<Row>): Row[] {
  return Object.values(table) as Row[];
}
