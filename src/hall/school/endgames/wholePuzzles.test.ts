/*
 * Runs the endgame windows in a whole client with a local hall, from composing a hand to moving
 * its tiles on the teaching board. The tests share one client and one saved player, so their order
 * matters: the second adds tiles to the hand that the first has saved, and the later ones add
 * further levels. Failures of the puzzle service are simulated by swapping `hub.canjuService` for
 * a copy with one call replaced, and putting the original back afterwards.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { down, move, up } from '../../../../testing/fakeFinger.ts';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { sleep } from '../../../core/timers/sleep.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { ShowArgs, WindowName } from '../../../ui/forms/Forms.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import type { endgameLevelPanel } from './endgameLevelPanel.ts';
import type { endgameMJDIYPannel } from './endgameMJDIYPannel.ts';
import { endgameSettingItem } from './endgameSettingItem.ts';
import type { endgameSettingPannel } from './endgameSettingPannel.ts';

const client = new WholeClient();
const { time, hall } = client;

/**
 * Looked up on each call, because `beforeAll` replaces the whole object. Tests also write to the
 * result to change what the hall has stored.
 */
const savedData = () => hall.players.find(globalData.myUid)!.more.puzzles as { token: string; stages: object };
/**
 * Clicks the listener directly, without a finger position, then lets 600 ms pass for whatever the
 * click has started.
 */
const tap = async (node: Node) => {
  node.component(UIEventListener)!.click();
  await time.pass(600);
};
const openForm = async <Name extends WindowName>(name: Name, ...args: ShowArgs<Name>): Promise<any> => {
  const form = (await hub.uiManager.getUiFrmPromise(name)) as any;
  form.show(...args);
  await time.pass(1500);
  return form;
};
/**
 * Adds tiles to those that the level already has, and leaves saving to the caller.
 */
const compose = async (...values: number[]) => {
  const editor: endgameMJDIYPannel = await openForm('endgameMJDIYPannel', 1, 1);
  for (const value of values) await tap(editor.allpai_root.child(`${value}`)!);
  return editor;
};

beforeAll(async () => {
  await client.start();
  // Without the levels that the local hall gives every player.
  hall.players.find(globalData.myUid)!.more.puzzles = { token: '', stages: {} };
});
// Windows are only hidden here, and saved levels stay, so each test starts with the data of those
// before it.
beforeEach(() => hub.uiManager.hideAllUiFrm());
afterAll(() => client.stop());

test('a streamer can compose a hand, which stays in the editor until the puzzle service has saved it', async () => {
  const levels: endgameLevelPanel = await openForm('endgameLevelPanel');
  expect(levels.note.active).toBe(true);
  await tap(levels.btnNote);

  const settings = hub.uiManager.get_loaded_ui('endgameSettingPannel')!;
  // The level panel is still open, so its note has to disappear as soon as the first level exists.
  await tap(settings.btnCreateLevel);
  expect(levels.note.active).toBe(false);
  await tap(fieldsOf(settings.ScrollView.scrollView!.content!.children[0]!, endgameSettingItem).onTouchClear);
  await client.until('the message', () => client.read.includes('关卡1清空成功！'), 1);

  const editor = await compose(21);
  // The marker is chosen after tile 21 and before tile 33, so it must end up on 33 alone.
  await tap(editor.flgRoot.children[1]!);
  await tap(editor.allpai_root.child('33')!);

  const { canjuService } = hub;
  hub.canjuService = { ...canjuService, auchorStage: async () => null };
  await tap(editor.btnSave);
  // The failed save must leave the editor open and the stored level as empty as the clearing left
  // it.
  expect([editor.node.active, savedData().stages]).toEqual([true, { 1: '{"m":[],"r":[],"f":[]}' }]);
  hub.canjuService = canjuService;
  // The puzzle service has been restarted, and no longer knows any player.
  savedData().token = 'another';
  await tap(editor.btnSave);
  // In the saved text, `f` matches `m` by index: 33 comes first although it was tapped second, and
  // its marker 5 moves with it.
  expect([editor.node.active, savedData().stages]).toEqual([false, { 1: '{"m":[33,21],"r":[],"f":[5,-1]}' }]);
});

