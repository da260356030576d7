/*
 * Plays a match against a bot in the whole client, once for each mode, and interrupts it at
 * successive stages: during the moves, when giving up is offered, after the player's own board has
 * ended, and at the result. `startMatch` brings the client to a board at rest, and `removePair`
 * makes the moves between the checks. The comparisons use two snapshots, one of the sides in the
 * local hall and one of the visible things.
 */
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { findDesk } from '../../../../localhall/Desk.ts';
import type { Side } from '../../../../localhall/maketen/Side.ts';
import { tap } from '../../../../testing/fakeFinger.ts';
import { Interruptions } from '../../../../testing/interruptions.ts';
import { visibleThings } from '../../../../testing/screen.ts';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { hub } from '../../../hub.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { c10ttlGameDesk } from '../board/c10ttlGameDesk.ts';
import { END_REASON } from './messages.ts';

const client = new WholeClient();
beforeAll(() => client.start());
// Both modes share one client, so each case has to leave its table before the next one begins.
afterEach(() => client.leaveTable());
afterAll(() => client.stop());

/**
 * Board and desk are looked up at each call, so that no step after an interruption holds on to an
 * earlier object.
 */
const board = () => globalData.c10_GameDesk as c10ttlGameDesk;
const desk = () => findDesk(client.hall, globalData.deskID) as any;

/**
 * What is visible, but without the players' chains of pairs and doublings, which end after some seconds, and without the
 * hand that points to the hints if the player does nothing for some seconds.
 */
const listThings = () => visibleThings().filter((thing) => !/hit@|doubles@|tip@.hand@/.test(thing));

async function startMatch(mode: C10TTL_MODE): Promise<void> {
  hub.deskManager.checkAndEnterGameC10ttlByRoomId(mode);
  if (mode === C10TTL_MODE.ENDLESS) {
    await client.seen('c10ttlEndlessMatching');
    await client.time.pass(1000);
    hub.uiManager.HideFrm('c10ttlEndlessMatchRule');
    UIEventListener.forQuickTaps(hub.uiManager.get_loaded_ui('c10ttlEndlessMatching')!.btn_start).click();
  }

  // The board may not exist yet on the first tries, hence the `?.`.
  await client.until('the game', () => board()?.isPlaying && board().isAtRest);
}

/**
 * Taps those tiles of the hinted pair that aren't selected yet. Without a hint it does nothing, so
 * a turn can pass without a move.
 */
function removePair(): void {
  for (const tile of board().hintPair ?? []) {
    const { x, y } = board().worldPositionOf(tile);
    if (!board().isSelected(tile)) tap(x, y);
  }
}

test.each([C10TTL_MODE.FIGHT, C10TTL_MODE.ENDLESS])(
  'make-ten match %i: an interruption changes nothing that the player sees',
  async (mode) => {
    await startMatch(mode);
    // Let the opponent earn some points, but make no more moves during the comparisons.
    await client.time.pass(10_000);
    for (const bot of desk().game.bots) bot.stop();

    // Turned into text at once, so that later changes to the live objects can't alter an earlier
    // snapshot.
    const sides = () => JSON.stringify(desk()?.game.sides.map(({ game, score }: Side) => [game, score]));
    const interruptions = new Interruptions(client, sides, listThings);
    for (let turn = 1; turn <= 4; turn++) {
      await interruptions.check(`in turn ${turn}`);
      await client.until('rest', () => board().isAtRest);
      removePair();
    }

    await interruptions.waitUntil('the offer to give up', () => desk().game.canGiveUp, 120);
    await interruptions.checkBoth('when the player can give up');

    // Ends only the player's own board; the match itself goes on until `finish` below.
    (board() as any).endGame(false);
    await interruptions.checkBoth('while only the opponent plays');

    desk().game.finish(END_REASON.time);
    await client.seen('c10ttlGoldDiss', 20);
    await interruptions.checkDroppedConnection();
    // A fixed total makes the test fail if a comparison is left out.
    expect(interruptions.comparisons).toBe(8);
    expect(client.problems).toEqual([]);
  },
);
