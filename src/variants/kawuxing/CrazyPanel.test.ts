import { expect, test } from 'vitest';
import { OperPanel } from '../../table/families/operPanel.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { RED_FIVE_FLAG } from './bounty/redFives.ts';
import { CrazyPanel } from './CrazyPanel.ts';

const { OPT_PENG: PUNG, OPT_CHI: CHOW, OPT_HU: WIN } = Opt_Enum_MJ;
const createOption = (operCode: number, paiflg: number) => ({ operCode, paiArr: [{ paiflg }] });

test.each([
  ['two pungs', OperPanel, [createOption(PUNG, 0), createOption(PUNG, RED_FIVE_FLAG)], [0]],
  ['two pungs, one with a red five', CrazyPanel, [createOption(PUNG, 0), createOption(PUNG, RED_FIVE_FLAG)], [1]],
  ['two wins', OperPanel, [createOption(WIN, 0), createOption(WIN, 1)], [0]],
  ['two chows', OperPanel, [createOption(CHOW, 0), createOption(CHOW, 0)], [0, 1]],
])(
  'if %s are offered, only those that make a difference to the player are listed',
  (_, Panel, offeredOptions, expectedIndexes) => {
    const panel = Object.assign(new Panel() as any, { offeredOptions });
    const listed = panel.options.buttons.flatMap((button: object) => panel.optionsOf(button));
    expect(listed).toEqual(expectedIndexes.map((index) => offeredOptions[index]));
  },
);
