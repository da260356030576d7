import { expect, test } from 'vitest';
import { countsOf } from '../../src/table/rules/blocks.ts';
import { ruleExamples } from '../../testing/ruleExamples.ts';
import { ruleFiles } from '../tables/ruleFiles.ts';

test('every example hand in the rules of a game can exist', () => {
  for (const [name, file] of Object.entries(ruleFiles)) {
    // The battle rooms have eight tiles of each kind.
    const copies = name === 'rule_4148' ? 8 : 4;
    for (const { title, hand, melds } of ruleExamples(file)) {
      const values = [...hand, ...melds.flat()];
      const isPossible = values.every(Boolean) && Math.max(...countsOf(values)) <= copies;
      expect([hand.length + 3 * melds.length, isPossible], `${name}: ${title}`).toEqual([14, true]);
    }
  }
});
