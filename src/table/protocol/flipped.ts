import { common } from './common.ts';
import { i8, u8 } from './layouts.ts';

/** Messages of tables where a tile turned up from the wall makes another one wild. */
export const wildFlipMessages = common
  .with({
    100: { pSite: i8, ready: i8 },
    /** `laizp` is the tile turned up, `laiz` the one that becomes wild. */
    114: { laizp: i8, paiIndex: u8, paiflg1: i8, laiz: i8, paiflg2: i8 },
  })
  .without(360, 361, 362, 363, 390);
