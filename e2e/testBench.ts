import { afterAll, afterEach, beforeAll } from 'vitest';
import type { HallOptions } from '../localhall/HallServer.ts';
import { Bench } from '../tools/browser.ts';
import { tellFailure } from './tellFailure.ts';

/** The bench on which the tests of a file run; it stands from the first of them on. */
export function testBench(optionsOf?: () => HallOptions) {
  /** What pages complain of. That a busy machine cost one the line, which it mends by itself, is none of its faults. */
  const problems: string[] = [];
  const hear = (text: string) => {
    if (!/心跳检测|网络已经断开|断开连接/.test(text)) problems.push(text);
  };
  let bench: Bench;
  beforeAll(async () => {
    bench = await Bench.open(optionsOf?.());
  });
  afterEach((context) => tellFailure(context, bench, problems));
  afterAll(() => bench.close());
  return { problems, bench: () => bench, openPage: (query = '') => bench.page(undefined, query, hear) };
}
