/*
 * Checks that a make-ten challenge gives way when circumstances change: the challenged player
 * leaves, a tournament begins, or the challenger is away. The tests call the handlers directly.
 * Where a human is challenged, `isOnline` is mocked, because the players are created without a
 * connection and `requestRevenge` would refuse the challenge.
 */
import { expect, test, vi } from 'vitest';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { ChallengeStatus } from '../../src/puzzles/maketen/versus/Challenge.ts';
import { C10TTL_MODE } from '../../src/services/rooms/c10ttl.ts';
import { isInTournament } from '../Desk.ts';
import { HallServer } from '../HallServer.ts';
import { beginMatch } from '../match/runningMatches.ts';
import { MakeTenError } from '../tables/makeTenErrors.ts';
import { tournaments } from '../tables/tournaments.ts';
import { handlers } from './makeTenRevenge.ts';

test('a player’s challenge is refused when the challenged player disconnects', () => {
  const hall = new HallServer();
  const [player, opponent] = ['a', 'b'].map((name) => hall.players.createPlayer('guest', name));
  vi.spyOn(hall, 'isOnline').mockReturnValue(true);
  const push = vi.spyOn(hall, 'push');

  const fields = { target_user_id: opponent!.user_id, room_id: C10TTL_MODE.FIGHT };
  (handlers.requestRevenge as any)({ hall, player, fields });
  hall.emitPlayerEvent('left', opponent!);
  // The first push asked the opponent; the last one must go to the challenger, who would otherwise
  // keep waiting.
  expect(push).toHaveBeenLastCalledWith(
    player!.user_id,
    Hall.revengeChanged,
    expect.objectContaining({ opt: ChallengeStatus.refused }),
  );
});

test('a player whose tournament begins after they have challenged a bot stays in the tournament', async () => {
  const time = new VirtualClock();
  setClock(time);
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');

  // The id of a bot, which can be challenged without being online.
  const fields = { target_user_id: 100_001, room_id: C10TTL_MODE.FIGHT };
  (handlers.requestRevenge as any)({ hall, player, fields });
  beginMatch(hall, tournaments[0]!, [player.user_id]);
  // The bot accepts after 2500 ms and the game would begin 3000 ms later, so 7000 ms covers both.
  // By then `acceptChallenge` must notice the tournament and open no desk.
  await time.pass(7000);
  expect(isInTournament(player)).toBe(true);
});

test('a challenge can’t be accepted while the challenger is disconnected', () => {
  const hall = new HallServer();
  const [challenger, player] = ['a', 'b'].map((name) => hall.players.createPlayer('guest', name));
  const isOnline = vi.spyOn(hall, 'isOnline').mockReturnValue(true);
  const fields = { source_user_id: challenger!.user_id, target_user_id: player!.user_id, room_id: C10TTL_MODE.FIGHT };
  (handlers.requestRevenge as any)({ hall, player: challenger, fields });

  const accept = () =>
    (handlers.answerRevenge as any)({ hall, player, fields: { ...fields, opt: ChallengeStatus.accepted } });
  // This refusal leaves the challenge open, so the same answer succeeds once the challenger is
  // back.
  isOnline.mockReturnValue(false);
  expect(accept()).toMatchObject({ err_id: MakeTenError.NOT_THERE });
  isOnline.mockReturnValue(true);
  expect(accept()).toEqual({});
});
