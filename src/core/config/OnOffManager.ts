import type { Stop } from '../../engine/clock.ts';
import { registerClass } from '../../engine/registry.ts';
import { hub } from '../../hub.ts';
import { EventHelper, listen_method } from '../events/EventHelper.ts';
import { EventName } from '../events/EventName.ts';
import { DataHelper } from '../records/DataHelper.ts';
import { cacheable, watchable } from '../records/watchable.ts';
import { globalData } from '../state/GlobalData.ts';
import { type AccountLevelRow, D, type OnOffRow, rowsOf } from './D.ts';
import type { OnOffKey } from './OnOffType.ts';

/** Determines which features are switched on, and which ones the player's account level unlocks. */
@registerClass('OnOffManager')
@watchable
export class OnOffManager extends DataHelper {
  /** Ids of the features that the player has opened before, each after a "|". */
  @cacheable onOffRecord = '';
  onoffConfig: OnOffRow[] | null = null;

  wake(): Stop {
    return EventHelper.listen(this);
  }

  @listen_method(EventName.on_load_bundle_ok)
  on_load_bundle_ok(): void {
    this.onoffConfig = rowsOf(D.onoff);
    globalData.store({ exchangeCodeActived: this.getOnff('collage_cdk') });
  }

  /**
   * Returns whether a feature is on. A feature without a row is off, and all features are off until the tables are
   * loaded.
   */
  getOnff(key: OnOffKey): boolean {
    const row = this.onoffConfig?.find((row) => row.key === key);
    if (!row) return false;

    const isOff = row.ids === 1;
    // A row can also have a column with the same name as its feature. Any value other than 0 in this column switches
    // the feature off, too.
    const isOffInOwnColumn = !!(row as unknown as Record<string, unknown>)[key];
    return !isOff && !isOffInOwnColumn;
  }

  /** Returns whether the player's account level unlocks a feature, given as a value of `FunctionType`. */
  checkFunctionOpen(id: number): boolean {
    const { account_level } = hub.userManager.getLocalUserData(globalData.myUid);
    const unlockedFeatures = D.accountLevel[account_level]?.funcUnlock;
    return !!unlockedFeatures?.includes(id);
  }

  /** Returns the row of the first account level that unlocks the feature, or -1 if there is none. */
  findUnlockLevel(id: number): AccountLevelRow | -1 {
    return rowsOf(D.accountLevel).find((row) => row.funcUnlock?.includes(id)) ?? -1;
  }

  /** Remembers that the player has opened this feature of the game. */
  setRecord(id: number): void {
    if (!this.getRecord(id)) this.onOffRecord += `|${id}`;
  }

  /** Returns whether the player has opened this feature before. */
  getRecord(id: number): boolean {
    return this.onOffRecord.split('|').includes(String(id));
  }
}

export const onOffManager = new OnOffManager();
