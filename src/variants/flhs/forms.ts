import { registerTable } from '../../table/table.ts';

registerTable({ games: [4113], load: () => import('./table.ts'), isfangyan: true });
