import { defineMessages, request } from '../defineMessages.ts';
import type { FieldsOf } from '../fieldKinds.ts';
import type { Prop } from '../Prop.ts';

/**
 * The address to which prizes are sent. `location` contains the codes of province, city and county, with -1 for a level
 * that the address doesn't have.
 */
export const addressFields = { name: 'text(30)', phone: 'int', location: 'text(40)', address: 'text(200)' } as const;

export const exchangeMessages = defineMessages({
  /** Fetches the prizes that the player can exchange items for, and the address to which prizes are sent. */
  getPrizes: request(119006).returns<{ award_list: ExchangeRecord[]; default_addr?: DefaultAddr }>({
    award_list: [{ remain_stock: 0, current_ex_count: 0, can_ex: 0, possess: 0 }],
    default_addr: { name: '', phone: 0, location: '', address: '' },
  }),
  exchangePrize: request(119007, {
    prize_id: 'int',
    /** 0 if `prize_id` is the id of a prize, 1 if it is the id of the item that the prize contains. */
    fromType: 'int(1)',
    /** The address to which the prize is sent, as a `DefaultAddr`. */
    address: 'any?',
    /** 1 if the server should send the push message that shows the reward. */
    window_flag: 'int?',
    multiple: 'int(10000)?',
  }).returns<{ reward: Prop[] }>(),
  saveAddress: request(119011, { address: addressFields }),
});

export type DefaultAddr = FieldsOf<typeof addressFields>;

/** A prize, and how many of it the player can get. */
export interface ExchangeRecord {
  prize_id: number;
  /** The prize is on sale if this is 1 or missing. */
  sale_status?: number;
  /** How many of the prize are left; -1 if the stock is unlimited. */
  remain_stock: number;
  /** How many of this prize the player has received in the current period of its limit. */
  current_ex_count: number;
  can_ex: number;
  possess: number;
}
