import { zeroDefaults } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';

export const requests = defineRequests({
  /** Claims relief for a player who has run out of coins. `watch_adv` is 1 after an advertisement, 2 without one. */
  117104: { watch_adv: 'int', window_flag: 'int?' },
  117105: null,
});

export const leftOut = { 117105: zeroDefaults('take_subsidies_num total_subsidies_num') };

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    /** Number of times that relief was claimed today, and the daily maximum. */
    117105: { take_subsidies_num: number; total_subsidies_num: number };
  }
}
