/*
 * Tests the debug tools without the real panel or platform: the formatting of logged values, the
 * command whitelist, the recording of console output and the rivalry between ranking views. The
 * console methods and the list of views are shared by the whole module, so the tests that change
 * them also check or restore them.
 */
import { expect, test, vi } from 'vitest';
import { env } from '../../../engine/env.ts';
import { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { runCommand } from './commands.ts';
import { logText } from './logText.ts';
import { MiniContextView, SubRankType } from './MiniContextView.ts';
import { VConsole } from './VConsole.ts';

/**
 * `JSON.stringify` throws on an object that contains itself, and `logText` then returns the text
 * of that error.
 */
const circle: Record<string, unknown> = {};
circle.self = circle;

test.each<[string, unknown, unknown[], string | RegExp]>([
  ['the debug console joins logged texts and objects in one line', '一', ['二', { a: 1 }], '一二, {"a":1}, '],
  ['the debug console writes a logged error with its message', new Error('坏了'), [], 'Error: 坏了'],
  ['the debug console shows why a circular object can’t be logged', circle, [], /circular/i],
  ['the debug console cuts off a line that is too long', 'x'.repeat(6000), [], `formatLog err :${'x'.repeat(5000)}`],
])('%s', (_, first, rest, text) => {
  // `logText` skips the level and the time, so 1 and 0 have no effect here.
  expect(logText([1, 0, first, rest])).toMatch(text);
});

test('the debug console runs only the listed commands, never other code', () => {
  expect(runCommand('help')).toContain('forms');
  // 'constructor' is an inherited property of the command table, so only the check for own
  // properties rejects it. 'open __proto__' names a real command and fails later, at the window
  // name.
  for (const text of ['1+1', 'constructor', 'globalThis.x=1', 'open __proto__'])
    expect(() => runCommand(text)).toThrow();
});

test('only test builds record console lines, and the 200th one clears the record', () => {
  const warnSpy = vi.spyOn(console, 'warn').mockImplementation(() => {});
  // `show` replaces four console methods. This copy, taken after the spy was installed, puts the
  // spy back in place of the recording wrapper.
  const outputs = { ...console };
  // Without a layout, `openPanel` ends early and `logView` stays null, so this tests recording
  // alone.
  hub.assetHelper = { load_res: async () => null } as never;

  const vConsole = new VConsole();
  env.testBuild = false;
  vConsole.show();
  console.warn('未记录');
  env.testBuild = true;
  vConsole.show();
  for (let i = 1; i < 200; i++) console.warn(i, 'x');

  const before = vConsole.memory.length;
  console.warn(200);
  console.warn(201);
  Object.assign(console, outputs);
  expect([before, vConsole.getLogs().map(([level, , first]) => [level, first])]).toEqual([199, [[2, 201]]]);
  // The wrapper still passes everything on: 1 unrecorded call, 199 in the loop and 2 after it make
  // 202.
  expect(warnSpy).toHaveBeenCalledTimes(202);
});

test('only one kind of friend ranking is drawn at a time', () => {
  const root = new Node('root', { root: true });
  const view = (type: SubRankType) => root.add(new Node()).addComponent(MiniContextView, { type });
  const friend = view(SubRankType.friend);
  const pass = [view(SubRankType.pass), view(SubRankType.pass)];

  // The first pass view stops the friend view. The second has the same type as the first, so both
  // stay enabled.
  expect([friend, ...pass].map(({ enabled }) => enabled)).toEqual([false, true, true]);
  root.destroy();
  expect(MiniContextView.SubComponentArr).toEqual([]);
});
