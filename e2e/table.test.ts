import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { deskOf } from '../localhall/Desk.ts';
import type { MahjongDesk } from '../localhall/mahjong/MahjongDesk.ts';
import { handOf, type Tile } from '../src/table/board/Board.ts';
import { expectPicture, PICTURE_SIZE } from './expectPicture.ts';
import { fingerOn } from './fingerOn.ts';
import { useTestBrowser } from './useTestBrowser.ts';

const ROOM = 1011;
const RULE = 403;
const { problems, testBrowser, openPage } = useTestBrowser();

/** Takes away the WebGL context for some time, as phones do while the game is in the background. */
const loseContext = (page: Page, milliseconds: number) =>
  page.evaluate(async (milliseconds) => {
    const { context, canvas } = (globalThis as any).view;
    const graphics = context.getExtension('WEBGL_lose_context');
    graphics.loseContext();
    await new Promise((done) => setTimeout(done, milliseconds));

    const restored = new Promise((done) => canvas.addEventListener('webglcontextrestored', done));
    graphics.restoreContext();
    await restored;
  }, milliseconds);

test('a player goes from the hall to a table, discards a tile and returns to that table after a reload', async () => {
  const page = await openPage();
  const { tap, closePopups } = fingerOn(page);
  /** Returns the player's hand and discards as the client shows them. */
  const clientTiles = () =>
    page.evaluate(() => {
      const { board } = (globalThis as any).globalData?.gameData ?? {};
      // Finds the player's own seat: the tiles in other players' hands are hidden and have no value.
      const seat = board?.seats.find(({ hand }: any) => hand.some(({ value }: any) => value > 0));
      const valuesOf = (tiles: any[]) => tiles.map(({ value }) => value);
      return seat && { hand: valuesOf([...seat.hand, ...seat.drawn]).sort(), discards: valuesOf(seat.discards) };
    });

  /** Returns the hand and discards of the same player as the server stores them. */
  const serverTiles = () => {
    const { hall } = testBrowser();
    const [player] = hall.players.playersInRoom(ROOM);
    const desk = deskOf(hall, player!)!;
    const { hand } = (desk as unknown as { game: MahjongDesk }).game;
    const seat = hand.board.seats[desk.players.indexOf(player!.user_id)]!;
    const valuesOf = (tiles: Tile[]) => tiles.map(({ value }) => value);

    return { hand: valuesOf(handOf(seat)).sort(), discards: valuesOf(seat.discards) };
  };

  await tap('uiLoginMain/Toggle_gou', 'uiLoginMain/Toggle_gou/on');
  await tap('uiLoginMain/btn_start', '!uiLoginMain');
  await tap('UiHallMain/btn_game_1', `UiGoldCollection/rule${RULE}`);
  await tap(`UiGoldCollection/rule${RULE}`, 'UiGoldMain/room');
  await tap('UiGoldMain/room', 'UiGameMain/roomInfo');

  // The drawn tile is at the right end of the hand; two taps discard it.
  const playDrawn = async () => {
    await closePopups();
    const { width, height } = page.viewportSize()!;
    for (const _ of 'ab') await page.mouse.click(width * 0.933, height * 0.88);
    return (await clientTiles())?.discards.length ?? 0;
  };

  await expect.poll(playDrawn, { interval: 700 }).toBeGreaterThan(0);
  // Waits until the server has processed the discard. Checks the hand instead of the discards, because another player
  // may claim the discarded tile at once.
  await expect.poll(() => serverTiles().hand.length % 3, { interval: 50 }).toBe(1);
  await page.reload();

  // Compared repeatedly, because the other players continue the game in the meantime.
  const isSame = async () => JSON.stringify(await clientTiles()) === JSON.stringify(serverTiles());
  await expect.poll(isSame).toBe(true);
  expect(problems).toEqual([]);
});

test('the tiles on a table look as in the stored picture, even in older browsers, which lack some functions', async () => {
  const context = await testBrowser().context(PICTURE_SIZE);
  const page = await context.newPage();
  await page.addInitScript(() => {
    const listFunctions = ['at', 'findLast', 'findLastIndex', 'toReversed', 'toSorted', 'toSpliced', 'with'];
    for (const name of listFunctions) Reflect.deleteProperty(Array.prototype, name);
    Reflect.deleteProperty(String.prototype, 'at');
    for (const { prototype } of [Path2D, CanvasRenderingContext2D]) Reflect.deleteProperty(prototype, 'roundRect');
    Reflect.deleteProperty(Object, 'hasOwn');
    Reflect.deleteProperty(globalThis, 'structuredClone');
  });

  await page.goto(new URL('?show=tableGroups', testBrowser().hall.address).href);
  await expectPicture(page, 'tableGroups');
  await context.close();
});

test('the story for new players stays visible when the table behind it is drawn for the first time', async () => {
  const page = await openPage('?show=storyOverTable');
  await page.waitForFunction(() => 'shown' in globalThis);
  expect(await page.evaluate(() => (globalThis as any).shown)).toBeFalsy();
  // The code that draws tables only starts loading now, so give it time.
  await page.waitForTimeout(3000);
  // A screenshot of a single color would be much smaller.
  expect((await page.screenshot()).length).toBeGreaterThan(100_000);
});

test('rendering resumes after a table was closed and the WebGL context was lost', async () => {
  const page = await openPage('?show=tileInPicture', PICTURE_SIZE);
  await page.waitForFunction(() => (globalThis as any).view?.space);
  await page.evaluate(() => (globalThis as any).app.scene.root.child('space').destroy());
  await loseContext(page, 100);

  await page.waitForTimeout(1000);
  expect((await page.screenshot()).length).toBeGreaterThan(3000);
});

test('after a lost WebGL context was restored, all pictures are drawn again, and 3D scenes can start', async () => {
  const page = await openPage('?show=ten');
  await page.waitForFunction(() => 'shown' in globalThis);
  await page.evaluate(() => (globalThis as any).shown);
  await page.waitForTimeout(2000);

  /** Returns the number of black pixels, which take the place of missing pictures. */
  const countBlackPixels = () =>
    page.evaluate(() => {
      const { pixels } = (globalThis as any).view.read();
      let count = 0;
      for (let i = 0; i < pixels.length; i += 4) {
        if (pixels[i] + pixels[i + 1] + pixels[i + 2] === 0) count++;
      }
      return count;
    });

  expect(await countBlackPixels()).toBeLessThan(100);
  await loseContext(page, 100);
  expect(await countBlackPixels()).toBeLessThan(100);

  // The code that draws 3D scenes loads while the context is lost.
  await Promise.all([loseContext(page, 1000), page.evaluate(() => (globalThis as any).view.loadSpace())]);
  expect(await page.evaluate(() => !!(globalThis as any).view.space)).toBe(true);
});

test('a tile looks as in the stored picture, even if the code that draws it failed to load at first', async () => {
  const context = await testBrowser().context(PICTURE_SIZE);
  let failedType = '';
  await context.route(/SpacePainter/, (route) => {
    // Most browsers never request a script again whose import has failed.
    if (failedType && failedType !== 'script') return route.continue();
    failedType = route.request().resourceType();
    return route.abort();
  });

  const page = await context.newPage();
  await page.goto(new URL('?show=tileInPicture', testBrowser().hall.address).href);
  await expectPicture(page, 'tileInPicture');
  await context.close();
});
