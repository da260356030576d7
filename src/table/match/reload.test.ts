import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { findDesk } from '../../../localhall/Desk.ts';
import { matchDelays, matchesOf } from '../../../localhall/match/runningMatches.ts';
import { tournaments } from '../../../localhall/tables/tournaments.ts';
import { advanceUntilDone } from '../../../testing/friendsRoom.ts';
import { InterruptedHand } from '../../../testing/interruptedHand.ts';
import { Interruptions } from '../../../testing/interruptions.ts';
import { visibleThings } from '../../../testing/screen.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';

const client = new WholeClient();
const delays = { ...matchDelays };
beforeAll(() => client.start());
afterEach(() => client.leaveTable());
afterAll(() => client.stop());

const desk = () => findDesk(client.hall, globalData.deskID);
const board = () => (desk()?.game as any)?.hand?.board;
/**
 * What is visible, without the animation of the waiting windows, and without what may change meanwhile: their heading,
 * the number of tables that are still playing, the player's rank, and the warning about a low score, which is only
 * updated now and then.
 */
const listThings = () =>
  visibleThings().filter((thing) => !/img_wait@|node6@.Layout@|desknum@|txtInfo@|txtRank@|danger@/.test(thing));

/** Between two rounds, a reload clears the table behind the waiting windows, because the player has no desk. */
const listWaitingWindows = () => listThings().filter((thing) => /MatchGame(Waiting|RoundInfo)Dialog/.test(thing));

test('an interruption changes nothing that a player in a tournament sees', async () => {
  const match = () => matchesOf(client.hall)[0]!;
  const interruptions = new Interruptions(
    client,
    () => JSON.stringify([match().stage, match().turn]),
    listWaitingWindows,
  );

  // Long enough for all comparisons.
  Object.assign(matchDelays, { start: 60_000, desk: 120_000, result: 60_000, next: 60_000 });
  const { match_entry_id } = tournaments.find(({ turns }) => turns.length === 2)!.entry;
  await advanceUntilDone(client, hub.matchService.enrollMatchByMatchID(match_entry_id));
  await client.until('the tournament', () => match() && hub.scenceManager.isInGamesceen());

  // The start is announced for some seconds. This isn't repeated after an interruption.
  await client.seen('MatchGameRoundInfoDialog');
  const notices = hub.uiManager.get_loaded_ui('MatchGameRoundInfoDialog')!;
  await client.time.pass(5000);
  expect(notices.notice.active).toBe(true);
  await client.until('the waiting screen', () => notices.node6.active);
  await interruptions.checkBoth('before the first round');

  await client.until('the hand', board, 150);
  await new InterruptedHand(client, listThings).play();
  await interruptions.checkBoth('after the hand');

  Object.assign(matchDelays, delays);
  expect(interruptions.comparisons).toBe(4);
  expect(client.problems).toEqual([]);
});