test('on the teaching board, a tile that is held follows the finger, and others can be lifted or swiped', async () => {
  await tap((await compose(11, 12)).btnSave);
  await hub.endgameManager.setLevelPokerData(0);

  const { handPaiLayer } = await openForm('endgameTeachingPannel', 1);
  // Reads the places by tile value, not from left to right, so a tile that moves keeps its
  // position in this list.
  const at = () =>
    ['33', '11', '12', '21'].map((name) => {
      const { x, y } = handPaiLayer.node.child(name);
      return [Math.round(x), Math.round(y)];
    });

  // Four tiles, 97 apart. The two new tiles stand between 33 and 21 from the first test.
  const places = [-146, -49, 48, 145];
  const [first, second, third, last] = places.map((x) => [x, 0]);
  expect(at()).toEqual([first, second, third, last]);

  // `from` and `to` are relative to the middle of the hand. The time before the first move decides
  // what the gesture means: the calls below use 100 ms for a tap or swipe and 350 ms for picking
  // up a tile.
  const drag = async (hold: number, from: number, to: number) => {
    const { x, y } = handPaiLayer.node.worldPosition;
    down(x + from, y);
    await time.pass(hold);
    move(x + (from + to) / 2, y);
    move(x + to, y);
    up(x + to, y);
    await time.pass(400);
  };

  // A short touch without movement lifts tile 11 by 10.
  await drag(100, -49, -49);
  expect(at()[1]).toEqual([-49, 10]);
  // After the long hold, tile 11 moves to the last place, still lifted, and tile 21 takes the
  // place it left.
  await drag(350, -49, 145);
  expect(at()).toEqual([first, [145, 10], third, [-49, 0]]);
  // A swipe to the right starts on tile 12 and pushes it and tile 11, which is to its right, by
  // 20: 48 becomes 68, and 145 becomes 165.
  await drag(100, 48, 240);
  expect(at()).toEqual([first, [165, 10], [68, 0], [-49, 0]]);
  // The swipe back to the left closes that gap again.
  await drag(100, 68, -100);
  expect(at()).toEqual([first, [145, 10], third, [-49, 0]]);
});

test('the level settings show that the levels are loading, and offer a retry if that fails', async () => {
  // Levels and rows that have been shown before don't have to be loaded.
  Object.assign(savedData().stages, { 2: '{"m":[24]}' });
  await hub.endgameManager.getIdxList();
  hub.uiManager.get_loaded_ui('endgameSettingPannel')?.node.destroy();

  const { canjuService } = hub;
  // Answers after a second instead of at once, so that there is time to see the loading note
  // before the failure.
  const fail = async () => {
    await sleep(1000);
    return null;
  };
  hub.canjuService = { ...canjuService, auchorStage: fail };
  const settings: endgameSettingPannel = await openForm('endgameSettingPannel');
  const shownNote = () => settings.note.node.children.find(({ active }) => active)?.name;
  expect(shownNote()).toBe('busy');
  await time.pass(5000);
  expect(shownNote()).toBe('lost');

  hub.canjuService = canjuService;
  await tap(settings.note.node.child('lost')!.child('again')!);
  // No note is active any more, and the list has rows for levels 1 and 2.
  expect([shownNote(), settings.ScrollView.count]).toEqual([undefined, 2]);
});

test('a level can still be opened after a login at the puzzle service got no response', async () => {
  Object.assign(savedData().stages, { 3: '{"m":[25]}' });
  const levels: endgameLevelPanel = await openForm('endgameLevelPanel');
  // Taken before the login fails, so the level is opened later by a position from the list that
  // was already loaded.
  const position = hub.endgameManager.canjuIdxArr!.indexOf(3);

  const { canjuService } = hub;
  // Without a response, `canjuLogin` clears the token and returns false without a second attempt.
  hub.canjuService = { ...canjuService, Http_1_1: async () => null };
  levels.reload();
  await time.pass(500);
  hub.canjuService = canjuService;

  expect(await hub.endgameManager.setLevelPokerData(position)).toBe(true);
});
