const names = [
  'eff_dachuguang',
  'eff_dachuguang_600002',
  'eff_dachuguang_600003',
  'eff_dachuguang_600004',
  'eff_dachuguang_600005',
  'eff_dachuguang_600006',
  'eff_dachuguang_600007',
  'eff_dachuguang_600008',
] as const;

type Glow = (typeof names)[number];

/**
 * Address of the glow around the last discard, by the `dressPrefab` of the player's skin. Players without a skin have
 * the glow `eff_dachuguang`.
 */
export const DACHU_EFFECT_RES = Object.fromEntries(
  names.map((name) => [name, `ab_effect://chupaipai_particle/${name}`]),
) as Readonly<Record<Glow, string> & Record<string, string | undefined>>;
