/**
 * Ids of the hall's push messages that several modules receive through `on_deal_hallmsg`. The ids of all others are
 * written where they are handled.
 */
export const Push = {
  /**
   * Says how much is waiting for the player, for the red dots. `module_id` says where, and `data` how much, as JSON.
   */
  RED_POINTS: 11,
  /** `data` contains items of the bag in their current state. */
  BAG_CHANGED: 5008,
  /** `data` is what the player has received, which is shown in a popup. */
  REWARD: 5700,
  /** The goods that the player has paid for were delivered. */
  PAID: 19013,
} as const;
