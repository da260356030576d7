/*
 * Supplies further skins as bare rows, continuing the number ranges of the table in
 * `itemDress.ts`. Hall scenes 800002 and 800003 follow 800000 and 800001 there, while tablecloth
 * 6000001 and card back 7000001 come before the ones listed there. A new id has to be checked
 * against both files, and against the smaller `itemDress.*.ts` files, because rows are identified
 * by `id`. Chat bubbles go through a helper since their addresses follow a pattern; the other rows
 * are written out in full.
 */
import { kOrnamentType } from '../../src/core/constants/dress.ts';
import type { TableRows } from '../resources.ts';

/**
 * Chat bubbles, winning effects and discard effects have their rows in this file and none in
 * `itemDress.ts`. Discard effects from 13000002 on end their prefab in a number with the same last
 * digit as the id: 13000002 uses eff_dachuguang_600002 and 13000008 uses eff_dachuguang_600008.
 * The first, 13000001, has no such suffix. The prefabs of winning effects follow no numbering, so
 * they can't be derived from the id.
 */
const { DESKTOP, CARD_BACK, CHAT_BUBBLE, EFFECT_HU, EFFECT_OUT_CARD, EFFECT_GO_CARD, EFFECT_VOICE } = kOrnamentType;
/**
 * Hall scenes here name two prefabs in one string, night before day, separated by a comma without
 * a space. Titles use the same picture for icon and preview.
 */
const { HALL_SCENE, USER_TITLE } = kOrnamentType;

const bubble = (id: number, name: string) => ({
  id,
  dressType: CHAT_BUBBLE,
  dressPrefab: `ui_hall://static/chatFrame/chatframe_${id}`,
  dressPreview: `art://chat-bubble-${name}`,
});

