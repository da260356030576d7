/*
 * Checks when a `SeatArea` changes what it displays: the card count follows arriving cards, and a
 * play that awaits a bomb outlasts the next turn.
 */
import { expect, test } from 'vitest';
import { app } from '../../engine/app.ts';
import { scheduler } from '../../engine/scheduler.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { emptyCardBoard } from '../board/CardBoard.ts';
import { playedCards } from '../exampleCards.ts';
import { COVERED } from '../rules/cardIds.ts';
import { pokerHandType } from '../rules/patterns.ts';
import { SeatArea } from './SeatArea.ts';

test('a card only counts as part of another player’s hand once it has arrived there', () => {
  // View 1 is another player's seat; for view 0, `receiveCard` returns at once.
  const area = new SeatArea(app.scene.canvas, 1);
  // The count of 18 already includes the card on its way, so the badge has to show 17 until it
  // lands.
  area.show({ ...emptyCardBoard(3).seats[1]!, count: 18 }, { turn: null, isLandlord: true, isOver: false });
  const shownCount = () => area.node.find('handPaiNumBg/num')!.component(Label)!.text;

  area.receiveCard(COVERED, [0, 318], 0.6);
  expect(shownCount()).toBe('17');
  for (let i = 0; i < 20; i++) scheduler.frame(0.05);
  expect(shownCount()).toBe('18');

  // Cards that have stood still while the page was hidden arrive at once.
  area.receiveCard(COVERED, [0, 318], 0.6);
  // No frame runs here: the event alone makes `completeDeal` finish the flight.
  app.shown.emit();
  expect(shownCount()).toBe('18');
});

test('cards that a bomb is about to hit stay when their player’s next turn begins', () => {
  const area = new SeatArea(app.scene.canvas, 0);
  const seat = emptyCardBoard(3).seats[0]!;
  const state = { turn: null, isLandlord: false, isOver: false };
  const playedCount = () => area.node.child('outNode')!.children.length;

  area.show({ ...seat, played: playedCards(pokerHandType._2_0, '8 8') }, state);
  area.awaitsBomb = true;
  area.show(seat, state);
  expect(playedCount()).toBe(2);

  // The kept play is still remembered as the current front, so the same empty seat now counts as a
  // change and clears it.
  area.awaitsBomb = false;
  area.show(seat, state);
  expect(playedCount()).toBe(0);
});
