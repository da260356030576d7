import { expect, test } from 'vitest';
import { app } from '../../engine/app.ts';
import { scheduler } from '../../engine/scheduler.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { emptyCardBoard } from '../board/CardBoard.ts';
import { COVERED } from '../rules/cardIds.ts';
import { SeatArea } from './SeatArea.ts';

test('a card only counts as part of another player’s hand once it has arrived there', () => {
  const area = new SeatArea(app.scene.canvas, 1);
  area.show({ ...emptyCardBoard(3).seats[1]!, count: 18 }, { turn: null, isLandlord: true, isOver: false });
  const shownCount = () => area.node.find('handPaiNumBg/num')!.component(Label)!.text;

  area.receiveCard(COVERED, [0, 318], 0.6);
  expect(shownCount()).toBe('17');
  for (let i = 0; i < 20; i++) scheduler.frame(0.05);
  expect(shownCount()).toBe('18');
});
