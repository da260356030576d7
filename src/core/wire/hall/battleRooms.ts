import { describe, type RequestsOf } from '../fieldKinds.ts';
import { zeros } from '../leftOut.ts';

export const requests = describe({
  /** Relief for who has run out of coins: 1 after an advertisement, 2 without. */
  117104: { watch_adv: 'int', window_flag: 'int?' },
  117105: null,
});

export const leftOut = { 117105: zeros('take_subsidies_num total_subsidies_num') };

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    /** Taken today, and how often it can be. */
    117105: { take_subsidies_num: number; total_subsidies_num: number };
  }
}
