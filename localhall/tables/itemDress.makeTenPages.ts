import { kOrnamentType } from '../../src/core/constants/dress.ts';
import type { TableRows } from '../resources.ts';

const commonFields = { dressType: kOrnamentType.C10_DRESS, dressPrefab: 'room' };

/** Skins for the board of the make-ten game, in addition to the one that every player has. */
export const itemDress: TableRows<'itemDress'>['rows'] = [
  { id: 5000002, ...commonFields, dressAlias: '胭脂', dressName: '胭脂', qualityLv: 1 },
  { id: 5000003, ...commonFields, dressAlias: '青瓷', dressName: '青瓷', qualityLv: 2 },
];
