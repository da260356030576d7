import { COMMON, SICHUAN } from '../chat/phrases.ts';
import { mjDataBase, perHand } from '../client/mjDataBase.ts';

/** A hand in which tiles are exchanged and suits given up. */
export class bloodData extends perHand(
  {
    /** The player has chosen the tiles that he gives away, or never has to. */
    hasGiven: false,
  },
  mjDataBase,
) {
  override chatDc = [COMMON, SICHUAN] as const;
  override hava_dachulztip = false;
  override gameConfig = { JianziHu: '见字胡', Tingcount: 30 };
}
