/*
 * Hands a set of offered moves to a panel and checks which of them its buttons list, so that the
 * base panel's choice can be compared with the one that looks for red fives.
 */
import { expect, test } from 'vitest';
import { OperPanel } from '../../table/families/operPanel.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { RED_FIVE_FLAG } from './bounty/redFives.ts';
import { CrazyPanel } from './CrazyPanel.ts';

const { OPT_PENG: PUNG, OPT_CHI: CHOW, OPT_HU: WIN } = Opt_Enum_MJ;
const createOption = (operCode: number, paiflg: number) => ({ operCode, paiArr: [{ paiflg }] });

// The first two rows share their offers: a flag of 0 has no red five bit, so `CrazyPanel` skips
// index 0 and takes 1.
test.each([
  [
    'only the first of two pungs is offered',
    OperPanel,
    [createOption(PUNG, 0), createOption(PUNG, RED_FIVE_FLAG)],
    [0],
  ],
  [
    'the pung with a red five is preferred to the one without',
    CrazyPanel,
    [createOption(PUNG, 0), createOption(PUNG, RED_FIVE_FLAG)],
    [1],
  ],
  ['only the first of two wins is offered', OperPanel, [createOption(WIN, 0), createOption(WIN, 1)], [0]],
  ['both of two possible chows are offered', OperPanel, [createOption(CHOW, 0), createOption(CHOW, 0)], [0, 1]],
])('in the panel with the player’s possible moves, %s', (_, Panel, offeredOptions, expectedIndexes) => {
  // The cast also opens up `options` and `optionsOf`, which are protected.
  const panel = Object.assign(new Panel() as any, { offeredOptions });
  const listed = panel.options.buttons.flatMap((button: object) => panel.optionsOf(button));
  expect(listed).toEqual(expectedIndexes.map((index) => offeredOptions[index]));
});
