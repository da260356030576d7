import { afterEach, expect, test } from 'vitest';
import { cleanScreen } from '../../../testing/fakeFinger.ts';
import { app } from '../../engine/app.ts';
import { clock, useClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { emptyCardBoard } from '../board/CardBoard.ts';
import type { CardClient } from '../client/CardClient.ts';
import { ids } from '../exampleCards.ts';
import { doudizhu } from '../rules/CardGame.ts';
import { HandFan } from './HandFan.ts';
import { OperPanel } from './OperPanel.ts';

afterEach(cleanScreen);

test('whoever plays a wrong choice a second time can read again why not', async () => {
  const time = useClock(new VirtualClock());
  hub.AudioHelper = {} as never;
  const board = emptyCardBoard(3, 0);
  board.seats[0]!.cards = ids('3 9 13');
  const client = {
    game: doudizhu,
    board,
    turn: {},
    later: (seconds: number, run: () => void) => clock.after(1000 * seconds, run),
  };
  const fan = new HandFan(app.scene.canvas, { size: 'hand', y: 0, most: 60 });
  const panel = new OperPanel(app.scene.canvas, 0, client as unknown as CardClient, fan, {});
  panel.show({ seat: 0, kind: 'lead', since: 0 });
  fan.raised = new Set(ids('3 9'));
  const seen: boolean[] = [];
  for (const seconds of [1.5, 1.5, 1]) {
    if (seconds > 1) panel.node.find('oper/chuBtn@')!.need(UIEventListener).click();
    await time.pass(1000 * seconds);
    seen.push(panel.node.child('tip2')!.active);
  }
  expect(seen).toEqual([true, true, false]);
  fan.stop();
});
