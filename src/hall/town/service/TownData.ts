/*
 * Keeps one player's town as a record that reports its own updates: assigning a field leads to
 * `dataChanged`, which sends the old and new values as `on_town_change`.
 */
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { DataHelper } from '../../../core/records/DataHelper.ts';
import { watchable } from '../../../core/records/watchable.ts';
import type { Building, TownInfo, Vault } from '../../../core/wire/hall/town.ts';
import { registerClass } from '../../../engine/registry.ts';

declare module '../../../core/events/Events.ts' {
  interface Events {
    on_town_change: [change: TownChange];
  }
}

/** A changed field of a town, sent with `on_town_change`. */
export interface TownChange {
  uid: number;
  prop: string;
  oldValue: unknown;
  newValue: unknown;
}

/** A player's own town. Setting a field sends an event; changes within a field don't. */
@registerClass('TownData')
@watchable
export class TownData extends DataHelper implements TownInfo {
  uid = 0;
  /**
   * Starts at 1 because streets are numbered from 1.
   */
  city_grade = 1;
  city_state = 0;
  user_grade = 0;
  total_grade = 0;
  user_star = 0;
  defense_card = 0;
  /**
   * Replace the array, as `applyChanges` does, instead of editing it in place, or no event is
   * sent.
   */
  building_info: Building[] = [];
  gold_coins_store: Vault = { capacity: 0, gold_coins_num: 0 };
  vip_gold_add = 0;
  /**
   * While this is 0, `entryRefusal` turns down a `VISIT`.
   */
  rest_fish_times = 0;

  /**
   * `updateTown` copies a reply field by field, so a listener may find other fields still holding
   * old values.
   */
  override dataChanged(prop: string, oldValue: unknown, newValue: unknown): void {
    const change: TownChange = { uid: this.uid, prop, oldValue, newValue };
    eventMananger.sendEvent(EventName.on_town_change, change);
  }
}
