import { kOrnamentType } from '../../src/core/constants/dress.ts';
import type { TableRows } from '../resources.ts';

const { HEAD_FRAME, HALL_SCENE, USER_TITLE, EFFECT_GO_CARD, EFFECT_HAND, C10_DRESS, DESKTOP, CARD_BACK, EFFECT_VOICE } =
  kOrnamentType;

/** The first of each type is what every player wears at first. */
// biome-ignore format: a table
export const itemDress: TableRows<'itemDress'> = {
  id: 'id',
  rows: [
    { id: 800000, dressType: HALL_SCENE, dressAlias: '湖畔', dressPrefab: 'hall-night,hall-day', dressPreview: 'resources://bigImg/', show_role: 0 },
    { id: 800001, dressType: HALL_SCENE, dressAlias: '灯市', dressPrefab: 'login-night', dressPreview: 'resources://bigImg/', show_role: 0 },
    { id: 1700001, dressType: USER_TITLE, dressAlias: '雀坛新秀', dressPrefab: 'title_1' },
    { id: 2000001, dressType: HEAD_FRAME, dressAlias: '朱漆', dressPrefab: 'headframe_default', dressPreview: 'ui_hall://static/headframe/headframe_default' },
    { id: 2000002, dressType: HEAD_FRAME, dressAlias: '灯笼', dressPrefab: 'headframe_lantern', dressPreview: 'ui_hall://static/headframe/headframe_lantern' },
    { id: 2000003, dressType: HEAD_FRAME, dressAlias: '翠竹', dressPrefab: 'headframe_bamboo', dressPreview: 'ui_hall://static/headframe/headframe_bamboo' },
    { id: 2000004, dressType: HEAD_FRAME, dressAlias: '金冠', dressPrefab: 'headframe_crown', dressPreview: 'ui_hall://static/headframe/headframe_crown' },
    { id: 3000001, dressType: EFFECT_GO_CARD, dressAlias: '行云', dressPrefab: 'chipengganghu' },
    { id: 4000001, dressType: EFFECT_HAND, dressAlias: '素手', dressPrefab: 'hand' },
    { id: 5000001, dressType: C10_DRESS, dressAlias: '书房', dressPrefab: 'room' },
    { id: 6000002, dressType: DESKTOP, dressAlias: '碧海桌布', dressName: '碧海', dressPrefab: 'desk_Node_sea', dresslv: 1, SpecialPreview: 'style://desk-sea', dressPreview: 'style://desk-sea' },
    { id: 6000003, dressType: DESKTOP, dressAlias: '胭脂桌布', dressName: '胭脂', dressPrefab: 'desk_Node_rouge', dresslv: 2, SpecialPreview: 'style://desk-rouge', dressPreview: 'style://desk-rouge' },
    { id: 6000004, dressType: DESKTOP, dressAlias: '青竹桌布', dressName: '青竹', dressPrefab: 'desk_Node_bamboo', dresslv: 3, SpecialPreview: 'style://desk-bamboo', dressPreview: 'style://desk-bamboo' },
    { id: 7000002, dressType: CARD_BACK, dressAlias: '青花牌背', dressPrefab: 'porcelain', dressPreview: 'style://back-porcelain' },
    { id: 7000003, dressType: CARD_BACK, dressAlias: '朱砂牌背', dressPrefab: 'cinnabar', dressPreview: 'style://back-cinnabar' },
    { id: 700101, dressType: EFFECT_VOICE, dressAlias: '川妹子', dressName: '川妹子', dressPrefab: 'audio_xuezdd://sample', dressPreview: 'art://face-06' },
    { id: 7000004, dressType: CARD_BACK, dressAlias: '鎏金牌背', dressPrefab: 'gold', dressPreview: 'style://back-gold' },
  ],
};
