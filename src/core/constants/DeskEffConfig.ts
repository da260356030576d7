/** Sound of every win effect that has none of its own. */
export const effect_name = { audio_shandian: 'effDianpao' } as const;

/** Table effects that a player can dress; the text is the `dressPrefab` of the dress. */
export const DeskEffType = {
  lightning: 'lightningshort',
  water: 'ParticleEffect1_water',
  fire: 'ParticleEffect1_fire',
  wind: 'ParticleEffect1_wind',
  pantao: 'ParticleEffect1_pantao',
  dihuo: 'ParticleEffect1_dihuo',
  tianlei: 'ParticleEffect1_tianlei',
  wuyingjiao: 'ParticleEffect1_wuyingjiao',
  xuanyuanjian: 'ParticleEffect1_xuanyuanjian',
  shenzhang: 'ParticleEffect1_shenzhang',
  jijia: 'ParticleEffect1_jubian',
  wanshengjie: 'ParticleEffect1_wanshengjie',
  longnian: 'ParticleEffect1_longnian',
} as const;
export type DeskEffType = (typeof DeskEffType)[keyof typeof DeskEffType];

/** `type` chooses the win sound; times are in seconds. */
interface Effect {
  type: DeskEffType;
  path: string;
}

export interface DeskEff {
  eff_special_opt: Effect & { delayHide: number };
  /** `rotate`: turned with the wind of the own seat (0) or of the winner's (1). */
  eff_hupai: Effect & { delayHide: number; rotate?: 0 | 1 };
  eff_daopai: Effect & { effTime: number; delayHideOffset?: number };
}

/** What the dresses without effects of their own share for special operations and for laying down. */
const shandian = {
  eff_special_opt: { path: 'ab_effect://eff_new_shandiansmall_ex', delayHide: 1 },
  eff_daopai: { path: 'ab_effect://eff_new_shandian', effTime: 1 },
};

const wind = {
  eff_special_opt: { path: 'ab_effect://ParticleEffect2_wind', delayHide: 1.5 },
  eff_daopai: { path: 'ab_effect://ParticleEffect3_wind', effTime: 1.6 },
};

const water = {
  eff_special_opt: { path: 'ab_effect://ParticleEffect2_water', delayHide: 1.3 },
  eff_daopai: { path: 'ab_effect://ParticleEffect3_water', effTime: 1 },
};

const fire = {
  eff_special_opt: { path: 'ab_effect://ParticleEffect2_fire', delayHide: 1.5 },
  eff_daopai: { path: 'ab_effect://ParticleEffect3_fire', effTime: 1.8, delayHideOffset: 0.5 },
};

function dress(
  name: DeskEffType,
  hupai: { delayHide: number; rotate?: 0 | 1 },
  others: typeof shandian = shandian,
  type = name,
): DeskEff {
  return {
    eff_special_opt: { type, ...others.eff_special_opt },
    eff_hupai: { type, path: `ab_effect://hupai_particle/${name}`, ...hupai },
    eff_daopai: { type, ...others.eff_daopai },
  };
}

const T = DeskEffType;

/** The effects of a dress by its `dressPrefab`. */
export const DeskEffConfig: Readonly<Record<DeskEffType, DeskEff> & Record<string, DeskEff | undefined>> = {
  [T.lightning]: dress(T.lightning, { delayHide: 1.1 }),
  [T.wind]: dress(T.wind, { delayHide: 1.8 }, wind),
  [T.water]: dress(T.water, { delayHide: 1.7 }, water),
  [T.fire]: dress(T.fire, { delayHide: 1.85 }, fire),
  [T.pantao]: dress(T.pantao, { delayHide: 1.8 }),
  [T.dihuo]: dress(T.dihuo, { delayHide: 1.5 }),
  [T.tianlei]: dress(T.tianlei, { delayHide: 1.5 }),
  [T.wuyingjiao]: dress(T.wuyingjiao, { delayHide: 1.8, rotate: 1 }),
  [T.xuanyuanjian]: dress(T.xuanyuanjian, { delayHide: 1.8, rotate: 0 }),
  [T.shenzhang]: dress(T.shenzhang, { delayHide: 1.8, rotate: 1 }),
  [T.jijia]: dress(T.jijia, { delayHide: 1.8, rotate: 0 }, shandian, T.shenzhang),
  [T.wanshengjie]: dress(T.wanshengjie, { delayHide: 1.8, rotate: 0 }),
  [T.longnian]: dress(T.longnian, { delayHide: 1.8, rotate: 0 }, shandian, T.wanshengjie),
};
