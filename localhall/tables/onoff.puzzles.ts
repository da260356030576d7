import type { TableRows } from '../resources.ts';

/** Switch for streamers' promotion codes. Players who have such a code can also play the endgame puzzles. */
export const onoff: TableRows<'onoff'>['rows'] = [{ id: 261, key: 'collage_cdk', ids: 0 }];
