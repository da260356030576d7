import { D } from '../../../core/config/D.ts';
import { ItemType } from '../../../core/constants/items.ts';
import type { ExchangeRecord } from '../../../core/wire/hall/exchange.ts';
import { hub } from '../../../hub.ts';
import type { ItemRow } from '../../../services/player/items.ts';
import type { AwardRow } from './awards.ts';

/** A prize, the item that it is and how it stands for the player. */
export interface Entry {
  award: AwardRow;
  item?: ItemRow;
  record: ExchangeRecord;
}

/** One that the server doesn't know can't be had. */
export function entriesOf(awards: readonly AwardRow[]): Entry[] {
  const { duihuanMap } = hub.duihuanManager;
  return awards.map((award) => {
    const { prize_id } = award;
    const none = { prize_id, remain_stock: 0, current_ex_count: 0, can_ex: 0, possess: 0 };
    const record = duihuanMap.get(award.page_id)?.get(prize_id) ?? none;
    return { award, item: D.itemList[award.item_id], record };
  });
}

export const isOwnedDress = ({ item, record }: Entry): boolean =>
  item?.itemType === ItemType.DRESS && record.possess === 1;

/** First what can be had, then what the player lacks; else as they came. */
export const inOrder = (entries: readonly Entry[]): Entry[] =>
  entries.toSorted((a, b) => b.record.can_ex - a.record.can_ex || a.record.possess - b.record.possess);
