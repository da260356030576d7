import { registerTable } from '../../table/table.ts';

registerTable({ games: [4119], load: () => import('./table.ts'), isreplay: false });
