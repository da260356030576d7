import { execFileSync } from 'node:child_process';
import { resolve } from 'node:path';
import { expect, test } from 'vitest';
import { activities as signIn } from '../localhall/activities/signIn.ts';
import { deskOf } from '../localhall/Desk.ts';
import { serveMiniGame } from '../testing/miniGame/standIn.ts';
import { useTestBrowser } from './useTestBrowser.ts';

const FOLDER = resolve('node_modules/.cache/mini-game');
/** Screen positions of the buttons, in pixels. */
const AGREE = [365, 582] as const;
const START = [640, 490] as const;
const QUICK_START = [1084, 646] as const;

// Keeps the window for daily sign-in rewards closed, because it would cover the buttons of the hall.
for (const activity of signIn) activity.scenes = [];

// Built first, because the server reads the project's description.
execFileSync(process.execPath, ['tools/run.mjs', 'tools/build.ts', 'mini-game', FOLDER], { stdio: 'inherit' });
const { problems, testBrowser, openPage } = useTestBrowser(() => ({ page: serveMiniGame(FOLDER) }));

test('a player signs in to the mini-game and sits down at a table', async () => {
  const { hall } = testBrowser();
  const page = await openPage();
  const player = () => hall.players.playersInRoom(0)[0];
  const tapUntil = async (isReached: () => boolean, ...buttons: (readonly [number, number])[]) => {
    const attempt = async () => {
      if (isReached()) return true;
      for (const [x, y] of buttons) await page.mouse.click(x, y);
      return isReached();
    };
    await expect.poll(attempt, { interval: 3000 }).toBe(true);
  };

  await tapUntil(() => !!player(), AGREE, START);
  const { user_id } = player()!;
  await tapUntil(() => !!deskOf(hall, hall.players.find(user_id)!), QUICK_START);
  expect(problems).toEqual([]);
});
