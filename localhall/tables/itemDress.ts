/*
 * Holds the base table of skins, keyed by `id`, while the sibling `itemDress.*.ts` files export
 * bare arrays of rows. The `dressType` of a row says what kind of skin it is, and `dressPrefab`
 * and `dressPreview` name what is used and what is shown for it. Items refer to these rows by
 * number: item 20002 in `itemList.ts` has `effectParameter` 2000002, the lantern frame. Changing
 * an id here therefore breaks the link from its item unless both change together.
 */
import { kOrnamentType } from '../../src/core/constants/dress.ts';
import type { TableRows } from '../resources.ts';

/**
 * Short names keep each row on one line. Ids of one type share a leading range, but look closely
 * at the digits: voice 700101 has six, while card backs such as 7000002 have seven. A hall scene
 * may name two prefabs separated by a comma, night before day, or just one, as 800001 does.
 * Tablecloths and card backs carry a short `dressName` beside the longer alias, for example 碧海
 * beside 碧海桌布.
 */
const { HEAD_FRAME, HALL_SCENE, USER_TITLE, EFFECT_GO_CARD, EFFECT_HAND, C10_DRESS, DESKTOP, CARD_BACK, EFFECT_VOICE } =
  kOrnamentType;

/** Skins. Those that every player owns, and the default of each type, are listed in `handlers/bagItems.ts`. */
// biome-ignore format: a table
export const itemDress: TableRows<'itemDress'> = {
  id: 'id',
  rows: [
    { id: 800000, dressType: HALL_SCENE, dressAlias: '湖畔', dressDes: '小镇湖边，日出日落', dressPrefab: 'hall-night,hall-day', dressPreview: 'resources://bigImg/', show_role: 0 },
    { id: 800001, dressType: HALL_SCENE, qualityLv: 2, dressAlias: '灯市', dressDes: '把大厅搬到灯市里', dressPrefab: 'login-night', dressPreview: 'resources://bigImg/', show_role: 0 },
    { id: 1700001, dressType: USER_TITLE, qualityLv: 1, dressAlias: '雀坛新秀', dressDes: '完成第一局对局', dressPrefab: 'title_1', dressIcon: 'art://item-medal-bronze', dressPreview: 'art://item-medal-bronze' },
    { id: 2000001, dressType: HEAD_FRAME, dressAlias: '朱漆', dressDes: '人人都有的头像框', dressPrefab: 'headframe_default', dressIcon: 'art://frame-lacquer', dressPreview: 'ui_hall://static/headframe/headframe_default' },
    { id: 2000002, dressType: HEAD_FRAME, qualityLv: 2, dressAlias: '灯笼', dressPrefab: 'headframe_lantern', dressPreview: 'ui_hall://static/headframe/headframe_lantern' },
    { id: 2000003, dressType: HEAD_FRAME, qualityLv: 1, dressAlias: '翠竹', dressPrefab: 'headframe_bamboo', dressPreview: 'ui_hall://static/headframe/headframe_bamboo' },
    { id: 2000004, dressType: HEAD_FRAME, qualityLv: 3, dressAlias: '金冠', dressPrefab: 'headframe_crown', dressPreview: 'ui_hall://static/headframe/headframe_crown' },
    { id: 3000001, dressType: EFFECT_GO_CARD, dressAlias: '行云', dressDes: '平平稳稳地碰杠胡', dressPrefab: 'chipengganghu', dressPreview: 'art://tiles/call-peng' },
    { id: 4000001, dressType: EFFECT_HAND, dressAlias: '素手', dressDes: '人人都有的手势', dressPrefab: 'hand', dressPreview: 'art://hand-pointing' },
    { id: 5000001, dressType: C10_DRESS, dressAlias: '书房', dressPrefab: 'room' },
    { id: 6000002, dressType: DESKTOP, qualityLv: 1, dressAlias: '碧海桌布', dressName: '碧海', dressPrefab: 'desk_Node_sea', dresslv: 1, SpecialPreview: 'style://desk-sea', dressPreview: 'style://desk-sea' },
    { id: 6000003, dressType: DESKTOP, qualityLv: 2, dressAlias: '胭脂桌布', dressName: '胭脂', dressPrefab: 'desk_Node_rouge', dresslv: 2, SpecialPreview: 'style://desk-rouge', dressPreview: 'style://desk-rouge' },
    { id: 6000004, dressType: DESKTOP, qualityLv: 3, dressAlias: '青竹桌布', dressName: '青竹', dressPrefab: 'desk_Node_bamboo', dresslv: 3, SpecialPreview: 'style://desk-bamboo', dressPreview: 'style://desk-bamboo' },
    { id: 7000002, dressType: CARD_BACK, qualityLv: 1, dressAlias: '青花牌背', dressName: '青花', dressPrefab: 'porcelain', dressPreview: 'style://back-porcelain' },
    { id: 7000003, dressType: CARD_BACK, qualityLv: 2, dressAlias: '朱砂牌背', dressName: '朱砂', dressPrefab: 'cinnabar', dressPreview: 'style://back-cinnabar' },
    { id: 700101, dressType: EFFECT_VOICE, qualityLv: 2, dressAlias: '川妹子', dressName: '川妹子', dressPrefab: 'audio_xuezdd://sample', dressPreview: 'art://face-06' },
    { id: 7000004, dressType: CARD_BACK, qualityLv: 3, dressAlias: '鎏金牌背', dressName: '鎏金', dressPrefab: 'gold', dressPreview: 'style://back-gold' },
  ],
};
