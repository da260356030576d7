import { OPERATION, TILE } from '../../../table/protocol/common.ts';
import { i8, i16, i32, list, u8 } from '../../../table/protocol/layouts.ts';
import { defineTableMessages } from '../../../table/protocol/TableMessages.ts';
import { crazy, plain } from '../messages.ts';

const BOND = {
  trammelsid: i8,
  /** The multiplier of the bond (set of flags). It is 0 until the player has planted all of the bond's flags. */
  trammelsbei: i16,
  trammelspaiNum: i8,
  trammelspaiArr: list({ zqVal: i8, zqflg: i8 }),
};
/** The flags (special tiles) that each player has planted, and by how much they multiply a win. */
// biome-ignore format: a table
const FLAGS = {
  PlayerNum: i8,
  zhanqiArr: list({
    zhanQiNum: i8, zhanQidataArr: list({ zqVal: i8, zqNum: i8 }), zhanQiBei: i32, trammelsBei: i32, totalBei: i32,
    trammelsNum: i8, trammelsArr: list(BOND),
  }),
};

// biome-ignore format: a table
export const bounty = crazy.with({
  /** A player plants a flag: a special tile that is set aside and multiplies a win. */
  CHAQI_PAI: [266, OPERATION],
  Reconect_SELF: {
    ...crazy.layouts.Reconect_SELF,
    RewardNum: i8, rewardPaiDataArr: list(TILE), playerNumEx: i8, cqDataArr1: list({ ChaQiNum: i8, paival: list(i8) }),
    ...FLAGS, ewPaiNum: u8,
  },
  /** Tiles of these values have a bounty from now on, which doubles a win. `rewardState` is 2 if a win has added it. */
  BOUNTIES: [317, { rewardState: i8, rewardNum: i8, rewardPaiDataArr: list(TILE) }],
  /**
   * A player has planted a flag (a special tile), which raises their multiplier to `UpdateBei1`. If the flag completes
   * the bond (set of flags) `triggleId`, the bond then raises it to `UpdateBei2`.
   */
  PLANTED_FLAG: [318, {
    opersite: i8, ahanQiVal: i8, extraAddBei: i8, UpdateBei1: i32, triggleId: i8, triggleBei: i16, UpdateBei2: i32,
    ...FLAGS,
  }],
  HAND_RECORD: { ...plain.layouts.HAND_RECORD, xsNum: i8, xsPaiArr: list(i8), ewPaiNum: u8 },
}).without('WIN_MULTIPLIERS', 'OPT_FAPAI_BUHUA');

const SHOWN = { siteId: i8 };
/** Acknowledgements that are sent once a message has been shown. */
// biome-ignore format: a table
export const requests = defineTableMessages({ BOUNTIES: [317, SHOWN], PLANTED_FLAG: [318, SHOWN] });
