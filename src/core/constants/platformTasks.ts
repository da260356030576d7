/** Steps of the guide that explains features of the mini-game platform. */
export const WxGuideStep = {
  favorite: 1,
  addToDesktop: 6,
} as const;
export type WxGuideStep = (typeof WxGuideStep)[keyof typeof WxGuideStep];

/** Tasks on the mini-game platform whose completion the client reports itself. */
export const TaskType = {
  done_favorite: 88,
  done_subscribe: 89,
  done_addToDesktop: 90,
  done_serviceGetReward: 91,
  done_TofraGift: 94,
} as const;
export type TaskType = (typeof TaskType)[keyof typeof TaskType];
