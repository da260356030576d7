/*
 * Drives a desk through its public request handler on a virtual clock, and observes the outcome
 * through spies on `sendTo` and the log. Each test installs its own clock before it creates a
 * desk, because timers start during construction. Time only passes when a test advances it.
 */
import { expect, test, vi } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { log } from '../../src/engine/log.ts';
import { tileValues } from '../../src/table/board/notation.ts';
import { common } from '../../src/table/protocol/common.ts';
import { requests, tableAnswer, tableRequest } from '../../src/table/protocol/requests.ts';
import { PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import { beginHand, localDesk } from '../../testing/localDesk.ts';
import { HallServer } from '../HallServer.ts';
import { MahjongDesk } from './MahjongDesk.ts';
import { plainGame } from './MahjongGame.ts';
import { shuffled } from './Wall.ts';

test.each([
  ['can choose their next tiles and see the other hands in a hall on their own machine', false],
  ['can’t do this if other devices can reach the hall', true],
])('players %s', (_, isShared) => {
  setClock(new VirtualClock());
  const { game } = beginHand({ gameId: 1066 }, new HallServer({ isShared }));
  const sent = vi.spyOn(game, 'sendTo');

  const paiData = tileValues('5条');
  const { PRESET_TILES } = requests;
  game.handleRequest(0, PRESET_TILES, tableRequest(PRESET_TILES, { pSite: 0, paiData }).Encode());
  expect(game.hand.wall.draws?.[0]).toEqual(isShared ? undefined : paiData);
  // The single message shows the other hands. In a shared hall, the request is dropped before it
  // changes the draws or sends anything.
  expect(sent).toHaveBeenCalledTimes(isShared ? 0 : 1);
});

test('logs why a move is ignored, unless it only came too late', () => {
  const time = setClock(new VirtualClock());
  const write = vi.spyOn(log, 'write').mockReturnValue();
  const { game } = beginHand({ gameId: 1066 });
  while (!game.questions.at(0)) time.advance(100);

  const { number } = game.questions.at(0);
  const { code, tiles } = game.defaultMove(0);
  const warningsAfter = (operIndex: number, paiArr = tiles) => {
    game.handleRequest(0, code, tableAnswer(code, { pSite: 0, operIndex, paiArr }).Encode());
    // Emptying the list of calls limits each result to the warnings of its own answer; without
    // any, the joined text is empty.
    return write.mock.calls.splice(0).join();
  };

  expect(warningsAfter(number + 1)).toContain(`seat 0 wasn't asked question ${number + 1}`);
  expect(warningsAfter(number, [1, 2])).toContain(`seat 0 wasn't offered move ${code} with tiles [1,2]`);
  expect(warningsAfter(number)).toBe('');
  // The accepted answer above closed this question, but its number was asked before, so the repeat
  // is dropped silently.
  expect(warningsAfter(number)).toBe('');
});

test('a player who was dealt a ready hand learns at once what it waits for, even if another player begins', () => {
  const time = setClock(new VirtualClock());
  const desk = localDesk({ gameId: 1066 });
  // Four runs and a single 5筒 make 13 tiles, which wait for another 5筒 as the pair.
  const draws = { 0: tileValues('123456789万 345条 5筒') };
  const game = new MahjongDesk(
    desk,
    { rules: plainGame, messages: common },
    { tiles: shuffled(PLAIN_VALUES), draws, banker: 1 },
  );
  // The spy must be in place before the hand begins, since the message is sent during that same
  // step.
  const sent = vi.spyOn(game, 'sendTo');
  while (!game.hand.hasBegun) time.advance(100);
  desk.stop();

  const message = expect.objectContaining({ tingArr: [expect.objectContaining({ chuPai: 0 })] });
  expect(sent).toHaveBeenCalledWith(0, common.OPT_TINGDATA, message);
});
