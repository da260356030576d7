/** How a lucky bag is opened (`receive_type`). */
export const OpenBy = { ADVERT: 1, SHARE: 2 } as const;
/** How the player can get the bag's contents again after opening it (`after_type`). */
export const MoreBy = { NOTHING: 1, ADVERT: 2, SHARE: 3 } as const;

interface Offer {
  after_type: number;
  /** How many more times the player gets the contents of the bag. */
  after_val: number;
}

export interface Bag {
  /** The row of `rewardConfig` with the contents of the bag. */
  reward_id: number;
  receive_type: number;
  after_actions?: Offer[];
}

export interface BagData {
  bag_list: Bag[];
  /** The index of the bag that can be opened now. */
  receive_step: number;
}

export const currentBag = ({ bag_list = [], receive_step }: BagData): Bag | undefined => bag_list[receive_step];

export const repeatOffer = ({ after_actions = [] }: Bag): Offer | undefined =>
  after_actions.find(({ after_type }) => after_type > MoreBy.NOTHING);
