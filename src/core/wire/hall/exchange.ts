import { describe, type FieldsOf, type RequestsOf } from '../fieldKinds.ts';
import type { Blank } from '../leftOut.ts';
import type { Prop } from '../Prop.ts';

/** Where prizes are sent: `location` are the codes of province, city and county, -1 for one that there is none of. */
export const addressFields = describe({
  119011: { name: 'text(30)', phone: 'int', location: 'text(40)', address: 'text(200)' },
})[119011];
export type DefaultAddr = FieldsOf<typeof addressFields>;

/** A prize as it stands for the player. */
export interface ExchangeRecord {
  prize_id: number;
  /** On sale when 1 or missing. */
  sale_status?: number;
  /** -1 for any number. */
  remain_stock: number;
  /** What the player has exchanged in the period of its limit. */
  current_ex_count: number;
  can_ex: number;
  possess: number;
}

export const requests = describe({
  119006: null,
  119007: {
    prize_id: 'int',
    /** 0: the id of a prize; 1: of the item that it stands for. */
    fromType: 'int(1)',
    /** A `DefaultAddr`. */
    address: 'any?',
    /** 1: the server has the reward shown. */
    window_flag: 'int?',
    multiple: 'int(10000)?',
  },
  119011: { address: addressFields },
});

export const leftOut = {
  119006: {
    award_list: [{ remain_stock: 0, current_ex_count: 0, can_ex: 0, possess: 0 }],
    default_addr: { name: '', phone: 0, location: '', address: '' },
  },
} as const satisfies Record<number, Blank>;

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    119006: { award_list: ExchangeRecord[]; default_addr?: DefaultAddr };
    119007: { reward: Prop[] };
  }
}
