/** The town's items in the bag. */
export const TownItemID = {
  TownItem_Chuizi: 7,
  TownItem_PetPower: 8,
  TownItem_PetExp: 9,
  /** A missile is one attack, a bomb one raid. */
  TownItem_AttCard: 10,
  TownItem_TuxiCard: 11,
  TownItem_Key: 12,
  /** Takes the place of a missing card. */
  TownItem_LaiziCard: 13,
} as const;

export const BuildingState = { EMPTY: 0, STANDING: 1, DAMAGED: 2, DESTROYED: 3 } as const;

/** What the player does in somebody else's town. */
export const TownAction = { LOOK: 0, RAID: 1, ATTACK: 2, VISIT: 3 } as const;
export type TownAction = (typeof TownAction)[keyof typeof TownAction];

/** What became of a missile: `result` of 134005. */
export const Hit = { THROUGH: 1, BLOCKED: 2, GUARDED: 3 } as const;

/** The pets, by what they help with. */
export const Pet = { RAID: 1, ATTACK: 2, DEFENCE: 3 } as const;

/** What others did in a town. */
export const NoticeKind = { ATTACKED: 1, DEFENDED: 2, RAIDED: 3, VISITED: 8 } as const;

/** How a box that is opened with card stars stands. */
export const BoxState = { LOCKED: 0, COOLING: 1, READY: 2 } as const;

/** What a ranking goes by: 134032's `rtype`. */
export const RankBy = { STARS: 0, SCORE: 1, GOLD: 2 } as const;

/** What `on_town_event` tells of, as its first argument. */
export const EVENT_TOWN = {
  /** A building has changed: `BuildingNews`. */
  TOWN_BUILD_CHANGE: 1,
  /** The street is complete: push 34701 as `val`. */
  TOWN_CITY_CHANGE: 2,
  /** Somebody was here: the kind of the notice; 0 once the player has seen it. */
  TONW_NOTICE_CHANGE: 3,
  /** The panels beside the own town slide away (0) or back (1). */
  TOWN_MAINUI_CHANGE: 4,
  TOWN_CLOSE_GUIDE: 5,
  TOWN_CLOSE_FRIENDGUIDE: 6,
} as const;
