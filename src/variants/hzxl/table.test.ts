import { expect, test } from 'vitest';
import { linesOf } from '../../table/flow/flow.ts';
import type { flowData } from '../../table/flow/flowData.ts';
import table from './table.ts';

test('kongs that have cost as much as they brought are told with a sign: not "杠x20"', () => {
  const data = table.makeData() as flowData;
  const paid: [number[], string][] = [
    [[1000, -1000], '刮风;2;0,'],
    [[-1000, 1000], ',刮风;2;0'],
    [[1500, -1500], '自摸;1;1,'],
  ];
  data.Score_details = [paid.flatMap(([scores, text]) => linesOf(scores, text)[0]!).reverse()];
  expect(data.resultWords(0)).toBe('杠x2+0 胡+1,500');
});
