/*
 * Runs the script of the friends list in a new context with a faked `wx`, sends it touches of two
 * fingers, and checks whom it invites. The fake keeps the script's handlers in `listeners`, which
 * the tests call directly, and collects invitations in `invited`; both are renewed before each
 * test.
 */
import { readFileSync } from 'node:fs';
import { runInNewContext } from 'node:vm';
import { beforeEach, expect, test } from 'vitest';

const SCRIPT = readFileSync('tools/miniGame/friends.js', 'utf8');
/** Points on the screen: the first friend in the list, and a place beside the list. */
const FRIEND = [150, 10] as const;
const BESIDE = [20, 10] as const;

let listeners: Record<string, (event: any) => void>;
let invited: string[];

/** Runs the script and shows a list with one friend, which begins 100 pixels from the left edge of the screen. */
beforeEach(() => {
  listeners = {};
  invited = [];
  const context = { clearRect() {}, fillText() {}, fillRect() {} };
  const listen = (name: string) => (listener: (event: any) => void) => {
    listeners[name] = listener;
  };

  const wx = {
    getSharedCanvas: () => ({ width: 500, height: 500, getContext: () => context }),
    // These images never call `onload`, so the script doesn't draw them and `context` needs no
    // `drawImage`.
    createImage: () => ({}),
    getFriendCloudStorage: ({ success }: any) => success({ data: [{ openid: 'friend', nickname: '小雨' }] }),
    shareMessageToFriend: ({ openId }: { openId: string }) => invited.push(openId),
    onMessage: listen('message'),
    onTouchStart: listen('start'),
    onTouchMove: listen('move'),
    onTouchEnd: listen('end'),
  };
  runInNewContext(SCRIPT, { wx });
  // The 500 pixels of the canvas are shown at a height of 100, so a touch at y = 10 is at 50 on
  // the canvas, within the first row of 120.
  listeners.message!({ event: 'bfstatr', size: { x: 100, y: 0, width: 100, height: 100 }, data: {} });
});

function touch(type: 'start' | 'end', identifier: number, [clientX, clientY]: readonly [number, number]): void {
  listeners[type]!({ changedTouches: [{ identifier, clientX, clientY }] });
  // Plays the game's part, which reports touches on the list. Without this message, `isOnList`
  // stays false in the script and no tap invites anybody.
  const isOnList = type === 'start' && clientX >= 100;
  if (isOnList) listeners.message!({ event: 'touch' });
}

test('a tap on a friend invites them, also while the other thumb rests beside the list', () => {
  touch('start', 1, BESIDE);
  touch('start', 2, FRIEND);
  touch('end', 2, FRIEND);
  expect(invited).toEqual(['friend']);
});

test('a thumb that rests on a friend doesn’t invite them when the other one is lifted', () => {
  touch('start', 1, BESIDE);
  touch('start', 2, FRIEND);
  touch('end', 1, BESIDE);
  expect(invited).toEqual([]);

  // Finger 2 still rests on the friend. Another touch beside the list ends its chance to be a tap,
  // so lifting it invites nobody.
  touch('start', 1, BESIDE);
  touch('end', 1, BESIDE);
  touch('end', 2, FRIEND);
  expect(invited).toEqual([]);
});
