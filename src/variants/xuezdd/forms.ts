/*
 * Registers game 4041, whose table module is imported only when `load` is called.
 */
import { registerTable } from '../../table/table.ts';

registerTable({ games: [4041], load: () => import('./table.ts'), isfangyan: true });
