import { defineMessages, request } from '../defineMessages.ts';

export const newPlayerMessages = defineMessages({
  /** Starts a game in the story for new players. */
  startStoryHand: request(113019, { room_id: 'int' }),
  /** Fetches the number of hands played today in coin rooms. */
  getHandsPlayedToday: request(117056).returns<{ game_num: number }>({ game_num: 0 }),
  /**
   * Claims a gift for a new player: `action` 1 after two accounts were merged, 2 before the player's first hand, 3
   * after it.
   */
  claimNewPlayerGift: request(117058, { action: 'int' }),
  /**
   * Fetches which gifts for new players were claimed: the first two fields are 1 if so. `all_ju` is the total number of
   * hands the player has ever played.
   */
  getNewPlayerGifts: request(117059, {}).returns<{ is_reward_0: number; is_reward_1: number; all_ju: number }>({
    is_reward_0: 0,
    is_reward_1: 0,
    all_ju: 0,
  }),
  /** Stores how far the player has got in the story for new players. */
  setStoryStep: request(117060, { value: 'int' }),
  getStoryStep: request(117061).returns<{ value: number }>({ value: 0 }),
  /**
   * Fetches the gift for one of the player's first days. `step` is the day whose gift can be claimed, 0 for none. The
   * gift of the first day is in a box: `package_status` is 2 once the player has opened it.
   */
  getFirstDaysGift: request(117062, { is_init: 'int?' }).returns<{ step: number; package_status: number }>({
    step: 0,
    package_status: 0,
  }),
  openFirstDaysBox: request(117063),
  claimFirstDaysGift: request(117064, { step: 'int', multiple: 'int?', noob_reward_type: 'int', window_flag: 'int?' }),
  /** `is_received` is 0 until the player has finished the tutorial before their first hand of 卡五星. */
  getFirstHandTutorial: request(117077).returns<{ is_received: number }>({ is_received: 0 }),
  finishFirstHandTutorial: request(117078),
});
