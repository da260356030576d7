import type { Page } from 'playwright-core';
import { expect, test, vi } from 'vitest';
import { games } from '../localhall/Desk.ts';
import { MahjongDesk } from '../localhall/mahjong/MahjongDesk.ts';
import { plainGame } from '../localhall/mahjong/MahjongGame.ts';
import { tileValues } from '../src/table/board/notation.ts';
import { common } from '../src/table/protocol/common.ts';
import { serveMiniGame } from '../testing/miniGame/standIn.ts';
import { buildTestMiniGame } from '../tools/page.ts';
import { fingerOn } from './fingerOn.ts';
import { useTestBrowser } from './useTestBrowser.ts';

const GAME = 1066;
const RULE = 403;
/**
 * The tiles that the player and then the other players are dealt and draw. The player discards the 东, claims the 白 of
 * the next player, discards the 1条, and draws the 9万, which wins.
 */
const TILES = [
  '12345678万 55筒 1条 白白 东 9万',
  '147条 258筒 369万 东南西北 白 北',
  '147条 369筒 258万 东南北发 南',
  '258条 147筒 147万 南北发中 发',
];
/** The size of a phone's screen, in pixels. */
const PHONE = { width: 844, height: 390 };
/** How long the player has for each move, in seconds. The usual time may not be enough on a busy machine. */
const TIME_TO_THINK = 200;

games[GAME] = (desk) =>
  new MahjongDesk(desk, { rules: plainGame, messages: common, firstHands: [TILES], hasQuietStart: true });
vi.spyOn(MahjongDesk.prototype as any, 'answerSeconds', 'get').mockReturnValue(TIME_TO_THINK);

const folder = await buildTestMiniGame();
const { problems, openPage } = useTestBrowser(() => ({ page: serveMiniGame(folder) }));

/** Returns the screen position of a tile that the player can discard now, or null. */
const spotOfTile = (page: Page, value: number) =>
  page.evaluate((value) => {
    const { globalData, app } = globalThis as any;
    const { data, gameDesk, offer } = globalData.gameClient;
    if (!offer.discards.includes(value)) return null;

    const { hand, drawn } = data.board.seats[globalData.mySite];
    const tile = [...hand, ...drawn].find((tile) => tile.value === value);
    // A tile has no pose while it moves.
    if (!gameDesk.tiles.poseOf(tile)) return null;

    const { x, y } = gameDesk.handCamera.toInterface(gameDesk.tiles.nodeOf(tile).worldPosition);
    return [app.screen.width / 2 + x * app.scale, app.screen.height / 2 - y * app.scale] as const;
  }, value);

/** Waits for the player's turn, and taps the tile until it is discarded. */
async function discard(page: Page, tile: string): Promise<void> {
  const [value] = tileValues(tile);
  let wasTapped = false;
  const attempt = async () => {
    const spot = await spotOfTile(page, value!);
    if (!spot) return wasTapped;

    for (const _ of 'ab') await page.mouse.click(...spot);
    wasTapped = true;
    return false;
  };
  await expect.poll(attempt, { interval: 700, message: `${tile} is discarded` }).toBe(true);
}

test('a player of the mini-game wins a hand of mahjong and returns to the hall', async () => {
  const page = await openPage('', PHONE);
  const { spot, tap } = fingerOn(page);

  await tap('uiLoginMain/Toggle_gou', 'uiLoginMain/Toggle_gou/on');
  await tap('uiLoginMain/btn_start', '!uiLoginMain');
  await tap('UiHallMain/btn_game_1', `UiGoldCollection/rule${RULE}`);
  await tap(`UiGoldCollection/rule${RULE}`, 'UiGoldMain/room');
  await tap('UiGoldMain/room', 'UiGameMain/roomInfo');

  // Not only the server limits the time for a move, but also the client.
  await page.waitForFunction(() => (globalThis as any).globalData.gameData);
  await page.evaluate((seconds) => {
    (globalThis as any).globalData.gameData.takeThinkTime = () => seconds;
  }, TIME_TO_THINK);

  await discard(page, '东');
  await expect.poll(() => spot('UiGameOper/peng')).toBeTruthy();
  await tap('UiGameOper/peng', '!UiGameOper/peng');
  await discard(page, '1条');
  await tap('UiGameOper/hu', 'uiGamediss/btnHall');
  await tap('uiGamediss/btnHall', 'UiGoldMain/btn_back');
  await tap('UiGoldMain/btn_back', 'UiHallMain/btn_fast');
  expect(problems).toEqual([]);
});
