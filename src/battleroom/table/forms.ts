import { registerTable } from '../../table/table.ts';

registerTable({ games: [4148], load: () => import('./table.ts'), isfangyan: true, isreplay: false });
