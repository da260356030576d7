import { afterAll, afterEach, beforeAll } from 'vitest';
import type { HallOptions } from '../localhall/HallServer.ts';
import { type Device, TestBrowser } from '../tools/browser.ts';
import { reportFailure } from './reportFailure.ts';

/** Starts a local hall server and a browser before the first test of a file, and closes them after the last one. */
export function useTestBrowser(optionsOf?: () => HallOptions) {
  /**
   * Problems reported by the pages. Dropped connections and late replies are left out: a busy machine can cause them, and
   * the client tries again automatically.
   */
  const problems: string[] = [];
  const addProblem = (text: string) => {
    if (!/心跳检测|网络已经断开|断开连接|http timeout|whole table was requested/.test(text)) problems.push(text);
  };
  let testBrowser: TestBrowser;

  beforeAll(async () => {
    testBrowser = await TestBrowser.open(optionsOf?.());
  });

  afterEach(async (context) => {
    await reportFailure(context, testBrowser, problems);
    // Open tables are drawn all the time, which would make the next tests many times slower.
    await Promise.all(testBrowser.browser.contexts().map((openContext) => openContext.close()));
  });
  afterAll(() => testBrowser.close());

  const openPage = (address = '', size?: Device) => testBrowser.page(size, address, addProblem);
  return { problems, testBrowser: () => testBrowser, openPage };
}
