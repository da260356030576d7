import { PACKAGE_TABLES, SHARED_TABLES, type TableName } from './tableNames.ts';

/** Tables whose file has a different name. */
const FILE_NAMES: Partial<Record<TableName, string>> = { vipGrow: 'vipGrowTAvo', adConfig: 'videoConfig' };
const tableAddress = (name: TableName) => `ab_config://${FILE_NAMES[name] ?? name}`;
/**
 * Address of the file with all tables of a package, without the package id at its end. In that file, each table has the
 * name of its separate file. Some servers only have the separate files.
 */
export const ALL_TABLES_ADDRESS = 'ab_config://all_';

/** Each table with its address. If the address ends in "_", the package id is appended. */
export const TABLE_FILES: readonly (readonly [TableName, string])[] = [
  ...SHARED_TABLES.map((name) => [name, tableAddress(name)] as const),
  ...PACKAGE_TABLES.map((name) => [name, `${tableAddress(name)}_`] as const),
];
