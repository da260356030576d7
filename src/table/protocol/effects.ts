const caozuo = 'ab_effect://effect_caozuo';
const rules = 'ab_effect://effect_specialrulestxt';

/** The effects of the table by name. Operation signs share one, rule texts another; the animation in it tells them apart. */
export const EFFECT_RES = {
  effect_chi: caozuo,
  effect_peng: caozuo,
  effect_gang: caozuo,
  effect_liang: caozuo,
  effect_hu: caozuo,
  effect_ting: caozuo,
  effect_shanxkddting: caozuo,
  effect_kou: caozuo,
  effect_kaigang: caozuo,
  effect_bu: caozuo,
  effect_ban: caozuo,
  effect_piaocai: caozuo,
  effect_gangshanggang: caozuo,
  eff_banbanhu: rules,
  eff_baopai: rules,
  eff_chahuazhu: rules,
  eff_chajiao: rules,
  eff_danwuyizhihua: rules,
  eff_dasixi: rules,
  eff_diandou: rules,
  eff_jiejiegao: rules,
  eff_jintongyunv: rules,
  eff_liuliushun: rules,
  eff_mendou: rules,
  eff_peibao: rules,
  eff_qipi: rules,
  eff_queyise: rules,
  eff_santong: rules,
  eff_shigang: rules,
  eff_silai: rules,
  eff_zhongtudasixi: rules,
  eff_zhongtuliuliushun: rules,
  eff_zhuanwandou: rules,
  effect_la_1: 'ab_effect://effect_la_1',
  effect_la0: 'ab_effect://effect_la0',
  effect_la1: 'ab_effect://effect_la1',
  effect_la2: 'ab_effect://effect_la2',
  effect_la3: 'ab_effect://effect_la3',
  effect_buhua: 'ab_effect://effect_buhua',
  effect_dachu: 'ab_effect://effect_dachu',
  effect_gold: 'ab_effect://effect_gold',
  eff_daican: 'ab_effect://effect_daican',
  eff_huangz: 'ab_effect://effect_huangz',
  eff_baotingjiabei: 'ab_effect://effect_baotingjiabei',
  eff_new_saoguang: 'ab_effect://eff_new_saoguang',
  eff_new_shandian: 'ab_effect://eff_new_shandian',
  eff_new_xian: 'ab_effect://eff_new_xian',
  eff_new_shandiansmall: 'ab_effect://eff_new_shandiansmall',
  eff_new_shandiansmall_ex: 'ab_effect://eff_new_shandiansmall_ex',
  eff_new_hueff_other_: 'ab_effect://eff_new_hueff_other_',
  eff_zhansha: 'ab_effect://effect_zhansha',
} as const;

const from = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, at) => first + at);

/** What is shown of a win, as message 309 tells it; each name ends in its number. */
export const MJ_TEXIAO: Readonly<Record<`MJ_TEXIAO_${number}`, number>> = Object.fromEntries(
  [...from(1, 72), ...from(135, 146), ...from(148, 151), 154, 155, 160, 161, 1001].map((id) => [`MJ_TEXIAO_${id}`, id]),
);
