import type { TableRows } from '../resources.ts';

/** With this switch, players linked to a streamer are told so, and get the puzzles. */
export const onoff: TableRows<'onoff'>['rows'] = [{ id: 261, key: 'collage_cdk', ids: 0 }];
