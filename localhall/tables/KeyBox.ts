import type { TableRows } from '../resources.ts';

/** Boxes with cards for the player's town, which are opened with keys. */
// biome-ignore format: a table
export const KeyBox: TableRows<'KeyBox'> = {
  id: 'Id',
  rows: [
    { Id: 1, box_name: '青竹牌盒', box_text1: '内含1张卡牌', box_text2: '随机星级', exchange: 5 },
    { Id: 2, box_name: '青花牌盒', box_text1: '内含2张卡牌', box_text2: '随机星级', exchange: 10 },
    { Id: 3, box_name: '紫檀牌盒', box_text1: '内含3张卡牌', box_text2: '必有高星卡牌', exchange: 20 },
    { Id: 4, box_name: '鎏金牌盒', box_text1: '内含5张卡牌', box_text2: '必有最高星卡牌', exchange: 40 },
  ],
};
