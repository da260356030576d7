/*
 * Checks how finished hands count towards a red envelope, which takes three of them. The first two
 * tests play through a real hall and spy on `push`, while the others call the activity's hooks
 * directly with a minimal desk.
 */
import { expect, test, vi } from 'vitest';
import { BattleRoomConfig } from '../../src/battleroom/model/BattleRoomConfig.ts';
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { SCENE_TYPE } from '../../src/core/constants/SCENE_TYPE.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { openDesk as openBattle } from '../battleroom/openDesk.ts';
import { deskOf, games } from '../Desk.ts';
import { HallServer } from '../HallServer.ts';
import { openDesk } from '../handlers/coinDesks.ts';
import { activities as envelopes, kinds } from './handEnvelopes.ts';

const [ROOM, BLOOD, BATTLE] = [1001, 4041, 4148];

test('a player who has already joined another table is notified that their last hand counts towards a red envelope', async () => {
  const time = setClock(new VirtualClock());
  // This stub replaces the game's rules, so the test alone decides when the hand ends. `games` is
  // shared, so the stub stays in place for later tests in this process.
  games[BLOOD] = () => ({ handleRequest: () => {} });

  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  openDesk(hall, ROOM, [player]);

  // Must be read before the second `openDesk`, which moves the player to another table.
  const previousDesk = deskOf(hall, player)!;
  openDesk(hall, ROOM, [player]);

  const push = vi.spyOn(hall, 'push');
  previousDesk.endHand(previousDesk.players.map(() => 0));
  // Lets work that `endHand` has deferred run before the check.
  await time.pass(1);
  // One of three hands is played, so two remain. `act_data` is compared as a string, so its exact
  // JSON format matters.
  expect(push).toHaveBeenCalledWith(player.user_id, Hall.handEnvelopeChanged, {
    act_id: 1070,
    act_data: '{"remain_count":2}',
  });
});

test('hands played in battle rooms count towards a red envelope, too', async () => {
  const time = setClock(new VirtualClock());
  games[BATTLE] = () => ({ handleRequest: () => {}, wholeTableFor: () => ({ room_info: {} }) });

  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  openBattle(hall, BattleRoomConfig.battleRoomInfo[1]!, [player]);

  const push = vi.spyOn(hall, 'push');
  deskOf(hall, player)!.endHand([0, 0, 0, 0]);
  await time.pass(1);
  expect(push).toHaveBeenCalledWith(player.user_id, Hall.handEnvelopeChanged, {
    act_id: 1070,
    act_data: '{"remain_count":2}',
  });
});

test('a player who has left a card face down at a table can turn it over in the hall', () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const { played, data } = kinds[ActiveType.ActTypePaiJuHongbaoNew]!;
  const desk = { room: ROOM, plan: { gameId: BLOOD, rule: [] } } as any;
  for (let hand = 0; hand < 3; hand++) played!(hall, player, desk, 0);

  // All three hands were played in room 1001. Room 1002 therefore still needs 3, while -1, which
  // stands for the hall, finds the finished envelope and gets 0.
  const handsLeftIn = (room_id: string) =>
    (data(player, {} as any, { hall, fields: { room_id } } as any) as any).remain_count;
  expect(['1002', '-1'].map(handsLeftIn)).toEqual([3, 0]);
});

test('players who have closed a red envelope are asked again only after three more hands', () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const { played } = kinds[ActiveType.ActTypePaiJuHongbaoNew]!;
  const { isDue } = envelopes[0]!;
  const desk = { room: ROOM, plan: { gameId: BLOOD, rule: [] } } as any;
  // Nothing is claimed or closed between hands, so the true answer after hand 3 must itself
  // restart the wait, which ends again after hand 6.
  const isAskedAfter = [1, 2, 3, 4, 5, 6].map(() => {
    played!(hall, player, desk, 0);
    return isDue!(player, SCENE_TYPE.AFTER_HAND, `${ROOM}`);
  });
  expect(isAskedAfter).toEqual([false, false, true, false, false, true]);
});
