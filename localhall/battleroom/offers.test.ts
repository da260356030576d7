/*
 * Checks when a hand leads to an offer of gift packs. A mock link stands in for the player's
 * connection, so the test can read what `sendCondition` sends.
 */
import { expect, test, vi } from 'vitest';
import { battleRoom, LOWEST_ROOM } from '../../src/battleroom/model/BattleRoomConfig.ts';
import { HallServer } from '../HallServer.ts';
import { addItems } from '../handlers/bagItems.ts';
import type { BattleLink } from './BattleLink.ts';
import { linksOf } from './links.ts';
import { sendCondition, setGiftBase } from './offers.ts';
import { COINS, coinsOf } from './role.ts';

const { need_min: minBalance } = battleRoom(LOWEST_ROOM)!;

test.each([
  ['offers gift packs after a large win or loss', minBalance, 3 * minBalance, true],
  ['offers no gift packs after an ordinary hand', 100, 3 * minBalance, false],
  ['offers gift packs to a player who can’t afford the room any more', 100, minBalance - 1, true],
])('%s', (_, handCoins, balance, isOffered) => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'player');
  // Adds only the difference, so the player ends up with exactly `balance` coins whatever a new
  // player starts with.
  addItems(hall, player, [{ prop_id: COINS, prop_num: balance - coinsOf(player) }]);
  const send = vi.fn();
  linksOf(hall).inside.set(player.user_id, { send } as unknown as BattleLink);

  setGiftBase(player, handCoins, minBalance);
  sendCondition(hall, player, 'winner_takes_all');

  // The offer is JSON within JSON, so it is parsed twice. Without an offer, `status` is `{}` and
  // has no `conf`.
  const { status } = JSON.parse(send.mock.calls[0]![1].result);
  expect('conf' in JSON.parse(status)).toBe(isOffered);
});
