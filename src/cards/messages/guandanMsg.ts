import { i8, i16, list } from '../../table/protocol/layouts.ts';
import { ddzMsg, HAND_BEGINS } from './ddzMsg.ts';

/** The messages of a Guandan table. */
export const guandanMsg = ddzMsg
  .with({
    101: HAND_BEGINS,
    302: {
      curr_opercode: i16,
      playerNum: i8,
      playerArr: list({ rank: i8, state: i8, gongpai: i8, h_gongpai: i8 }),
    },
    310: { playernum: i8, playerArr: list({ site: i8, state: i8, max_pai: i8 }) },
    311: {
      playernum: i8,
      playerArr: list({ site: i8, state: i8, jing_pai: i8, huang_pai: i8, huang_site: i8 }),
    },
    /** A seat has no cards left. `rank` is the place in which it finished. */
    312: { pSite: i8, rank: i8 },
    /** Levels of both teams, and of the current hand. */
    313: { one_jipai: i8, two_jipao: i8, curr_jipai: i8 },
    /** Removes the cards in front of a seat. */
    314: { pSite: i8 },
    315: { pSite: i8, pai_num: i8, paiArr: list({ paiVal: i8, paiflg: i8 }) },
    316: { pSite: i8, pai_val: i8, state: i8 },
  })
  .without(318, 320, 323, 325, 326, 328, 329, 330);
