import { i8, i16, list } from '../../table/protocol/layouts.ts';
import { ddzMsg, HAND_BEGINS } from './ddzMsg.ts';

/** The messages of a Guandan table. */
// biome-ignore format: a table
export const guandanMsg = ddzMsg
  .with({
    OPT_INIT: HAND_BEGINS,
    HAND_STATE: [302, {
      curr_opercode: i16,
      playerNum: i8,
      playerArr: list({ rank: i8, state: i8, gongpai: i8, h_gongpai: i8 }),
    }],
    TRIBUTES: [310, { playernum: i8, playerArr: list({ site: i8, state: i8, max_pai: i8 }) }],
    TRIBUTE_CARDS: [311, {
      playernum: i8,
      playerArr: list({ site: i8, state: i8, jing_pai: i8, huang_pai: i8, huang_site: i8 }),
    }],
    /** A seat has no cards left. `rank` is the place in which it finished. */
    PLAYER_FINISHED: [312, { pSite: i8, rank: i8 }],
    /** Levels of both teams, and of the current hand. */
    LEVELS: [313, { one_jipai: i8, two_jipao: i8, curr_jipai: i8 }],
    /** Removes the cards in front of a seat. */
    SEAT_CLEARED: [314, { pSite: i8 }],
    NEW_HAND: [315, { pSite: i8, pai_num: i8, paiArr: list({ paiVal: i8, paiflg: i8 }) }],
    TRIBUTE_CHOICE: [316, { pSite: i8, pai_val: i8, state: i8 }],
  })
  .without(
    'OPEN_HANDS', 'OPEN_HAND', 'MULTIPLIER_FACTORS', 'LAST_PLAY_TASK', 'BOTTOM_CARDS_SHOWN', 'LANDLORD',
    'WILD_CARDS_329', 'CARD_COUNTS',
  );
