/*
 * Registers one table for three game numbers and imports it lazily.
 */
import { registerTable } from '../../table/table.ts';

registerTable({ games: [4064, 4121, 4122], load: () => import('./table.ts'), isfangyan: true });
