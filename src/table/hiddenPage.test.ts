/*
 * Plays at a simulated table with the whole client and checks what happens while its page is
 * hidden: the game has to go on without it, and the return must not replay what was missed. All
 * tests share one client and its clock. Each enters a room itself, and `afterEach` leaves the
 * table again, so that the next test can start with a new desk.
 */
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { MahjongDesk } from '../../localhall/mahjong/MahjongDesk.ts';
import { serverGame } from '../../testing/serverGame.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { letNobodyWin } from '../../testing/wins.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { tableData } from '../core/state/openTable.ts';
import { hub } from '../hub.ts';
import { AudioName } from '../ui/audio/AudioName.ts';
import { bloodMessages } from './blood/messages.ts';
import { mjDataBase } from './client/mjDataBase.ts';
import { Opt_Enum_MJ } from './protocol/codes.ts';

const client = new WholeClient();
const { time, problems } = client;
beforeAll(() => client.start());
afterEach(async () => {
  // Removes the spy on `playClip` even if its test has failed.
  vi.restoreAllMocks();
  await client.leaveTable();
});
afterAll(() => client.stop());

/** A room in which a wild tile is turned up after the deal. */
const WILD_ROOM = 1021;
/** A room in which players exchange tiles after the deal. */
const EXCHANGE_ROOM = 1001;

/**
 * The result is `undefined` until a mahjong game exists at the desk, so `isFirstTurn` is simply
 * false before that.
 */
const hand = () => serverGame(client.desk, MahjongDesk)?.hand;
const isFirstTurn = () => !!hand()?.openChoices.size;

test('the other players don’t wait for a player who has looked at another app since the search for players', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(WILD_ROOM);
  await client.until('a desk', () => client.desk);
  // The page stays hidden for longer than the 8 seconds allowed below, so the first turn has to
  // come without the player's return.
  client.hidePage(20_000);
  // Getting ready, the deal and the wild tile take about 6 seconds.
  await client.until('the first turn', isFirstTurn, 8);
  expect(problems).toEqual([]);
});

test('the other players don’t wait for a player who looks at another app while tiles are exchanged', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(EXCHANGE_ROOM);
  await client.seen('uigameguidepop');
  hub.uiManager.HideFrm('uigameguidepop');

  // Asks the server's side of the game, not the client, whether it still waits for the exchange.
  const isExchanging = () =>
    serverGame(client.desk, MahjongDesk)?.stepBarrier.isWaitingFor(bloodMessages.HUAN_SAN_Z_ANI);
  await client.until('the exchange', isExchanging);
  client.hidePage(20_000);
  // The limit of 5 seconds ends long before the page is visible again after 20.
  await client.until('the end of the exchange', () => !isExchanging(), 5);
});

test('a player who returns from another app sees the current table, and doesn’t hear the sounds of all missed moves', async () => {
  // A win could end the hand during the 20 seconds in which moves are supposed to pile up.
  letNobodyWin();
  void hub.deskManager.checkAndEnterGameByRoomId(WILD_ROOM);
  await client.until('the first turn', () => isFirstTurn() && tableData(mjDataBase).board.wall > 0);
  // Without this, the game could stop at the player's own turn and there would be few moves to
  // miss.
  hub.uiManager.get_loaded_ui('UiGameMain')!.requestAutoPlay();
  await time.pass(3000);

  client.hidePage(20_000);
  await time.pass(20_000);

  // The spy is set up only after the hidden period, so it counts just the sounds that are played
  // from then on.
  const playClip = vi.spyOn(hub.AudioHelper.Self!, 'playClip');
  // The latest move may not have arrived yet.
  const isTableCurrent = () => tableData(mjDataBase).board.wall === hand()!.tilesLeft;
  await client.until('the current table', isTableCurrent, 1);

  await time.pass(500);
  const discardSounds = playClip.mock.calls.filter(([clip]) => clip === AudioName.desk_chupai);
  // Not 0, because the game continues and new discards can be heard after the return.
  expect(discardSounds.length).toBeLessThan(3);
});

test('a player who returns from another app doesn’t see the announcements of all missed moves', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(WILD_ROOM);
  await client.until('the first turn', isFirstTurn);
  const main = hub.uiManager.get_loaded_ui('UiGameMain')!;
  const announcements = () => main.effroot.children.flatMap(({ children }) => children);

  client.hidePage();
  await Promise.all([1, 2, 3].map((view) => main.show_oper(view, Opt_Enum_MJ.OPT_HU)));
  // Makes sure that there are announcements to remove. Otherwise the final check would also pass
  // if none had ever been created.
  expect(announcements().length).toBeGreaterThan(2);
  await client.until('the page', () => !globalData.isInBackground);
  expect(announcements().length).toBe(0);
});
