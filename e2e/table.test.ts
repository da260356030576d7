import { afterAll, beforeAll, expect, test } from 'vitest';
import { Bench } from '../tools/browser.ts';
import { fingerOn } from './fingerOn.ts';

let bench: Bench;
const problems: string[] = [];

beforeAll(async () => {
  bench = await Bench.open();
});
afterAll(() => bench.close());

test('from the hall to a table, one tile out, and back to the same table', { timeout: 180_000 }, async () => {
  const page = await bench.page(undefined, '', (text) => problems.push(text));
  const { tap } = fingerOn(page);
  /** What the player has discarded. */
  const discards = () =>
    page.evaluate(() => {
      const { board } = (globalThis as any).hub?.uiManager?.get_loaded_ui('UiGameMain')?.data ?? {};
      // The others' tiles are hidden.
      const seat = board?.seats.find(({ hand }: any) => hand.some(({ value }: any) => value > 0));
      return seat ? seat.discards.map(({ value }: any) => value) : null;
    });

  await tap('uiLoginMain/Toggle_gou', 'uiLoginMain/Toggle_gou/on');
  await tap('uiLoginMain/btn_start', '!uiLoginMain');
  await tap('UiHallMain/btn_game_1', 'UiGoldMain/room');
  await tap('UiGoldMain/room', 'UiGameMain/roomInfo');

  // The drawn tile lies at the right: two taps play it.
  const playDrawn = async () => {
    const { width, height } = page.viewportSize()!;
    for (const _ of 'ab') await page.mouse.click(width * 0.933, height * 0.88);
    return (await discards())?.length ?? 0;
  };
  await expect.poll(playDrawn, { interval: 700, timeout: 90_000 }).toBe(1);
  const [first] = (await discards())!;
  await page.reload();
  await expect.poll(async () => (await discards())?.[0], { timeout: 60_000 }).toBe(first);
  expect(problems).toEqual([]);
});
