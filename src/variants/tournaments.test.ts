/*
 * Plays tournaments through a whole client that is started once and shared by the tests. Each test
 * enrolls the player, waits until windows or tiles show that play has reached a certain point, and
 * finally expects that no problems were recorded. Because the client and its hall are shared, the
 * table is left and the list of matches is emptied after each test.
 */
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { matchesOf } from '../../localhall/match/runningMatches.ts';
import { tournaments } from '../../localhall/tables/tournaments.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { MAKE_TEN } from '../core/constants/GameScence.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { tableClientOrNull } from '../core/state/openTable.ts';
import { hub } from '../hub.ts';
import { mjClientBase } from '../table/client/mjClientBase.ts';
import { UIEventListener } from '../ui/click/UIEventListener.ts';
import type { WindowName } from '../ui/forms/Forms.ts';

/** The windows that show the player's final place: one for the podium, and one for all lower places. */
const RESULT_WINDOWS = ['MatchMyRewardWindow_new', 'MatchMyRewardWindow'] as const;

const client = new WholeClient();
const { problems, line } = client;
beforeAll(() => client.start());
afterEach(async () => {
  await client.leaveTable();
  // Also removes an unfinished tournament, because it would keep the player from entering the next one.
  matchesOf(client.hall).length = 0;
});
afterAll(() => client.stop());

test.each([4123, 4131, 4144, 4146, 4150])(
  'a tournament of game %i can be played to its end, even if the connection drops once',
  async (game) => {
    const { match_entry_id } = tournaments.find(({ entry }) => entry.game_id === game)!.entry;
    // The reply isn't awaited, because the wait for the first tiles below fails anyway if the
    // player doesn't get a table.
    void hub.matchService.enrollMatchByMatchID(match_entry_id);

    const main = () => hub.uiManager.get_loaded_ui('UiGameMain');
    // Returns an empty list while no table is open, so the conditions below stay false instead of
    // throwing.
    const seats = () => tableClientOrNull(mjClientBase)?.board?.seats ?? [];

    await client.until('the first tiles', () => main() && seats().some(({ hand }) => hand.length), 120);
    // The test never discards a tile itself, so auto-play has to make the player's moves.
    main()!.requestAutoPlay();
    await client.until('a discard', () => seats().some(({ discards }) => discards.length), 300);
    // Cut only after the first discard, so that the connection drops in the middle of a hand.
    line.cut();

    const isVisible = (name: WindowName) => hub.uiManager.getUIVisible(name);
    const windowsWhileWaiting = new Set<WindowName>();
    // Besides looking for the final place, each check records the side windows that are visible
    // while the round info is open. They have to be collected along the way, because they could be
    // gone again when the tournament ends.
    const isPlaceShown = () => {
      const isWaitingForTable = !!hub.uiManager.get_loaded_ui('MatchGameRoundInfoDialog')?.node6.activeInTree;
      const sideWindows = globalData.getMjconfig()?.table?.sideWindows ?? [];
      if (isWaitingForTable) for (const name of sideWindows.filter(isVisible)) windowsWhileWaiting.add(name);
      return RESULT_WINDOWS.some(isVisible);
    };
    await client.until('the final place', isPlaceShown, 3000);
    expect([...windowsWhileWaiting]).toEqual([]);
    expect(problems).toEqual([]);
  },
);

test.each([
  ['stays in the hall', () => {}],
  ['opens a puzzle', () => hub.scenceManager.enter_thirdGame(MAKE_TEN)],
])(
  'a player who leaves the table of a tournament and %s returns to it when their next hand begins',
  async (_, spendTime) => {
    const { match_entry_id } = tournaments.find(({ entry }) => entry.game_id === 4123)!.entry;
    void hub.matchService.enrollMatchByMatchID(match_entry_id);

    await client.seen('UiGameMain', 120);
    hub.uiManager.get_loaded_ui('UiGameMain')!.btnLeave.component(UIEventListener)!.click();
    await client.seen('MatchMainWindow');
    // Not awaited, so that the wait for the next hand begins at once, even if the puzzle is still
    // opening.
    void spendTime();

    const seats = () => tableClientOrNull(mjClientBase)?.board?.seats ?? [];
    await client.until('the first tiles', () => seats().some(({ hand }) => hand.length));
    expect(problems).toEqual([]);
  },
);
