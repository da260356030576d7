import type { TableRows } from '../resources.ts';

const KINDS = ['素胡', '混吊', '捉五', '杠开', '龙', '本混'].map((name) => `${name}加番`);

/**
 * For each game, the texts of the options that friends can switch on or off, in the order of their entries in the
 * room's rule.
 */
const FLAGS = {
  4010: ['坐庄', '拉庄', ...KINDS],
  4023: ['坐庄', '拉庄', ...KINDS.slice(1, 5)],
  4024: ['坐庄', '拉庄', ...KINDS, '上台加番', '独暴加番'],
};
const fixed = Array.from({ length: 11 }, (_, stake) => stake);

export const gameRoomRule: TableRows<'gameRoomRule'>['rows'] = [
  ...Object.entries(FLAGS).flatMap(([game, names]) =>
    names.map((name, at) => ({ id: Number(game) * 100 + at, gameRule: [1], txts: [name] })),
  ),
  { id: 403500, gameRule: [15, ...fixed], txts: ['自由下炮', ...fixed.map((stake) => `固定${stake}炮`)] },
];
