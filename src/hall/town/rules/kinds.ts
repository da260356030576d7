/** IDs of the town's items in the bag. */
export const TownItemID = {
  TownItem_Chuizi: 7,
  TownItem_PetPower: 8,
  TownItem_PetExp: 9,
  /** Each attack uses up a missile (`TownItem_AttCard`), each raid a bomb (`TownItem_TuxiCard`). */
  TownItem_AttCard: 10,
  TownItem_TuxiCard: 11,
  TownItem_Key: 12,
  /** Wild card that replaces a missing collectible card. */
  TownItem_LaiziCard: 13,
} as const;

export const BuildingState = { EMPTY: 0, STANDING: 1, DAMAGED: 2, DESTROYED: 3 } as const;

/** What the player can do in another player's town. `VISIT` takes coins from its vault. */
export const TownAction = { LOOK: 0, RAID: 1, ATTACK: 2, VISIT: 3 } as const;
export type TownAction = (typeof TownAction)[keyof typeof TownAction];

/** Result of firing a missile at a building: `result` in the response to `attackBuilding`. */
export const Hit = { THROUGH: 1, BLOCKED: 2, GUARDED: 3 } as const;

/** The pets, named after the action that they help with. */
export const Pet = { RAID: 1, ATTACK: 2, DEFENCE: 3 } as const;

/** What another player did in a town: `op_type` of a notice. */
export const NoticeKind = { ATTACKED: 1, DEFENDED: 2, RAIDED: 3, VISITED: 8 } as const;
/** Sent with `TONW_NOTICE_CHANGE` instead of a `NoticeKind` once the player has seen the notices. */
export const NO_NEW_NOTICE = 0;

/** State of a box that the player opens with card stars (a currency for spare cards). */
export const BoxState = { LOCKED: 0, COOLING: 1, READY: 2 } as const;

/**
 * What the player does with a box that is opened with card stars: `reset_cd` in the request `openStarBox`. Ending the
 * waiting time costs hammers.
 */
export const StarBoxAction = { OPEN: 0, END_WAITING_TIME: 1 } as const;

/** `change_type` in the push message `buildingsChanged`. */
export const TownChangeType = { BUILDINGS: 0, STREET_COMPLETED: 1 } as const;

/** Whether the player can take coins from another player's vault: `can_fish` in the reply to `getOtherTown`. */
export const VaultAccess = { TOO_OFTEN: -1, NOT_FULL: 0, OPEN: 1 } as const;

/**
 * Second argument of `on_town_event` for `TOWN_MAINUI_CHANGE`: whether the panels next to the player's own town slide
 * out or back in.
 */
export const PanelSlide = { OUT: 0, IN: 1 } as const;

/** The value by which a ranking is sorted: `rtype` in the request `getTownRanking`. */
export const RankBy = { STARS: 0, SCORE: 1, GOLD: 2 } as const;

/**
 * First argument of the event `on_town_event`, which says what happened. The comments below also describe the second
 * argument.
 */
export const EVENT_TOWN = {
  /** A building has changed. The second argument contains the change (see `BuildingNews`). */
  TOWN_BUILD_CHANGE: 1,
  /** The player has completed a street. The second argument contains the server's push message about it. */
  TOWN_CITY_CHANGE: 2,
  /**
   * The red dot for notices changes. The second argument is the `NoticeKind` of a new notice, or `NO_NEW_NOTICE` once
   * the player has read all notices.
   */
  TONW_NOTICE_CHANGE: 3,
  /**
   * The panels next to the player's own town slide out or back in. The second argument is the direction (see
   * `PanelSlide`).
   */
  TOWN_MAINUI_CHANGE: 4,
  TOWN_CLOSE_GUIDE: 5,
  TOWN_CLOSE_FRIENDGUIDE: 6,
} as const;
