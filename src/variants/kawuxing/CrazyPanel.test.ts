import { expect, test } from 'vitest';
import { OperPanel } from '../../table/families/operPanel.ts';
import { CrazyPanel } from './CrazyPanel.ts';

const [PUNG, CHOW, WIN, RED] = [202, 201, 206, 64];
const option = (operCode: number, ...flags: number[]) => ({ operCode, paiArr: flags.map((paiflg) => ({ paiflg })) });

test.each([
  ['pungs', OperPanel, [option(PUNG, 0), option(PUNG, RED)], [0]],
  ['pungs, one of them with a red five', CrazyPanel, [option(PUNG, 0), option(PUNG, RED)], [1]],
  ['wins', OperPanel, [option(WIN, 0), option(WIN, 1)], [0]],
  ['chows', OperPanel, [option(CHOW, 0), option(CHOW, 0)], [0, 1]],
])('lists only the options that differ for the player: %s', (_, Panel, offered, expected) => {
  const panel = Object.assign(new Panel() as any, { offered });
  const listed = panel.options.buttons.flatMap((button: object) => panel.optionsOf(button));
  expect(listed).toEqual(expected.map((at) => offered[at]));
});
