import { PACKAGE_TABLES, SHARED_TABLES, type TableName } from './tableNames.ts';

/** Tables whose file has another name. */
const FILES: Partial<Record<TableName, string>> = { vipGrow: 'vipGrowTAvo', adConfig: 'videoConfig' };
const address = (name: TableName) => `ab_config://${FILES[name] ?? name}`;
/** All tables of a package in one file, by the names of their own. Servers without it have only those. */
export const ALL_TABLES = 'ab_config://all_';

/** Each table with its address; one that ends in "_" goes on with the package id. */
export const TABLE_FILES: readonly (readonly [TableName, string])[] = [
  ...SHARED_TABLES.map((name) => [name, address(name)] as const),
  ...PACKAGE_TABLES.map((name) => [name, `${address(name)}_`] as const),
];
