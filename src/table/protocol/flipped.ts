import { common } from './common.ts';
import { i8, u8 } from './layouts.ts';

/** Messages of tables where a tile turned up from the wall makes another one wild. */
export const wildFlipMessages = common
  .with({
    OPT_READY: { pSite: i8, ready: i8 },
    /** `laizp` is the tile that was turned up, `laiz` is the tile that becomes wild. */
    OPT_FAN_LAIZI: { laizp: i8, paiIndex: u8, paiflg1: i8, laiz: i8, paiflg2: i8 },
  })
  .without('SEAT_EVENT', 'TILE_RESULT', 'KONG_TIMES', 'BONUS_COUNTS', 'OTHER_HANDS');
