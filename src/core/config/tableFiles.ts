import { PACKAGE_TABLES, SHARED_TABLES, type TableName } from './tableNames.ts';

/** Tables whose file has a different name. */
const FILE_NAMES: Partial<Record<TableName, string>> = { vipGrow: 'vipGrowTAvo', adConfig: 'videoConfig' };
const tableAddress = (name: TableName) => `ab_config://${FILE_NAMES[name] ?? name}`;

/**
 * Address of a single file that contains all tables of a package, by the names of their separate files. The id of the
 * package has to be appended. If a server doesn't have this file, the separate files are loaded.
 */
export const ALL_TABLES_ADDRESS = 'ab_config://all_';

/** Each table with its address. If the address ends in "_", the package id is appended. */
export const TABLE_FILES: readonly (readonly [TableName, string])[] = [
  ...SHARED_TABLES.map((name) => [name, tableAddress(name)] as const),
  ...PACKAGE_TABLES.map((name) => [name, `${tableAddress(name)}_`] as const),
];
