/*
 * Tests the windows for choosing a covered card or tile. A virtual clock lets animations and time
 * limits pass without real waiting. Each test gets new UI services and a running app, which is
 * stopped and cleared from the canvas afterwards.
 */
import { beforeEach, expect, test } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { FLAT_TILES } from '../../ui/kit/elements/tiles.ts';
import { animals } from './messages.ts';
import '../../ui/common/forms.ts';
import { createUiServices } from '../../ui/uiServices.ts';
import './forms.ts';
import { angrySteps } from './steps.ts';

let time: VirtualClock;

beforeEach(() => {
  time = setClock(new VirtualClock());
  Object.assign(hub, createUiServices());
  setSession({ gameID: 4123 });
  const stop = app.run();

  // Vitest calls a function that `beforeEach` returns once the test is over.
  return () => {
    stop();
    app.scene.canvas.removeChildren();
  };
});

const offer = async (pick: ((value: number) => void) | null) => {
  const form = (await hub.uiManager.getUiFrmPromise('uigamedbxlTMSelect'))!;
  form.show();
  void form.offerTiles([10, 11, 12, 13], pick);
  // The tiles are shown for 0.8 seconds and mixed for 0.4, so they are covered and can be tapped
  // after two seconds.
  await time.pass(2000);
  return form;
};

test('the tapped tile always turns out to be the one that the server gives the player', async () => {
  const picked: number[] = [];
  const form = await offer((value) => picked.push(value));
  UIEventListener.Get(form.cards.children[2]!).onClick!(null!);

  // The tiles are shuffled at random, so this picks a value that certainly differs from the one
  // the client had placed under the tapped tile.
  const other = [10, 11, 12, 13].find((value) => value !== picked[0])!;
  void form.revealTile(other);
  // By now, the tapped tile has turned (0.24 s), the pause is over (0.5 s), and the others have
  // changed their faces (0.12 s), but the window is still open.
  await time.pass(1000);

  const faces = form.cards.children.map((card) => card.child('face')!.component(Sprite)!.picture);
  expect(faces[2]).toBe(pictureAt(`${FLAT_TILES}/${other}`));
  // Four different faces mean that the revealed value doesn't appear a second time among the other
  // tiles.
  expect(new Set(faces).size).toBe(4);
});

// With null, another player chooses. With a function, the player chooses, and a random tile is
// picked when their time runs out.
test.each([null, () => {}])(
  'the window for choosing a tile closes automatically if no result arrives',
  async (pick) => {
    const form = await offer(pick);
    await time.pass(15_000);
    expect(form.node.active).toBe(true);
    await time.pass(8000);
    expect(form.node.active).toBe(false);
  },
);

test("a player who is choosing a card isn't disturbed when another player's card is turned over", async () => {
  setSession({ mySite: 0, deskPlayers: [] });

  const form = (await hub.uiManager.getUiFrmPromise('uigame12xzAngerSelect'))!;
  const picked: number[] = [];

  form.show();
  form.offer(3, (at) => picked.push(at));
  // The card of seat 2 arrives while seat 0 is choosing. If it were revealed in this window,
  // `reveal` would clear `onPick`, and the tap below would do nothing.
  void angrySteps[animals.ANGER_CARD]!.play!({} as never, { Site: 2, Index: 0, BeiVal: 5, num: 3, BeiVals: [5, 3, 2] });
  await time.pass(1000);
  UIEventListener.Get(form.cards.children[1]!).onClick!(null!);
  expect(picked).toEqual([1]);
});
