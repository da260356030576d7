import type { TableRows } from '../resources.ts';

/** Who is tied to a streamer hears of it, and gets the puzzles. */
export const onoff: TableRows<'onoff'>['rows'] = [{ id: 261, key: 'collage_cdk', ids: 0 }];
