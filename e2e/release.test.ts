import { execFileSync } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { resolve } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { activities as signIn } from '../localhall/activities/signIn.ts';
import { deskOf } from '../localhall/Desk.ts';
import { sendFile } from '../localhall/files.ts';
import { MahjongDesk } from '../localhall/mahjong/MahjongDesk.ts';
import { useTestBrowser } from './useTestBrowser.ts';

const FOLDER = resolve('node_modules/.cache/release');
/**
 * Screen positions of the buttons, in pixels. Tests can't look them up in a release, because it doesn't expose `hub`.
 */
const AGREE = [365, 582] as const;
const START = [640, 490] as const;
const QUICK_START = [1084, 646] as const;
const DRAWN_TILE = [1194, 634] as const;

// Keeps the window for daily sign-in rewards closed, because it would cover the buttons of the hall.
for (const activity of signIn) activity.scenes = [];

// The test's hall server serves no client files, so that all of them have to come from the release.
const { problems, testBrowser, openPage } = useTestBrowser(() => ({ page: 'none', root: 'none' }));

/** The scripts that the browser has requested from the web server. */
const requestedScripts: string[] = [];

/** An ordinary web server that hosts the release at another origin than the hall. */
const webServer = createServer(async (request, response) => {
  const isAsset = request.url!.startsWith('/assets/');
  response.setHeader('Cache-Control', isAsset ? 'max-age=31536000, immutable' : 'no-cache');
  if (isAsset && request.url!.endsWith('.js')) requestedScripts.push(request.url!);
  // Operators forbid `eval`, and so do mini-games.
  response.setHeader('Content-Security-Policy', "script-src 'self' 'unsafe-inline'");
  if (!(await sendFile(FOLDER, request.url!.split('?')[0]!, request, response))) response.writeHead(404).end();
});

beforeAll(async () => {
  execFileSync(process.execPath, ['tools/run.mjs', 'tools/build.ts', FOLDER], { stdio: 'inherit' });
  const appConfig = await fetch(`${testBrowser().hall.address}/resources/appconfig_0.txt`);
  mkdirSync(`${FOLDER}/resources`);
  writeFileSync(`${FOLDER}/resources/appconfig_0.txt`, await appConfig.text());
  webServer.listen(0, '127.0.0.1');
  await once(webServer, 'listening');
});
afterAll(() => void webServer.close());

/** Taps all `buttons` one after another, and repeats this every three seconds until `isReached` returns true. */
async function tapUntil(page: Page, isReached: () => boolean, ...buttons: (readonly [number, number])[]) {
  let nextRound = 0;
  const attempt = async () => {
    if (isReached()) return true;
    if (Date.now() < nextRound) return false;
    for (const [x, y] of buttons) await page.mouse.click(x, y);
    nextRound = Date.now() + 3000;
    return false;
  };
  await expect.poll(attempt, { interval: 100 }).toBe(true);
}

test('a new player logs in to the release, sits down at a table and discards a tile', async () => {
  const { hall } = testBrowser();
  const { handleRequest } = MahjongDesk.prototype;
  let discards = 0;

  vi.spyOn(MahjongDesk.prototype, 'handleRequest').mockImplementation(function (this: MahjongDesk, seat, id, bytes) {
    const discarded = this.hand.board.seats[seat]!.discards;
    const before = discarded.length;
    handleRequest.call(this, seat, id, bytes);
    discards += discarded.length - before;
  });

  const page = await openPage(`http://127.0.0.1:${(webServer.address() as AddressInfo).port}`);
  const player = () => hall.players.playersInRoom(0)[0];
  // `AGREE` is a checkbox for the terms of use. If a round of taps unticks it, the next round ticks it again and then
  // logs in.
  await tapUntil(page, () => !!player(), AGREE, START);

  // The hall downloads the code of the first table, so that it opens quickly on a slow connection.
  await expect.poll(() => requestedScripts.some((url) => url.includes('SpacePainter'))).toBe(true);

  const { user_id } = player()!;
  await tapUntil(page, () => !!deskOf(hall, hall.players.find(user_id)!), QUICK_START);
  await tapUntil(page, () => discards > 0, DRAWN_TILE, DRAWN_TILE);

  expect(requestedScripts).toEqual([...new Set(requestedScripts)]);
  expect(await page.evaluate(() => 'hub' in globalThis)).toBe(false);
  expect(problems).toEqual([]);
});
