import type { TableRows } from './resources.ts';

const modules = import.meta.glob<Record<string, object>>(['./tables/*.ts', '!./tables/*.test.ts'], { eager: true });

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
  if (feature) (tables[name!] as TableRows<any>).rows.push(...(module[name!] as TableRows<any>['rows']));
}
for (const [name, table] of Object.entries(tables)) {
  if (table && 'rows' in table) checkIds(name, table as TableRows<any>);
}

/** Two rows with the same id are an error, because one would silently replace the other in the client. */
function checkIds(name: string, { id, rows }: TableRows<any>): void {
  const ids = new Set<unknown>();
  for (const row of rows) {
    if (ids.has(row[id])) throw new Error(`${name} has two rows ${row[id]}`);
    ids.add(row[id]);
  }
}
