/** What the hall tells unasked and several have to hear of, as `on_deal_hallmsg` brings it. All else has its number where it is heard. */
export const Push = {
  /** How much waits somewhere: the `module_id` says where, `data` how much, as JSON. */
  RED_POINTS: 11,
  /** `data` are items of the bag as they are now. */
  BAG_CHANGED: 5008,
  /** `data` is what the player has got; a popup shows it. */
  REWARD: 5700,
  /** A payment was delivered. */
  PAID: 19013,
} as const;
