/*
 * Simulates restarts within one process by creating a second `HallServer` after the first. Where
 * data must survive, both servers get the same players file, and `save()` on the first one has to
 * come before the second is created. The servers are never started: the tests call handlers and
 * player methods directly.
 */
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { setClock, VirtualClock } from '../src/engine/clock.ts';
import { log } from '../src/engine/log.ts';
import { HallServer } from './HallServer.ts';
import { addItems } from './handlers/bagItems.ts';
import { openDesk } from './handlers/coinDesks.ts';
import { handlers as exchange } from './handlers/exchange.ts';
import { handlers as matches } from './handlers/tournaments.ts';
import type { Player } from './Players.ts';

/**
 * A new temporary folder for each run, so no players from earlier runs are loaded. The tests that
 * save here share the file.
 */
const playersFile = join(mkdtempSync(join(tmpdir(), 'hall-')), 'players.json');

/** Minimal connection: only what the server needs to sign a player in. */
const connection = { clientId: 1, send: () => {} } as any;

test('a server restart ends desks and tournaments, and refunds the fees of tournaments', () => {
  const before = new HallServer({ playersFile });
  const player = before.players.createPlayer('guest', 'one');
  const { user_id } = player;

  before.enter(user_id, connection);
  openDesk(before, 1001, [player]);
  // Makes sure that the player really sits at a desk, so that the 0 after the restart shows a
  // change.
  expect(player.place.desk_id).toBeGreaterThan(0);
  expect(matches.enrolInTournament!({ hall: before, player, fields: { entry_id: 1 } } as any)).toEqual({ entry_id: 1 });
  expect(player.user.gold_bean).toBe(99_000);
  // A tournament's fee is refunded at the first login after a restart, but not at the following ones.
  before.enter(user_id, connection);
  expect(player.user.gold_bean).toBe(99_000);
  // Saved while the fee is still deducted and the desk still open, so the file holds 99,000 coins
  // and the next server has something to undo.
  before.players.save();

  const after = new HallServer({ playersFile });
  after.enter(user_id, connection);
  expect(after.players.find(user_id)).toMatchObject({ user: { gold_bean: 100_000 }, place: { desk_id: 0 } });
  // A second refund would bring the balance to 101,000.
  after.enter(user_id, connection);
  expect(after.players.find(user_id)?.user.gold_bean).toBe(100_000);
});

test('no desk gets the id of one from before a restart, because saved records of hands lead to replays by this id', () => {
  const time = setClock(new VirtualClock());
  const openNewDesk = () => {
    const hall = new HallServer();
    const player = hall.players.createPlayer('guest', 'one');
    openDesk(hall, 1001, [player]);
    return player.place.desk_id;
  };

  const idBefore = openNewDesk();
  // The two halls share no players file, so the later time is the only thing the test changes
  // between them.
  time.advance(1000);
  expect(openNewDesk()).toBeGreaterThan(idBefore);
});

test('the code of a replay from before a restart doesn’t lead to another replay', () => {
  const store = (hall: HallServer, game_info: string) =>
    hall.calls.createReplayCode!({ hall, fields: { game_info } } as any);
  const { data: code } = store(new HallServer(), 'old');
  const after = new HallServer();
  // The new server needs a replay of its own here: if codes simply started over with each server,
  // this one would get the old code, and the lookup below would find the wrong replay.
  store(after, 'new');
  expect(after.calls.getReplay!({ hall: after, fields: { code } } as any)).toMatchObject({ msg: '回放码不存在' });
});

test('prizes that players have exchanged are still missing from the stock after a restart', () => {
  const [CUP, VOUCHERS] = [301, 10011];
  const stockIn = (hall: HallServer, player: Player) => {
    const { award_list } = exchange.getPrizes!({ hall, player } as any) as any;
    return award_list.find(({ prize_id }: any) => prize_id === CUP).remain_stock;
  };

  const before = new HallServer({ playersFile });
  const player = before.players.createPlayer('guest', 'two');
  addItems(before, player, [{ prop_id: VOUCHERS, prop_num: 8 }]);
  const address = { name: '李小红', phone: 13812345678, location: '110000,-1,110101', address: '东街1号' };
  exchange.exchangePrize!({ hall: before, player, fields: { prize_id: CUP, fromType: 0, address } } as any);
  // Fixes the stock after the exchange, so the same number below means that the restart neither
  // restored the prize nor deducted it twice.
  expect(stockIn(before, player)).toBe(35);
  before.players.save();

  const after = new HallServer({ playersFile });
  // The player is looked up again, because the object from before belongs to the first server.
  expect(stockIn(after, after.players.find(player.user_id)!)).toBe(35);
});

test('the hall goes on if the players can’t be saved, and reports this', () => {
  const write = vi.spyOn(log, 'write').mockReturnValue();
  // This test's own source file stands where a folder is needed, so writing below it fails
  // whatever the user's permissions are.
  const isNoFolder = import.meta.filename;
  const { players } = new HallServer({ playersFile: join(isNoFolder, 'players.json') });
  players.createPlayer('guest', 'one');
  expect(() => players.save()).not.toThrow();
  expect(write).toHaveBeenCalledWith('error', [expect.stringContaining('players.json'), expect.anything()]);
});
