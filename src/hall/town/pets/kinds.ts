/** The pets by id less one. */
export const PETS = [
  {
    name: '白玉猫',
    picture: 'art://pet-cat',
    figure: 'Cw_zhadanmao',
    skill: '抢锤子',
    now: (percent: number) => `白玉猫能帮助增加${percent}%的抢锤子奖励`,
    next: (percent: number) => `抢锤子时奖励增加${percent}%`,
  },
  {
    name: '黑风狼',
    picture: 'art://pet-wolf',
    figure: 'Cw_huojiangou',
    skill: '拆房子',
    now: (percent: number) => `黑风狼能帮助增加${percent}%的拆房子奖励`,
    next: (percent: number) => `拆房子时奖励增加${percent}%`,
  },
  {
    name: '机器人',
    picture: 'art://pet-robot',
    figure: 'Cw_jixiehu',
    skill: '防御',
    now: (percent: number) => `机器人有${percent}%的几率帮你防御攻击`,
    next: (percent: number) => `防御几率增加至${percent}%`,
  },
] as const;
