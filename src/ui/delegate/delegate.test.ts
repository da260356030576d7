/*
 * Tests how a node's hooks and animation events find their handlers: which component owns the
 * hooks, which registration counts, and what happens with unknown names. Each test gets a new root
 * node, so no hooks carry over.
 */
import { beforeEach, expect, test } from 'vitest';
import { Clip, registerClips } from '../../engine/animation/Clip.ts';
import { Component } from '../../engine/Component.ts';
import { Node } from '../../engine/Node.ts';
import { scheduler } from '../../engine/scheduler.ts';
import { AniEvent } from './AniEvent.ts';
import { ViewDelegate } from './ViewDelegate.ts';

class Window extends Component {
  word = 'closed';
}

let node: Node;
beforeEach(() => {
  node = new Node('window', { root: true });
});

test('a node has one set of hooks, created by the first component that requests it', async () => {
  expect([ViewDelegate.get(null), ViewDelegate.get(node)]).toEqual([null, null]);

  const [first, second] = [node.addComponent(Window), node.addComponent(Window)];
  const delegate = ViewDelegate.get(first);

  expect([ViewDelegate.get(second), ViewDelegate.get(node)]).toEqual([delegate, delegate]);
  // Hooks run with the first component as `this`, so this word must not appear in the result
  // below.
  second.word = 'wrong';
  delegate.setDelegate('beforeClose', () => 'old');
  delegate.setDelegate('beforeClose', async function (this: Window, how: string) {
    return `${how} ${this.word}`;
  });

  expect(await delegate.call('beforeClose', 'slowly')).toBe('slowly closed');
  // Plain objects inherit `constructor`, but it must not count as a hook.
  expect(await delegate.call('constructor')).toBeUndefined();
  node.destroy();
  expect([ViewDelegate.get(node), ViewDelegate.get(first)]).toEqual([null, null]);
});

test('the events of an animation only reach the handlers registered last', () => {
  registerClips({ 'test camera': { seconds: 1, events: { onStart: 0, playCameraSound: 0.5 } } });

  const handled: string[] = [];
  const clip = node.addComponent(Clip);
  const events = node.addComponent(AniEvent);

  events.registerAniEvent({ onStart: () => handled.push('old'), gone: () => handled.push('gone') });
  events.registerAniEvent({ onStart: () => handled.push('start'), playCameraSound: () => handled.push('sound') });
  clip.play('test camera');
  scheduler.frame(0.1);
  expect(handled).toEqual(['start']);
  // The clip is now at 0.6 seconds, past the sound's event at 0.5.
  scheduler.frame(0.5);
  // `gone` was dropped by the second registration, and `toString` is merely inherited by the
  // handlers object, so neither may call anything.
  for (const name of ['gone', 'toString']) events.onTriggerAniEvent(name);
  expect(handled).toEqual(['start', 'sound']);
});
