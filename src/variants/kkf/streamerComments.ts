/** Events on which only the streamer's voice comments, with the number of the sound clip and its text. */
export const COMMENTED_EVENTS = {
  skinOut: [100, '皮子也不要了，走你！'],
  dragonOut: [101, '红中都打，豪气！'],
  skinAside: [102, '皮子一杠，加一番！'],
  dragonAside: [103, '红中杠起来！'],
  wildAside: [104, '赖子杠，加两番！'],
  extra: [105, '七皮十杠，再加一个金顶！'],
  zimo: [106, '自摸，谢谢各位老板！'],
  hu: [107, '就等你这一张！'],
  jinding: [108, '金顶！收工收工！'],
  全求人: [109, '全求人，胡啦！'],
  杠上开花: [110, '杠上开花，漂亮！'],
  抢杠: [111, '你杠你的，我胡我的！'],
  海底捞: [112, '海底的也是我的！'],
  清一色: [113, '清一色，整整齐齐！'],
  碰碰胡: [114, '碰碰胡，碰出来的！'],
  push: [115, '小心点，我要推金啦！'],
} as const;
export type CommentedEvent = keyof typeof COMMENTED_EVENTS;
