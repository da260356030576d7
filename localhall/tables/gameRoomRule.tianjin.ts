import { FREE_CHOICE, type OptionName, optionsOf } from '../../src/services/rooms/roomOptions.ts';
import type { TableRows } from '../resources.ts';
import { OPTIONAL_DOUBLINGS } from '../tianjin/winNames.ts';
import { choices } from './gameRoomRule.ts';

/** The options that friends can switch on or off, with their texts. */
const FLAGS: (readonly [option: OptionName<4024>, text: string])[] = [
  ['asksBanker', '坐庄'],
  ['asksOthers', '拉庄'],
  ...OPTIONAL_DOUBLINGS.map(([option, name]) => [option, `${name}加番`] as const),
];
const fixed = Array.from({ length: 11 }, (_, stake) => stake);

export const gameRoomRule: TableRows<'gameRoomRule'>['rows'] = [
  ...([4010, 4023, 4024] as const).flatMap((game) => {
    const options = optionsOf(game, []);
    return FLAGS.filter(([option]) => option in options).map(([option, text]) =>
      choices(game as 4024, option, [1], text),
    );
  }),
  choices(4035, 'addedStake', [FREE_CHOICE, ...fixed], '自由下炮', ...fixed.map((stake) => `固定${stake}炮`)),
];
