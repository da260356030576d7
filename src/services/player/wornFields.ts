/*
 * Maps skin types to record fields in one constant table, from which both the field type and the
 * lookup derive, so a new entry extends both.
 */
import { kOrnamentType } from '../../core/constants/dress.ts';

/** The fields of a player's record that hold the equipped skins, by skin type. */
export const WORN_FIELDS = {
  [kOrnamentType.HEAD_FRAME]: 'head_frame',
  [kOrnamentType.CHAT_BUBBLE]: 'chat_pop',
  [kOrnamentType.DESKTOP]: 'eff_paizhuo',
  [kOrnamentType.CARD_BACK]: 'eff_paibei',
  [kOrnamentType.EFFECT_HU]: 'eff_hupai',
  [kOrnamentType.EFFECT_OPERATE]: 'eff_special_opt',
  [kOrnamentType.EFFECT_FALL]: 'eff_daopai',
  [kOrnamentType.EFFECT_OUT_CARD]: 'eff_chupai',
  [kOrnamentType.HALL_SCENE]: 'eff_hall',
  [kOrnamentType.USER_TITLE]: 'title',
  [kOrnamentType.EFFECT_GO_CARD]: 'eff_gocard',
  [kOrnamentType.EFFECT_HAND]: 'eff_hand',
  [kOrnamentType.C10_DRESS]: 'eff_ten_room',
} as const;

type WornField = (typeof WORN_FIELDS)[keyof typeof WORN_FIELDS];

/**
 * Accepts any number, hence the cast: a type without an entry gives undefined, which callers have
 * to handle.
 */
export const wornField = (type: number): WornField | undefined =>
  (WORN_FIELDS as Record<number, WornField | undefined>)[type];