/** Skins. Those that every player owns are listed in `handlers/bagItems.ts`, free voices in `handlers/voices.ts`. */
// biome-ignore format: a table
export const itemDress: TableRows<'itemDress'>['rows'] = [
  { id: 700000, dressType: EFFECT_VOICE, dressName: '普通话', dressPrefab: 'audio_xuezdd://standard', dressPreview: 'art://cat-greeting' },
  { id: 700001, dressType: EFFECT_VOICE, dressName: '特色方言', dressPrefab: 'audio_xuezdd://dialect', dressPreview: 'art://cat-happy' },
  { id: 800002, dressType: HALL_SCENE, qualityLv: 2, dressAlias: '竹林', dressDes: '风过竹林，茶香满座', dressPrefab: 'hall-bamboo-night,hall-bamboo-day', dressPreview: 'resources://bigImg/', show_role: 0 },
  { id: 800003, dressType: HALL_SCENE, qualityLv: 3, dressAlias: '雪镇', dressDes: '围炉听雪，打牌正好', dressPrefab: 'hall-snow-night,hall-snow-day', dressPreview: 'resources://bigImg/', show_role: 0 },
  { id: 1700002, dressType: USER_TITLE, qualityLv: 2, dressAlias: '百战老将', dressDes: '累计完成100局对局', dressPrefab: 'title_2', dressIcon: 'art://item-medal-silver', dressPreview: 'art://item-medal-silver' },
  { id: 1700003, dressType: USER_TITLE, qualityLv: 3, dressAlias: '雀坛名宿', dressDes: '累计获胜50局', dressPrefab: 'title_3', dressIcon: 'art://item-medal-gold', dressPreview: 'art://item-medal-gold' },
  { ...bubble(2120001, 'plain'), dressAlias: '素笺', dressDes: '人人都有的聊天框' },
  { ...bubble(2120002, 'lantern'), qualityLv: 1, dressAlias: '灯笼' },
  { ...bubble(2120003, 'bamboo'), qualityLv: 2, dressAlias: '竹影' },
  { ...bubble(2120004, 'night'), qualityLv: 3, dressAlias: '星夜', font_color: '#FFF3CF' },
  { id: 3000002, dressType: EFFECT_GO_CARD, qualityLv: 2, dressAlias: '落花', dressPrefab: 'chipengganghu_petal', dressPreview: 'art://scene-petal' },
  { id: 3000003, dressType: EFFECT_GO_CARD, qualityLv: 3, dressAlias: '金光', dressPrefab: 'chipengganghu_gold', dressPreview: 'art://light-rays' },
  { id: 6000001, dressType: DESKTOP, dressAlias: '朱漆牌桌', dressName: '朱漆', dressDes: '桌布颜色可在设置中更换', dressPrefab: 'desk_Node_default', dressPreview: 'style://desk-lake' },
  { id: 7000001, dressType: CARD_BACK, dressAlias: '原配牌背', dressName: '原配', dressDes: '牌背颜色可在设置中更换', dressPrefab: 'bg0', dressPreview: 'style://back-jade' },
  { id: 8000001, dressType: EFFECT_HU, dressAlias: '惊雷', dressDes: '人人都有的胡牌特效', dressPrefab: 'lightningshort', dressPreview: 'style://thunder' },
  { id: 8000002, dressType: EFFECT_HU, qualityLv: 1, dressAlias: '清风', dressPrefab: 'ParticleEffect1_wind', dressPreview: 'art://element-wind' },
  { id: 8000003, dressType: EFFECT_HU, qualityLv: 2, dressAlias: '碧波', dressPrefab: 'ParticleEffect1_water', dressPreview: 'art://scene-lotus' },
  { id: 8000004, dressType: EFFECT_HU, qualityLv: 3, dressAlias: '烈焰', dressPrefab: 'ParticleEffect1_fire', dressPreview: 'art://element-fire' },
  { id: 8000005, dressType: EFFECT_HU, qualityLv: 1, dressAlias: '春桃', dressPrefab: 'ParticleEffect1_pantao', dressPreview: 'art://scene-tree-blossom' },
  { id: 8000006, dressType: EFFECT_HU, qualityLv: 1, dressAlias: '地火', dressPrefab: 'ParticleEffect1_dihuo', dressPreview: 'art://flame-small' },
  { id: 8000007, dressType: EFFECT_HU, qualityLv: 2, dressAlias: '天雷', dressPrefab: 'ParticleEffect1_tianlei', dressPreview: 'art://item-energy' },
  { id: 8000008, dressType: EFFECT_HU, qualityLv: 2, dressAlias: '无影脚', dressPrefab: 'ParticleEffect1_wuyingjiao', dressPreview: 'art://throw-slipper' },
  { id: 8000009, dressType: EFFECT_HU, qualityLv: 3, dressAlias: '轩辕剑', dressPrefab: 'ParticleEffect1_xuanyuanjian', dressPreview: 'art://win-sword' },
  { id: 8000010, dressType: EFFECT_HU, qualityLv: 3, dressAlias: '神掌', dressPrefab: 'ParticleEffect1_shenzhang', dressPreview: 'art://win-palm' },
  { id: 8000011, dressType: EFFECT_HU, qualityLv: 3, dressAlias: '机甲', dressPrefab: 'ParticleEffect1_jubian', dressPreview: 'art://pet-robot' },
  { id: 8000012, dressType: EFFECT_HU, qualityLv: 2, dressAlias: '南瓜灯', dressPrefab: 'ParticleEffect1_wanshengjie', dressPreview: 'art://win-pumpkin' },
  { id: 8000013, dressType: EFFECT_HU, qualityLv: 3, dressAlias: '祥龙', dressPrefab: 'ParticleEffect1_longnian', dressPreview: 'art://beast-dragon' },
  { id: 13000001, dressType: EFFECT_OUT_CARD, dressAlias: '流金', dressDes: '人人都有的出牌光效', dressPrefab: 'eff_dachuguang', dressPreview: 'style://light-gold' },
  { id: 13000002, dressType: EFFECT_OUT_CARD, qualityLv: 2, dressAlias: '流火', dressPrefab: 'eff_dachuguang_600002', dressPreview: 'style://light-fire' },
  { id: 13000003, dressType: EFFECT_OUT_CARD, qualityLv: 3, buydescribe: '限时活动获取', dressAlias: '冰晶', dressPrefab: 'eff_dachuguang_600003', dressPreview: 'style://light-ice' },
  { id: 13000004, dressType: EFFECT_OUT_CARD, qualityLv: 1, dressAlias: '流翠', dressPrefab: 'eff_dachuguang_600004', dressPreview: 'style://light-jade' },
  { id: 13000005, dressType: EFFECT_OUT_CARD, qualityLv: 2, dressAlias: '紫霞', dressPrefab: 'eff_dachuguang_600005', dressPreview: 'style://light-violet' },
  { id: 13000006, dressType: EFFECT_OUT_CARD, qualityLv: 2, dressAlias: '桃红', dressPrefab: 'eff_dachuguang_600006', dressPreview: 'style://light-rose' },
  { id: 13000007, dressType: EFFECT_OUT_CARD, qualityLv: 1, dressAlias: '琥珀', dressPrefab: 'eff_dachuguang_600007', dressPreview: 'style://light-amber' },
  { id: 13000008, dressType: EFFECT_OUT_CARD, qualityLv: 3, dressAlias: '月华', dressPrefab: 'eff_dachuguang_600008', dressPreview: 'style://light-moon' },
];
