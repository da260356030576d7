import { gzipSync } from 'node:zlib';
import type { Page } from 'playwright-core';
import { chooseMove } from '../localhall/mahjong/ComputerPlayer.ts';
import { Hand } from '../localhall/mahjong/Hand.ts';
import { plainGame } from '../localhall/mahjong/MahjongGame.ts';
import { shuffled } from '../localhall/mahjong/Wall.ts';
import { PLAIN_VALUES } from '../src/table/rules/blocks.ts';
import { enterHall, type TestBrowser } from './browser.ts';

const HAND_COUNT = 200;
const ROOM_ID = 1011;

/**
 * Prints what a table costs: how fast the server plays hands with bots, the time until the first turn, how long the page
 * stands still in between, and the size of the code that loads.
 */
export async function printTable(testBrowser: TestBrowser): Promise<void> {
  console.log(`hands a second, referee and computer players: ${handsPerSecond().toFixed(0)}`);

  const page = await testBrowser.page();
  await enterHall(page);
  await page.waitForLoadState('networkidle');

  const listLoadedUrls = () => page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name));
  const loadedBefore = new Set(await listLoadedUrls());
  const longestBlock = await trackLongestBlock(page);
  const start = Date.now();

  await page.evaluate((room) => (globalThis as any).hub.deskManager.checkAndEnterGameByRoomId(room), ROOM_ID);
  await page.waitForFunction(() => (globalThis as any).globalData.gameData?.board.wall > 0);
  console.log(`room to first turn, matching and deal included: ${((Date.now() - start) / 1000).toFixed(1)} s`);
  console.log(`longest time without a frame in between: ${((await longestBlock()) / 1000).toFixed(2)} s`);

  // Scripts are listed twice, because they are downloaded before the browser imports them from its cache.
  const code = [...new Set(await listLoadedUrls())].filter(
    (url) => !loadedBefore.has(url) && new URL(url).pathname.endsWith('.js'),
  );
  const sizes = await Promise.all(code.map(async (url) => gzipSync(await (await fetch(url)).text()).length));

  console.log(`code of a table: ${Math.round(sizes.reduce((sum, size) => sum + size, 0) / 1024)} KB`);
  await page.context().close();
}

/**
 * Returns a function that returns for how long the page's code has blocked frames and taps at most since this call, in
 * milliseconds.
 */
async function trackLongestBlock(page: Page): Promise<() => Promise<number>> {
  const longest = await page.evaluateHandle(() => {
    const record = { duration: 0 };
    const onTasks = (list: PerformanceObserverEntryList) => {
      for (const { duration } of list.getEntries()) record.duration = Math.max(record.duration, duration);
    };
    new PerformanceObserver(onTasks).observe({ type: 'longtask' });
    return record;
  });
  return () => longest.evaluate(({ duration }) => duration);
}

function handsPerSecond(): number {
  const start = performance.now();

  for (let index = 0; index < HAND_COUNT; index++) {
    const hand = new Hand(index % 4, { tiles: shuffled(PLAIN_VALUES) }, plainGame, () => {});
    hand.deal();
    hand.begin();
    while (!hand.outcome) {
      const [seat] = hand.openChoices.keys();
      const { code, tiles: chosenTiles } = chooseMove(hand, seat!);
      hand.answer(seat!, code, chosenTiles);
    }
  }

  return (1000 * HAND_COUNT) / (performance.now() - start);
}
