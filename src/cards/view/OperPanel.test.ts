/*
 * Clicks the play button of an `OperPanel` and checks what becomes of the cards raised in a
 * `HandFan`: a refused play, an accepted one and a choice between patterns. Each test sets a
 * `VirtualClock`, fills a board, then puts a real fan and panel on the shared canvas. Two tests
 * use a stub client with just the members that the panel reads on their path; the one with equal
 * cards needs a real `CardClient`, because the play has to change the board.
 */
import { afterEach, expect, test } from 'vitest';
import { resetScreen } from '../../../testing/fakeFinger.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { clock, setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { emptyCardBoard, ownTurn } from '../board/CardBoard.ts';
import { applyPlay, setTurn } from '../board/changes.ts';
import { CardClient } from '../client/CardClient.ts';
import { CardData } from '../client/CardData.ts';
import { ids } from '../exampleCards.ts';
import { doudizhu, guandan } from '../rules/CardGame.ts';
import { type CardId, faceOf, heartOf, idsOf } from '../rules/cardIds.ts';
import { pokerHandType } from '../rules/patterns.ts';
import { HandFan } from './HandFan.ts';
import { OperPanel } from './OperPanel.ts';

afterEach(resetScreen);

test('after a second invalid play, the reason is shown for its full time again', async () => {
  const time = setClock(new VirtualClock());
  hub.AudioHelper = {} as never;

  const board = emptyCardBoard(3, 0);
  board.seats[0]!.cards = ids('3 9 13');

  // Without `isHopeless` in `turn`, the panel takes the turn as a normal lead and offers `chuBtn`,
  // not `yaobuqiBtn`.
  const client = {
    game: doudizhu,
    board,
    turn: { noteChoice: () => {} },
    later: (seconds: number, run: () => void) => clock.after(1000 * seconds, run),
  };

  const fan = new HandFan(app.scene.canvas, { size: 'hand', y: 0, maxDistance: 60 });
  const panel = new OperPanel(app.scene.canvas, client as unknown as CardClient, fan, { buttonsY: 0 });

  panel.show({ seat: 0, kind: 'lead', since: 0 });
  fan.raised = new Set(ids('3 9'));

  // The first click would hide the notice at 2 s. The second, at 1.5 s, must cancel that timer and
  // start one that ends at 3.5 s. The checks at 1.5, 3 and 4 s therefore see shown, shown, hidden;
  // a leftover first timer would fail the middle one.
  const seen: boolean[] = [];
  for (const seconds of [1.5, 1.5, 1]) {
    if (seconds > 1) panel.node.find('oper/chuBtn@')!.ensureComponent(UIEventListener).click();
    await time.pass(1000 * seconds);
    seen.push(panel.node.child('tip2')!.active);
  }

  expect(seen).toEqual([true, true, false]);
  fan.stop();
});

test.each([0, 1])(
  'after playing one of two equal cards, the other isn’t raised, whichever of them was selected (%i)',
  (at) => {
    setClock(new VirtualClock());

    const board = emptyCardBoard(4, 0);
    const twins = idsOf([17, 17]);

    Object.assign(board.seats[0]!, { cards: [...twins, ...ids('9')], count: 3 });
    board.index = 1;
    setTurn(board, 0, 'lead');
    setSession({ gameData: Object.assign(new CardData(4), { board }) });

    const client = new CardClient(guandan, { [pokerHandType._1_0]: { change: applyPlay(guandan) } });
    const fan = new HandFan(app.scene.canvas, { size: 'hand', y: 0, maxDistance: 60 });
    const panel = new OperPanel(app.scene.canvas, client, fan, { buttonsY: 0 });
    const align = () => {
      fan.show(board.seats[0]!.cards, () => [], false);
      panel.show(ownTurn(board));
    };

    client.gameDesk = { align, hand: fan } as never;
    align();
    fan.raise([twins[at]!]);
    panel.node.find('oper/chuBtn@')!.ensureComponent(UIEventListener).click();
    // One of three cards is gone, so 2 are left, and the empty set shows that the remaining twin
    // didn't inherit the selection.
    expect([board.seats[0]!.count, [...fan.raised]]).toEqual([2, []]);
    fan.stop();
  },
);

test('a wild card that stands for a card of the level is shown as one when the player chooses between patterns', () => {
  setClock(new VirtualClock());
  hub.AudioHelper = {} as never;

  const board = emptyCardBoard(4, 0);
  const wild = heartOf(7);
  const hand = [...ids('7 7 13 13'), ...idsOf([wild])];
  board.seats[0]!.cards = hand;
  Object.assign(board, { level: 7, wild: idsOf([wild]) });

  const client = { game: guandan, board, turn: { noteChoice: () => {} } };
  const fan = new HandFan(app.scene.canvas, { size: 'hand', y: 0, maxDistance: 60 });
  const panel = new OperPanel(app.scene.canvas, client as unknown as CardClient, fan, { buttonsY: 0 });
  panel.show({ seat: 0, kind: 'lead', since: 0 });
  fan.raised = new Set(hand);
  panel.node.find('oper/chuBtn@')!.ensureComponent(UIEventListener).click();

  const options = panel.node.child('selectPanel')!.children.filter(({ name }) => name === 'option');
  // Card nodes are named by their id. The pattern's label is a child too, but its name becomes NaN
  // and is filtered out.
  const cardNames = options.map(({ children }) => children.map(({ name }) => Number(name)).filter(Boolean));
  // The wild seven of hearts completes either triple: as a 13 it is drawn as a 13, as a 7 it keeps
  // its own face.
  expect(cardNames.map((names) => names.map((id) => faceOf(id as CardId)))).toEqual([
    [13, 13, 13, 7, 7],
    [7, 7, 7, 13, 13],
  ]);
  fan.stop();
});
