import { D } from '../../../core/config/D.ts';
import { ItemType } from '../../../core/constants/items.ts';
import type { ExchangeRecord } from '../../../core/wire/hall/exchange.ts';
import { hub } from '../../../hub.ts';
import type { ItemRow } from '../../../services/player/items.ts';
import type { AwardRow } from './awards.ts';

/** A prize, the item it contains, and its current state for the player. */
export interface Entry {
  award: AwardRow;
  item?: ItemRow;
  record: ExchangeRecord;
}

/** Returns the entries for these prizes. Prizes that are missing from the server's list are marked as unavailable. */
export function entriesOf(awards: readonly AwardRow[]): Entry[] {
  const { duihuanMap } = hub.duihuanManager;
  return awards.map((award) => {
    const { prize_id } = award;
    const unavailable = { prize_id, remain_stock: 0, current_ex_count: 0, can_ex: 0, possess: 0 };
    const record = duihuanMap.get(award.page_id)?.get(prize_id) ?? unavailable;
    return { award, item: D.itemList[award.item_id], record };
  });
}

export const isOwnedDress = ({ item, record }: Entry): boolean =>
  item?.itemType === ItemType.DRESS && record.possess === 1;

/** Sorts available prizes first, then those the player doesn't own yet; otherwise keeps the order. */
export const sortEntries = (entries: readonly Entry[]): Entry[] =>
  entries.toSorted((a, b) => b.record.can_ex - a.record.can_ex || a.record.possess - b.record.possess);
