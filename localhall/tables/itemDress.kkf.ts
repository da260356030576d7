import { kOrnamentType } from '../../src/core/constants/dress.ts';
import type { TableRows } from '../resources.ts';

/** A streamer's voice. */
export const itemDress: TableRows<'itemDress'>['rows'] = [
  {
    id: 700102,
    dressType: kOrnamentType.EFFECT_VOICE,
    qualityLv: 2,
    dressAlias: '小豆花',
    dressName: '小豆花',
    dressPrefab: 'audio_tofra://sample',
    dressPreview: 'art://face-08',
  },
];
