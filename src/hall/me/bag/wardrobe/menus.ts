import { kOrnamentType } from '../../../../core/constants/dress.ts';
import { kBackpackMenu, kShopMenu } from '../../../../core/constants/menus.ts';
import type { RedPointKey } from '../../../../ui/redDots/RedPointKey.ts';

const { DESKTOP, CARD_BACK, EFFECT_HAND, EFFECT_HU, EFFECT_OUT_CARD, EFFECT_GO_CARD } = kOrnamentType;
const { HEAD_FRAME, CHAT_BUBBLE, HALL_SCENE, USER_TITLE } = kOrnamentType;

/** A menu of the backpack or the wardrobe. */
export interface Menu {
  name: string;
  icon: string;
  /** The shop page that sells what this menu shows. */
  shop: number;
  /** Key of the red dot that counts new items in this menu. */
  news?: RedPointKey;
  /** Types of skins in this menu (`kOrnamentType`), each with a tab of its own. */
  types?: readonly number[];
  /** Whether the menu also lists skins that the player neither owns nor can buy. */
  includesUnavailable?: boolean;
}

export const MENUS: Record<number, Menu> = {
  [kBackpackMenu.PROP]: { name: '道具', icon: 'art://item-hammer', shop: kShopMenu.PROP, news: 'backpack_prop' },
  [kBackpackMenu.ORNAMENT]: {
    name: '牌桌',
    icon: 'art://game-mahjong',
    shop: kShopMenu.ORNAMENT,
    news: 'backpack_ornament',
    types: [DESKTOP, CARD_BACK, EFFECT_HAND],
  },
  [kBackpackMenu.VOICE]: { name: '语音', icon: 'art://item-megaphone', shop: kShopMenu.VOICE, news: 'backpack_voice' },
  [kBackpackMenu.SPECIAL_EFFECTS]: {
    name: '特效',
    icon: 'art://element-fire',
    shop: kShopMenu.SPECIAL_EFFECTS,
    news: 'backpack_specialeffects',
    types: [EFFECT_HU, EFFECT_OUT_CARD, EFFECT_GO_CARD],
  },
  [kBackpackMenu.DRESS_UP]: {
    name: '形象',
    icon: 'art://menu-wardrobe',
    shop: kShopMenu.DRESS_UP,
    news: 'backpack_dressup',
    types: [HEAD_FRAME, CHAT_BUBBLE],
  },
  [kBackpackMenu.HALL_SCENE]: {
    name: '场景',
    icon: 'art://scene-house-small-day',
    shop: kShopMenu.HALL_SCENE,
    news: 'backpack_hallscene',
    types: [HALL_SCENE],
  },
  [kBackpackMenu.USER_TITLE]: {
    name: '称号',
    icon: 'art://item-medal-gold',
    shop: kShopMenu.NONE,
    news: 'backpack_title',
    types: [USER_TITLE],
    includesUnavailable: true,
  },
  [kBackpackMenu.ZV_PROP]: { name: '角色', icon: 'art://game-elements', shop: kShopMenu.NONE },
};

/** The menus of the wardrobe. The backpack shows them too, below its menu for items. */
export const DRESS_MENUS = [
  kBackpackMenu.ORNAMENT,
  kBackpackMenu.VOICE,
  kBackpackMenu.SPECIAL_EFFECTS,
  kBackpackMenu.DRESS_UP,
  kBackpackMenu.HALL_SCENE,
  kBackpackMenu.USER_TITLE,
];

/** Returns the position of a menu in the wardrobe, starting at 1. The wardrobe window is opened with this position. */
export const wardrobePosition = (menu: number): number => menu - kBackpackMenu.PROP;
/** Returns the menu at a position in the wardrobe, where 1 is the first. */
export const menuAtPosition = (position: number): number => position + kBackpackMenu.PROP;
