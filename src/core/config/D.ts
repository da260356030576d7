import { FIRST_TABLES, type TableName } from './tableNames.ts';

/**
 * The rows of the tables by name. A feature declares the tables that it reads, with the columns it needs, in a
 * `declare module` for this file. A table that nobody declared has rows of any kind.
 */
export interface Tables {
  accountLevel: AccountLevelRow;
  onoff: OnOffRow;
  wxImgScene: { ids: number[] };
}

export interface AccountLevelRow {
  level: number;
  /** What opens at this level, as numbers of `FunctionType`. */
  funcUnlock?: number[];
}

export interface OnOffRow {
  id: number;
  key: string;
  /** 0 on, 1 off. */
  ids: number;
}

/** Rows by id; an id from outside may have none. */
export type Table<Row> = Record<string | number, Row | undefined>;

export type RowOf<Name> = Name extends keyof Tables ? Tables[Name] : any;

type Registry = { [Name in TableName | keyof Tables]: Table<RowOf<Name>> };

/** All configuration tables, complete once `on_load_remote_config_over` was raised. */
export const D: Registry = Object.create(null);
for (const name of FIRST_TABLES) D[name] = Object.create(null);

/** The rows in the table's own order: whole-number ids ascending, then the others as they came. */
export function rowsOf<Row>(table: Table<Row>): Row[] {
  return Object.values(table) as Row[];
}
