import { afterEach, beforeEach, expect, test } from 'vitest';
import { D } from '../../../../core/config/D.ts';
import { AssistantUIType } from '../../../../core/constants/AssistantUIType.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventAssistant } from '../../../../core/events/EventName.ts';
import { figureAt } from '../../../../engine/animation/figures.ts';
import { Skeleton } from '../../../../engine/animation/Skeleton.ts';
import { app } from '../../../../engine/app.ts';
import { type Stop, setClock, VirtualClock } from '../../../../engine/clock.ts';
import { Label } from '../../../../engine/widgets/Label.ts';
import { transformOf } from '../../../../engine/widgets/UITransform.ts';
import { hub } from '../../../../hub.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { buildNode } from '../../../../ui/kit/layout.ts';
import { type AssistantComp, assistantFigure } from './AssistantComp.ts';

const { Hall, Assistent } = AssistantUIType;
/** Like an empty cell in the config table, `txts` is left out if there are no texts. */
const move = (animName: string, ...txts: string[]) => ({ animName, ...(txts.length && { txts }) });
let time: VirtualClock;
let figure: AssistantComp;
/**
 * Counts requests for figures, to notice needless loading.
 */
let loads: number;
let stopFrames: Stop;

const send: typeof eventMananger.sendEvent = (name, ...args) => eventMananger.sendEvent(name, ...args);
const skeleton = () => figure.node.child('spine')!.component(Skeleton)!;
const currentAnimation = () => skeleton().animation;
const bubble = () => figure.node.find('spine/node_talk')!;
/**
 * A hidden bubble counts as empty, whatever text its label still holds.
 */
const bubbleText = () => (bubble().active ? bubble().child('text')!.component(Label)!.text : '');

beforeEach(async () => {
  // Replaced before the figure is built, so that its timers run on the virtual clock.
  time = setClock(new VirtualClock());

  // These numbers are keys of the animation table below: 1 and 2 are idle moves, 3 thanks for a
  // present and 4 answers a tap. Only 2 and 3 have words.
  const looks = { standbyAni: [1, 2], interactionAni: [3], clickAni: [4], boneOffset: [] };
  Object.assign(D.assisEffect, {
    1: { resPath: 'assistant://cat', ...looks },
    2: { resPath: 'assistant://fox', ...looks },
  });

  Object.assign(D.assisAnime, {
    1: move('standby'),
    2: move('wave', 'hello'),
    3: move('hop', 'thanks'),
    4: move('nod'),
  });
  loads = 0;

  const load_res = async (address: string) => {
    loads++;
    return figureAt(address);
  };

  Object.assign(hub, { assetHelper: { load_res }, AudioHelper: {}, uiManager: { getUIVisible: () => null } });
  // The figure of the previous test would otherwise stay in the scene and react to the same
  // events.
  app.scene.root.child('figure')?.destroy();
  figure = buildNode(assistantFigure({ scale: 1 }), 'figure', app.scene.root).component('AssistantComp')!;
  stopFrames = app.run();
  send(EventAssistant.on_Set, 1, Hall);
  // Lets the figure finish loading, so tests start with it idle.
  await time.pass(100);
});

afterEach(() => stopFrames());

test('the assistant greets the player after ten seconds, then returns to the idle animation', async () => {
  expect([currentAnimation(), bubbleText()]).toEqual(['standby', '']);
  await time.pass(10_000);
  expect([currentAnimation(), bubbleText()]).toEqual(['wave', 'hello']);
  await time.pass(4000);
  expect([currentAnimation(), bubbleText()]).toEqual(['standby', '']);
});

test.each([
  ['with a time limit', 5],
  ['without a time limit', 0],
])('a greeting doesn’t replace an announcement %s', async (_name, seconds) => {
  // Stops short of the greeting, which is due after ten seconds, so it falls due while the
  // announcement is shown.
  await time.pass(8000);
  send(EventAssistant.on_SpecialTalk, Hall, 'come', undefined, seconds);
  // Half a second less than the limit of 5 seconds, so the announcement must still be there in
  // both cases.
  await time.pass(4500);
  expect(bubbleText()).toBe('come');
  // An empty text ends the announcement, after which the wait for a greeting goes on as usual.
  send(EventAssistant.on_SpecialTalk, Hall, '');
  await time.pass(11_500);
  expect(bubbleText()).toBe('hello');
});

test('a present starts the thank-you animation of the figure that got it; another present doesn’t restart it', async () => {
  // Meant for the figure in another place, so this one must not react.
  send(EventAssistant.on_GetGift, Assistent);
  expect(currentAnimation()).toBe('standby');
  send(EventAssistant.on_GetGift, Hall);
  await time.pass(1000);
  send(EventAssistant.on_GetGift, Hall);
  // Now 2.5 seconds after the first present. The animation has ended by then, but would still be
  // playing had the second present restarted it.
  await time.pass(1500);
  expect(currentAnimation()).toBe('standby');
});

test('a present starts the thank-you animation even during the reaction to a tap', () => {
  // Moves the figure to the other place, so that it reacts to presents sent there.
  figure.place = Assistent;
  figure.node.child('btn_click')!.component(UIEventListener)!.click();
  expect(currentAnimation()).toBe('nod');
  send(EventAssistant.on_GetGift, Assistent);
  expect(currentAnimation()).toBe('hop');
});

test('the same assistant is only loaded again after she was hidden', async () => {
  // Repeats what the setup has already sent, so the count must stay at 1.
  send(EventAssistant.on_Set, 1, Hall);
  await time.pass(100);
  expect(loads).toBe(1);
  send(EventAssistant.on_Hide, Hall);
  send(EventAssistant.on_Set, 1, Hall);
  await time.pass(100);
  expect([loads, currentAnimation()]).toEqual([2, 'standby']);
});

test('shows the assistant selected last, even if an earlier one finishes loading after her', async () => {
  // Holds back the replies, so that the test decides in which order they arrive.
  const pendingLoads: (() => void)[] = [];
  hub.assetHelper.load_res = ((address: string) =>
    new Promise((resolve) => void pendingLoads.push(() => resolve(figureAt(address))))) as never;
  send(EventAssistant.on_Set, 2, Hall);
  send(EventAssistant.on_Hide, Hall);
  send(EventAssistant.on_Set, 1, Hall);
  // Reversed, so the figure requested last arrives first and the outdated one after it, which must
  // not replace it.
  for (const finishLoad of pendingLoads.reverse()) finishLoad();
  await time.pass(100);
  expect(skeleton().figure!.address).toBe('assistant://cat');
});

// The height is a minimum. The last number matters only as zero or not: zero keeps the text until
// it is cleared, anything else gives it 5 seconds. The long text has 6 times 8, or 48, characters.
test.each<[string, number, number]>([
  ['短', 90, 0],
  ['很长的一句话'.repeat(8), 130, 5000],
])('the speech bubble fits the text %s', async (text, height, ends) => {
  send(EventAssistant.on_SpecialTalk, Hall, text, undefined, ends ? 5 : -1);
  expect(transformOf(bubble()).height >= height).toBe(true);
  // Past the limit of 5 seconds, but too early for a greeting to change the bubble.
  await time.pass(6000);
  expect(bubbleText()).toBe(ends ? '' : text);
  send(EventAssistant.on_SpecialTalk, Hall, '');
  expect(bubbleText()).toBe('');
});
