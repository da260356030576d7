/*
 * Checks references between tables, which are plain numbers that the compiler can't verify. It
 * reads the merged `tables`, so rows from feature files are covered as well. The first test runs
 * once for each table in `REFERENCES`, and the second one looks into the content of goods and
 * rewards.
 */
import { expect, test } from 'vitest';
import type { Tables } from '../src/core/config/D.ts';
import type { Prop } from './handlers/bagItems.ts';
import { contentOf } from './handlers/shop.ts';
import type { TableRows } from './resources.ts';
import { rewardOf } from './rewards.ts';
import { itemList } from './tables/itemList.ts';
import { rewardConfig } from './tables/rewardConfig.ts';
import { BLIND_BOX } from './tables/shopGoods.boxes.ts';
import { shopGoods } from './tables/shopGoods.ts';
import { tables } from './tables.ts';

/**
 * The union of the column names of all tables. Plain `keyof Tables[keyof Tables]` would only allow
 * columns that all tables share.
 */
type Column = { [Name in keyof Tables]: keyof Tables[Name] }[keyof Tables];

/** For each table, the columns of all other tables that contain ids of its rows. */
// biome-ignore format: a table
const REFERENCES: { [Name in keyof Tables]?: Column[] } = {
  assisAnime: ['standbyAni', 'interactionAni', 'clickAni'],
  assisEffect: ['showListID'],
  assistant: ['ASid'],
  gameRule: ['lastruleid'],
  itemDress: ['dressId', 'preview_reward', 'titleListId'],
  itemList: [
    'itemId', 'item_id', 'items', 'Prop_ID', 'titleItemId', 'lootItemId', 'keyItemId', 'costId', 'costItemID', 'cost_item',
    'cost_item_id', 'debris_id', 'rewardItem', 'reward_itemid', 'reward_show1', 'reward_show2', 'normal_gift', 'high_gift', 'bigreward',
  ],
  quickChattavo: ['ShortcutId'],
  redPoint: ['redPointIds'],
  rewardConfig: ['reward', 'rewardId', 'rewardid', 'freeReward', 'levelReward'],
  roomRule: ['roomid'],
  shopGoods: [
    'shopId', 'shopID', 'goodsId', 'goods_id', 'goodsConf', 'entry_cost', 'rewardBuy', 'rewardBuy1', 'rewardBuy2', 'level0',
    'level1', 'level2',
  ],
  systemUI: ['goto'],
  taskList: ['Fid'],
  wxGuide: ['step_ids'],
};

test.each(Object.entries(REFERENCES))('tables only refer to rows of %s that exist', (target, columns) => {
  const { id, rows } = tables[target] as TableRows<any>;
  const ids = new Set(rows.map((row) => row[id]));

  for (const [name, table] of Object.entries(tables) as [string, TableRows<any>][]) {
    // A table's own id column defines rows instead of referring to them, so it is skipped.
    for (const column of columns.filter((other) => other !== table.id)) {
      // Tables of plain JSON may have no rows. A column can hold one id or a list of them, and
      // `flatMap` accepts both.
      const references = (table.rows ?? []).flatMap((row) => row[column] ?? []);
      // Zero and other empty values mean that there is no reference.
      const missing = references.filter((other) => other && !ids.has(other));
      expect(missing, `${name}.${column}`).toEqual([]);
    }
  }
});

test('goods and rewards contain items, and all of these exist', () => {
  const items = new Set(itemList.rows.map(({ itemId }) => itemId));
  // The content of a blind box can be another reward instead of an item.
  const exists = ({ prop_id }: Prop) => items.has(prop_id) || rewardOf(prop_id).length > 0;
  // The length is checked because `every` would accept empty content.
  const isValid = (content: Prop[]) => content.length > 0 && content.every(exists);

  expect(rewardConfig.rows.filter(({ reward_id }) => !isValid(rewardOf(reward_id)))).toEqual([]);
  const goods = shopGoods.rows.filter(({ goods_type, goods_reward }) => goods_reward && goods_type !== BLIND_BOX);
  expect(goods.filter((row) => !isValid(contentOf(row)))).toEqual([]);
});
