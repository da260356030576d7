/*
 * Supplies one tablecloth skin, 6000101, which the item 20911 in `itemList.summon.ts` grants
 * through its `effectParameter`. The id must stay the same in both places.
 */
import { kOrnamentType } from '../../src/core/constants/dress.ts';
import type { TableRows } from '../resources.ts';

export const itemDress: TableRows<'itemDress'>['rows'] = [
  {
    id: 6000101,
    dressType: kOrnamentType.DESKTOP,
    dressAlias: '紫藤桌布',
    dressName: '紫藤',
    dressDes: '召唤限定，紫藤花开满桌',
    dressPrefab: 'desk_Node_wisteria',
    dresslv: 4,
    enter_animation: 1,
    qualityLv: 3,
    SpecialPreview: 'style://desk-wisteria',
    dressPreview: 'style://desk-wisteria',
  },
];
