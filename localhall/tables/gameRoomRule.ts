import type { TableRows } from '../resources.ts';

export const choices = (id: number, gameRule: number[], ...txts: string[]) => ({ id, gameRule, txts });

/**
 * The texts for a friend room's options. The id consists of the game id and two digits for the index in the room's
 * rule.
 */
export const gameRoomRule: TableRows<'gameRoomRule'> = {
  id: 'id',
  rows: [
    choices(404100, [3, 4, 5, 0], '3番封顶', '4番封顶', '5番封顶', '不封顶'),
    choices(404101, [0, 1], '自摸加底', '自摸加番'),
    choices(404102, [0, 1], '点杠花（点炮）', '点杠花（自摸）'),
    choices(404103, [1], '换三张'),
    choices(404104, [1], '幺九将对'),
    choices(404105, [1], '门清中张'),
    choices(404106, [1], '天地胡'),
    choices(404107, [1], '呼叫转移'),
  ],
};
