/** A pet that increases the reward for one kind of action. */
const helper = (name: string, action: string) => ({
  name,
  skill: action,
  now: (percent: number) => `${name}能帮助增加${percent}%的${action}奖励`,
  next: (percent: number) => `${action}时奖励增加${percent}%`,
});

/** Names of the animations that each pet's figure has. */
export const PetAnimation = { IDLE: 'daiji', STRIKE: 'gongji' } as const;
/** Event in a pet's `STRIKE` animation at which its bomb, rocket or shield flies off. */
export const PET_LAUNCH_EVENT = 'fashe';
/** Parts of each pet's figure: the item that it holds, and the point from which the item flies off. */
export const PetPart = { ITEM: 'thing', LAUNCH_POINT: 'launchPoint' } as const;

/** The pets. The index is the pet's ID minus 1. */
export const PETS = [
  { ...helper('白玉猫', '抢锤子'), picture: 'art://pet-cat', figure: 'Cw_zhadanmao' },
  { ...helper('黑风狼', '拆房子'), picture: 'art://pet-wolf', figure: 'Cw_huojiangou' },
  {
    name: '机器人',
    skill: '防御',
    now: (percent: number) => `机器人有${percent}%的几率帮你防御攻击`,
    next: (percent: number) => `防御几率增加至${percent}%`,
    picture: 'art://pet-robot',
    figure: 'Cw_jixiehu',
  },
] as const;
