/*
 * Runs the statistics page against a fake server and a virtual clock, and records what is visible
 * after each step. The steps share one page and one list of states, so their order matters.
 */
import { expect, test } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { D } from '../../../core/config/D.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import { userService } from '../../../services/player/UserService.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { StatsPage, statsPage } from './statsPage.ts';

test('a game whose statistics can’t be loaded shows an error instead of another game’s figures, and a retry loads the same game again', async () => {
  const time = setClock(new VirtualClock());
  const stop = app.run();

  // With no `Client_Config` row, `listedRules` returns both rule sets. The empty `VQrankgame`
  // keeps the ranks out of this test.
  D.gameRule = { 1: { ruleid: 1, gameid: 1 }, 2: { ruleid: 2, gameid: 2 } } as never;
  D.VQrankgame = {} as never;
  D.Client_Config = {};

  // The count is ten times the rule's id, so '10' or '20' reveals whose figures are shown.
  const played = ({ rule_ids }: { rule_ids: number[] }) => ({
    ret: 1,
    data: rule_ids.map((rule_id) => ({ rule_id, total_count: 10 * rule_id, win_rate: 5000, pai_data: '' })),
  });
  const hall = new FakeHall({ getGameStatistics: { ret: 0 } });
  Object.assign(hub, { userService, danManager: { danOnOff: false } });

  const node = buildNode(statsPage, 'stats', app.scene.canvas);
  const { games, total_count, lost, played: card } = fieldsOf(node, statsPage);
  // Gives the hand count while the card is visible, and otherwise whether the error is shown.
  const shownState = () => (card.active ? total_count.text : lost.node.child('lost')!.active);
  node.active = true;

  const page = new StatsPage(node);
  page.show(500001, true);
  await time.pass(100);

  const states = [shownState()];
  const retryWith = async (answer: object) => {
    hall.replies.getGameStatistics = answer;
    lost.retried.emit();
    await time.pass(100);
    states.push(shownState());
  };

  await retryWith(played);
  hall.replies.getGameStatistics = { ret: 0 };
  // The page remembers rule 2 before its request fails, so the retry returns to it and not to rule
  // 1.
  games.choose(2);
  await time.pass(100);
  states.push(shownState());
  await retryWith(played);
  // Called when the data may be outdated, for example after a reconnect.
  page.renew();
  await time.pass(100);
  states.push(shownState());
  // Unlike `renew`, which kept rule 2, `show` resets the chosen rule, so the first game and its
  // '10' return.
  page.show(500001, true);
  await time.pass(100);
  states.push(shownState());
  expect(states).toEqual([true, '10', true, '20', '20', '10']);
  // A successful reply without games must show the note for an empty result, not the error.
  await retryWith({ ret: 1, data: [] });
  expect([card.active, lost.node.child('empty')!.active]).toEqual([false, true]);
  stop();
  app.scene.canvas.removeChildren();
});
