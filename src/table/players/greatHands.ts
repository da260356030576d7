import { globalData } from '../../core/state/GlobalData.ts';
import { log } from '../../engine/log.ts';
import { type BestHand, decode_danFan, parseHex, readHand } from './bestHand.ts';

type GreatHand = BestHand & { uid: number };

/** The result of a hand, including the great hands (大胡), which are won hands of a high value. */
interface GreatResult {
  extradata?: string;
  players: { user_id: number; dan_pai_data?: string }[];
  /**
   * Filled in by `getHaveDahuData`: the great hands (won hands of a high value) of all players, and the player's own
   * great hand.
   */
  dahuData?: GreatHand[];
  danFanData?: BestHand;
  /** 1 if the player's own great hand is to be shown. */
  isShowDaHu?: number;
}

/**
 * Reads the great hand (大胡) of each player from a result. Returns null if there are none. Throws if they can't be read.
 */
function decode_dahu({ extradata }: Pick<GreatResult, 'extradata'>): GreatHand[] | null {
  if (!extradata) return null;
  const buffer = parseHex(extradata);
  return Array.from({ length: buffer.readInt8() }, () => ({ uid: buffer.readInt32(), ...readHand(buffer) }));
}

/**
 * Adds the decoded great hands (大胡) to the result of a hand. Returns true if the player has won with one. Currently
 * not used.
 */
export function getHaveDahuData(result: GreatResult): boolean {
  try {
    result.dahuData = decode_dahu(result) ?? undefined;
    const ownResult = result.players.find(({ user_id }) => user_id === globalData.myUid);
    result.danFanData = decode_danFan(ownResult?.dan_pai_data) ?? undefined;
  } catch (error) {
    log.warn('decode_dahu error:', error);
  }

  // The player's own great hand is only shown if it has a name.
  const hasOwnGreatHand = !!result.dahuData && !!result.danFanData?.txt;
  if (hasOwnGreatHand) result.isShowDaHu = 1;
  return hasOwnGreatHand;
}
