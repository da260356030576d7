import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { chooseMarketMove } from '../../../localhall/market/computer.ts';
import { MarketDesk } from '../../../localhall/market/MarketDesk.ts';
import { Interruptions } from '../../../testing/interruptions.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { zzqClient } from './zzqClient.ts';

const ROOM = 1421;
const client = new WholeClient();
beforeAll(() => client.start());
afterEach(() => client.leaveTable());
afterAll(() => client.stop());

const table = () => globalData.gameClient as zzqClient;
const desk = () => client.desk?.game as any;

async function sitDown(): Promise<void> {
  void hub.deskManager.checkAndEnterGameByRoomId(ROOM);
  await client.until('the first round', () => {
    hub.uiManager.HideFrm('uigamepopui');
    return desk() && table()?.board?.market.hand.length;
  });
}

/** Waits until the other players have made some moves, and then stops the clock of the round. */
async function pauseRound(): Promise<void> {
  await client.time.pass(8000);
  for (const stop of desk().stopTimers.splice(0)) stop();
}

test('an interruption changes nothing that a player at the market sees', async () => {
  const serverState = () => {
    const game = desk();
    return game && JSON.stringify([(game as MarketDesk).players, game.round, game.isOpen]);
  };
  const interruptions = new Interruptions(client, serverState);
  // Let bots keep their names, because after a reload, the result of a round may open before other names have loaded.
  vi.restoreAllMocks();
  await sitDown();

  for (let round = 1; round <= 3; round++) {
    await client.until('the round', () => table().board.round === round);
    await pauseRound();

    for (let move = 1; move <= 4; move++) {
      await interruptions.check(`move ${move} of round ${round}`);
      const { shown } = table().data.moves;
      if (!shown.isReady) table().move(chooseMarketMove(shown));
      await client.time.pass(100);
      client.hidePage();
    }

    desk().endRound();
    await client.seen('zzqGameResult');
    // The next round begins without the player's confirmation, but later, so that the result can be compared.
    const confirm = vi.spyOn(desk().stepBarrier, 'confirmSeat').mockReturnValue(undefined);
    await interruptions.check(`the result of round ${round}`);
    confirm.mockRestore();
  }

  expect(interruptions.comparisons).toBeGreaterThan(10);
  expect(client.problems).toEqual([]);
});

test('after a reload, the player at the market sees the others, even if the server sends only the state of the table', async () => {
  await sitDown();

  const seats = () => [globalData.mySite, globalData.deskPlayers.map(({ uid, score }) => [uid, score])];
  const before = seats();
  const seating = vi.spyOn(MarketDesk.prototype as any, 'seatPlayer').mockReturnValue(undefined);
  await client.reload();
  await client.time.pass(1000);
  expect(seats()).toEqual(before);
  seating.mockRestore();
});

test.each([
  ['before', 0],
  ['while', 2000],
])(
  'the others at the market don’t wait for a player who looks at another app %s the result of a round is shown',
  async (_, delay) => {
    await sitDown();
    // The first tiles are shown for a moment before they go to the hand.
    await client.time.pass(2000);

    client.time.after(delay, () => client.hidePage(15_000));
    await client.time.pass(0);
    desk().endRound();
    await client.until('the next round', () => desk().round === 2, 6);
    await client.time.pass(15_000);
    expect(hub.uiManager.getUIVisible('zzqGameResult')).toBe(false);
  },
);
