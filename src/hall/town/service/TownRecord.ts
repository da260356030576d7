import { DataHelper } from '../../../core/records/DataHelper.ts';
import { cacheable, watchable } from '../../../core/records/watchable.ts';

/** The data about the town that is stored on the device. Everything else is fetched again after a restart. */
@watchable
export class TownRecord extends DataHelper {
  static customName = 'TownBaseManager';

  /** 1 for each completed step of the guide in the player's own town. */
  @cacheable guideInfoV2 = [0, 0];
  /** Time of the newest notice that the player has read, by account. */
  @cacheable noticesRead: Record<number, number> = {};
}
