import type { TableRows } from './resources.ts';

const modules = import.meta.glob<Record<string, object>>(['./tables/*.ts', '!**/*.test.ts'], { eager: true });

/**
 * Each file in `tables/` exports one table under its own name: rows, or any plain JSON. Files named
 * `<table>.<feature>.ts` export more rows for an existing table. They are added to the table itself, so that all code
 * that reads the table finds them.
 */
export const tables: Record<string, object | undefined> = {};

for (const [path, module] of Object.entries(modules)) {
  const [, name, feature] = path.match(/(\w+)(\.\w+)?\.ts$/)!;
  if (!feature) tables[name!] = module[name!];
}
for (const [path, module] of Object.entries(modules)) {
  const [, name, feature] = path.match(/(\w+)(\.\w+)?\.ts$/)!;
  if (feature) addRows(path, tables[name!] as TableRows<string>, module[name!] as TableRows<string>['rows']);
}

function addRows(path: string, { id, rows }: TableRows<string>, newRows: TableRows<string>['rows']): void {
  for (const row of newRows) {
    if (rows.some((other) => other[id] === row[id])) throw new Error(`${path}: there is a row ${row[id]} already`);
    rows.push(row);
  }
}
