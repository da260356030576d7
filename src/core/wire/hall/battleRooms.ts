import { defineMessages, push, request } from '../defineMessages.ts';

export const battleRoomMessages = defineMessages({
  /**
   * Claims relief coins for a player of the battle rooms who has run out of coins. `watch_adv` is 1 after an
   * advertisement, 2 without one.
   */
  claimBattleRelief: request(117104, { watch_adv: 'int', window_flag: 'int?' }),
  /** Fetches how many times the player has claimed relief coins today, and the daily maximum. */
  getBattleReliefCount: request(117105).returns<{ take_subsidies_num: number; total_subsidies_num: number }>({
    take_subsidies_num: 0,
    total_subsidies_num: 0,
  }),

  /**
   * Items that the player has received or used in the battle rooms. These rooms have their own server, so the client
   * creates this message from one that it gets there.
   */
  battleItemsChanged: push<{ goods_list?: { id: number; num: number; endtime: number }[] }>(520),
});
