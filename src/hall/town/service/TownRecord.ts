import { DataHelper } from '../../../core/records/DataHelper.ts';
import { cacheable, watchable } from '../../../core/records/watchable.ts';

/** Outlives the process, unlike all else that is known of the town. */
@watchable
export class TownRecord extends DataHelper {
  static customName = 'TownBaseManager';

  /** 1 for each step of the own town's guide that the player has done. */
  @cacheable guideInfoV2 = [0, 0];
  /** The time of the newest notice that he has read, by account. */
  @cacheable noticesRead: Record<number, number> = {};
}
