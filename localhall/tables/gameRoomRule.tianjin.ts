/*
 * Builds the option texts for four Tianjin games, three of which draw on the same set of switches.
 */
import { FREE_CHOICE, type OptionName, optionsOf } from '../../src/services/rooms/roomOptions.ts';
import type { TableRows } from '../resources.ts';
import { choices } from './gameRoomRule.ts';

/** The texts of the options that friends can switch on or off. */
const FLAGS: Record<OptionName<4024>, string> = {
  asksBanker: '坐庄',
  asksOthers: '拉庄',
  noWildTile: '素胡加番',
  wildPair: '混吊加番',
  middleFive: '捉五加番',
  kongDraw: '杠开加番',
  dragon: '龙加番',
  wildDragon: '本混加番',
  declaredLevel: '上台加番',
  declaredAlone: '独暴加番',
};
/**
 * The stakes 0 to 10, used both as values and in the texts, so that the two lists stay aligned.
 */
const fixed = Array.from({ length: 11 }, (_, stake) => stake);

export const gameRoomRule: TableRows<'gameRoomRule'>['rows'] = [
  ...([4010, 4023, 4024] as const).flatMap((game) => {
    // The game's own options decide which rows it gets.
    const flags = Object.keys(optionsOf(game, [])) as OptionName<4024>[];
    // The cast only satisfies the type checker; the id is still computed from the actual game.
    return flags.map((flag) => choices(game as 4024, flag, [1], FLAGS[flag]));
  }),
  choices(4035, 'addedStake', [FREE_CHOICE, ...fixed], '自由下炮', ...fixed.map((stake) => `固定${stake}炮`)),
];
