import { type GameWithOptions, type OptionName, positionOf } from '../../src/services/rooms/roomOptions.ts';
import type { TableRows } from '../resources.ts';

/**
 * Returns the row with the texts for the values of an option. Its id consists of the game id and two digits for the
 * position in the room's rule.
 */
export const choices = <Game extends GameWithOptions>(
  game: Game,
  option: OptionName<Game>,
  gameRule: number[],
  ...txts: string[]
) => ({ id: 100 * game + positionOf(game, option), gameRule, txts });

/** The texts for a friend room's options. */
export const gameRoomRule: TableRows<'gameRoomRule'> = {
  id: 'id',
  rows: [
    choices(4041, 'maxDoublings', [3, 4, 5, 0], '3番封顶', '4番封顶', '5番封顶', '不封顶'),
    choices(4041, 'doublesSelfDrawn', [0, 1], '自摸加底', '自摸加番'),
    choices(4041, 'allPayAfterKong', [0, 1], '点杠花（点炮）', '点杠花（自摸）'),
    choices(4041, 'exchanges', [1], '换三张'),
    choices(4041, 'countsEnds', [1], '幺九将对'),
    choices(4041, 'countsMiddles', [1], '门清中张'),
    choices(4041, 'countsFirst', [1], '天地胡'),
    choices(4041, 'passesKongs', [1], '呼叫转移'),
  ],
};
