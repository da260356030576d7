import { execFileSync } from 'node:child_process';
import type { Page } from 'playwright-core';
import { expect, test, vi } from 'vitest';
import { activities as signIn } from '../localhall/activities/signIn.ts';
import { deskOf } from '../localhall/Desk.ts';
import { MahjongDesk } from '../localhall/mahjong/MahjongDesk.ts';
import { useTestBrowser } from './useTestBrowser.ts';

const FOLDER = 'node_modules/.cache/release';
/** Where the buttons are. A release has nothing that finds them for a test. */
const AGREE = [365, 582] as const;
const START = [640, 490] as const;
const QUICK_START = [1084, 646] as const;
const DRAWN_TILE = [1194, 634] as const;

// The window for the daily reward would cover the hall.
for (const activity of signIn) activity.scenes = [];

const { problems, bench, openPage } = useTestBrowser(() => {
  execFileSync(process.execPath, ['tools/run.mjs', 'tools/build.ts', FOLDER], { stdio: 'inherit' });
  // Drawings and sounds come from the release, too.
  return { page: FOLDER, root: FOLDER };
});

/** Taps the buttons in turn every few seconds until the server has reached a state. */
async function tapUntil(page: Page, isReached: () => boolean, ...buttons: (readonly [number, number])[]) {
  let next = 0;
  const attempt = async () => {
    if (isReached()) return true;
    if (Date.now() < next) return false;
    for (const [x, y] of buttons) await page.mouse.click(x, y);
    next = Date.now() + 3000;
    return false;
  };
  await expect.poll(attempt, { interval: 100 }).toBe(true);
}

test('a new player logs in to the release, sits down at a table and discards a tile', async () => {
  const { hall } = bench();
  const { hear } = MahjongDesk.prototype;
  let discards = 0;
  vi.spyOn(MahjongDesk.prototype, 'hear').mockImplementation(function (this: MahjongDesk, seat, id, bytes) {
    const discarded = this.hand.board.seats[seat]!.discards;
    const before = discarded.length;
    hear.call(this, seat, id, bytes);
    discards += discarded.length - before;
  });

  const page = await openPage();
  const player = () => hall.players.playersInRoom(0)[0];
  // If the page missed the first tap, the next round of taps unticks the box, and the one after it ticks it again.
  await tapUntil(page, () => !!player(), AGREE, START);
  const { user_id } = player()!;
  await tapUntil(page, () => !!deskOf(hall, hall.players.find(user_id)!), QUICK_START);
  await tapUntil(page, () => discards > 0, DRAWN_TILE, DRAWN_TILE);

  expect(await page.evaluate(() => 'hub' in globalThis)).toBe(false);
  expect(problems).toEqual([]);
});
