import { gzipSync } from 'node:zlib';
import { chooseMove } from '../localhall/mahjong/ComputerPlayer.ts';
import { Hand } from '../localhall/mahjong/Hand.ts';
import { plainGame } from '../localhall/mahjong/MahjongGame.ts';
import { shuffled } from '../localhall/mahjong/Wall.ts';
import { PLAIN_VALUES } from '../src/table/rules/blocks.ts';
import { enterHall, type TestBrowser } from './browser.ts';

const HAND_COUNT = 200;
const ROOM_ID = 1011;

/**
 * Prints what a table costs: how fast the server plays hands with bots, the time until the first turn, and the size of
 * the code that loads.
 */
export async function printTable(bench: TestBrowser): Promise<void> {
  console.log(`hands a second, referee and computer players: ${handsPerSecond().toFixed(0)}`);

  const page = await bench.page();
  await enterHall(page);
  await page.waitForLoadState('networkidle');

  const listLoadedUrls = () => page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name));
  const loadedBefore = new Set(await listLoadedUrls());
  const start = Date.now();

  await page.evaluate((room) => (globalThis as any).hub.deskManager.checkAndEnterGameByRoomId(room), ROOM_ID);
  await page.waitForFunction(() => (globalThis as any).globalData.gameData?.board.wall > 0);
  console.log(`room to first turn, matching and deal included: ${((Date.now() - start) / 1000).toFixed(1)} s`);

  const code = (await listLoadedUrls()).filter(
    (url) => !loadedBefore.has(url) && new URL(url).pathname.endsWith('.js'),
  );
  const sizes = await Promise.all(code.map(async (url) => gzipSync(await (await fetch(url)).text()).length));

  console.log(`code of a table: ${Math.round(sizes.reduce((sum, size) => sum + size, 0) / 1024)} KB`);
  await page.context().close();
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
