/*
 * Checks how player data reaches the widgets by passing it straight to `showPerson` and
 * `roundPortrait`, so no player is fetched. The first test asserts without awaiting, the second
 * keeps the data pending, and the third records canvas calls instead of drawing. The second also
 * replaces `assetHelper` in the shared `hub`.
 */
import { expect, test } from 'vitest';
import { Skeleton } from '../../engine/animation/Skeleton.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import { Node } from '../../engine/Node.ts';
import type { Paint } from '../../engine/Picture.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { roundPortrait, showPerson } from './showPlayer.ts';

test('shows known player data at once, so that lists can be drawn as soon as their rows are filled', () => {
  const name = new Node().addComponent(Label);
  const head = new Node().addComponent(Sprite);
  // Deliberately not awaited: a plain object and an already registered picture must appear before
  // any promise settles.
  void showPerson({ name: '阿福', head: 'art://face-02', vip_level: 0 }, { name, head });
  expect([name.text, head.picture?.address]).toEqual(['阿福', 'art://face-02']);
});

test('a reused row doesn’t show the portrait frame of its previous player while the data of the next one is loading', async () => {
  Object.assign(hub, {
    assetHelper: { load_res: async (address: string) => ({ address, animation: () => undefined }) },
  });
  const frame = new Node().addComponent(Skeleton);
  frame.figure = { address: 'frame of the previous player' } as never;

  const neverLoads = new Promise<never>(() => {});
  void showPerson(neverLoads, { frame });
  // Two microtask turns let the stubbed load settle. `neverLoads` stays pending, so the frame can
  // only come from the loading phase.
  await Promise.resolve();
  await Promise.resolve();
  expect(frame.figure).toMatchObject({ address: expect.stringContaining('headframe_default') });
});

test('cuts photos from the web to the round shape of the game’s own portraits', () => {
  const steps: unknown[] = [];
  const canvas = new Proxy({}, { get: (_, name) => () => steps.push(name) });
  const source = () => steps.push('photo');

  const portrait = roundPortrait({ address: 'https://example.com/photo.jpg', width: 200, height: 100, source });
  // The size is min(200, 100) = 100, so the photo shifts by (100 - 200) / 2 = -50 horizontally to
  // stay centred.
  (portrait.source as Paint)(canvas as CanvasRenderingContext2D, 100, 100);
  expect(portrait).toMatchObject({ width: 100, height: 100 });
  // `clip` must precede `photo`, or the corners would be painted too.
  expect(steps).toEqual(['arc', 'clip', 'translate', 'photo']);

  const ownPortrait = pictureAt('art://face-02')!;
  expect(roundPortrait(ownPortrait)).toBe(ownPortrait);
});
