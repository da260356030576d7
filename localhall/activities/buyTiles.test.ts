/*
 * Plays through a win with the opening hand, where no purchase has set the possible scores and
 * only the upper limit for multipliers applies.
 */
import { expect, test } from 'vitest';
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { maipai_action_type as Action, BuyTilesError } from '../../src/variants/buytiles/actions.ts';
import { HallServer } from '../HallServer.ts';
import { Session } from '../tables/Session.ts';
import { kinds } from './buyTiles.ts';

test('a win in the tile-buying game can’t have a higher multiplier than its patterns allow', () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const send = (fields: object) => kinds[ActiveType.ActTypeMaiPai]!.act!(hall, player, fields as never);

  const [room] = Session.rows;
  send({ action_type: Action.start, room_id: room!.id });
  expect(send({ action_type: Action.hupai, score: 1_000_000 })).toMatchObject({ err_id: BuyTilesError.NO_WIN });
  // The refused claim leaves the game open, so a second claim can still succeed. It pays 70 times
  // the room's base score.
  expect(send({ action_type: Action.hupai, score: 70 })).toMatchObject({
    act_data: [{ prop_num: 70 * room!.Base_score }],
  });
});
