/*
 * Registers game 1066, whose table code is imported only on demand.
 */
import { registerTable } from '../../table/table.ts';

registerTable({ games: [1066], load: () => import('./table.ts') });
