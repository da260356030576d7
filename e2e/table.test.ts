import { expect, test } from 'vitest';
import { deskOf } from '../localhall/Desk.ts';
import type { MahjongDesk } from '../localhall/mahjong/MahjongDesk.ts';
import { handOf, type Tile } from '../src/table/board/Board.ts';
import { fingerOn } from './fingerOn.ts';
import { testBench } from './testBench.ts';

const ROOM = 1011;
const RULE = 403;
const { problems, bench, openPage } = testBench();

test('from the hall to a table, one tile out, and back to the same table', async () => {
  const page = await openPage();
  const { tap, closePopups } = fingerOn(page);
  /** The player's tiles as his page has them. */
  const shown = () =>
    page.evaluate(() => {
      const { board } = (globalThis as any).hub?.uiManager?.get_loaded_ui('UiGameMain')?.data ?? {};
      // The others' tiles are hidden.
      const seat = board?.seats.find(({ hand }: any) => hand.some(({ value }: any) => value > 0));
      const valuesOf = (tiles: any[]) => tiles.map(({ value }) => value);
      return seat && { hand: valuesOf([...seat.hand, ...seat.drawn]).sort(), discards: valuesOf(seat.discards) };
    });
  /** The same as the server has them. */
  const meant = () => {
    const { hall } = bench();
    const [player] = hall.players.inRoom(ROOM);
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

  // The drawn tile lies at the right: two taps play it.
  const playDrawn = async () => {
    await closePopups();
    const { width, height } = page.viewportSize()!;
    for (const _ of 'ab') await page.mouse.click(width * 0.933, height * 0.88);
    return (await shown())?.discards.length ?? 0;
  };
  await expect.poll(playDrawn, { interval: 700 }).toBeGreaterThan(0);
  // Somebody may claim the tile at once.
  await expect.poll(() => meant().hand.length % 3, { interval: 50 }).toBe(1);
  await page.reload();
  // The others play on meanwhile.
  const isSame = async () => JSON.stringify(await shown()) === JSON.stringify(meant());
  await expect.poll(isSame).toBe(true);
  expect(problems).toEqual([]);
});

test('a story stays in sight when the table below it is first drawn', async () => {
  const page = await openPage('?show=storyOverTable');
  await page.waitForFunction(() => 'shown' in globalThis);
  expect(await page.evaluate(() => (globalThis as any).shown)).toBeFalsy();
  // The painter of tables comes only now.
  await page.waitForTimeout(3000);
  // Of one colour the file would be tiny.
  expect((await page.screenshot()).length).toBeGreaterThan(100_000);
});

test('after a table the picture comes back when the phone took the graphics away', async () => {
  const page = await openPage('?show=tileInPicture');
  await page.waitForFunction(() => (globalThis as any).view?.space);
  await page.evaluate(async () => {
    const { app, view } = globalThis as any;
    app.scene.root.child('space').destroy();
    const graphics = view.context.getExtension('WEBGL_lose_context');
    // As phones do while the game is in the background.
    graphics.loseContext();
    await new Promise((done) => setTimeout(done, 100));
    graphics.restoreContext();
  });
  await page.waitForTimeout(1000);
  expect((await page.screenshot()).length).toBeGreaterThan(20_000);
});
