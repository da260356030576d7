import { registerTable } from '../../table/table.ts';

registerTable({ games: [4143], load: () => import('./table.ts'), isreplay: false });
