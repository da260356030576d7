import type { Node } from '../../engine/Node.ts';
import { registerSounds } from '../../engine/sound/sounds.ts';
import { tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { HITS, UPRIGHT } from './things.ts';

registerSounds({
  'audio_emoji://fly': 'ui-page-turn',
  'audio_emoji://*': (name) => HITS[name] ?? 'ui-stamp',
});

type Point = readonly [x: number, y: number];

/** In seconds: how long an item flies, and the time between two items. */
const FLIGHT = 0.5;
const BETWEEN = 0.03;

/** Node names of items in flight, and of the marks that they leave. */
export const FLYING: readonly string[] = ['thrown', 'hit'];

/** Throws items from one position to another, where each leaves a mark for a moment. */
export function throwThing(parent: Node, thing: string, from: Point, to: Point, count = 1): void {
  // Only every other item makes a sound, because they follow each other closely.
  for (let at = 0; at < count; at++) throwOne(parent, thing, from, to, at * BETWEEN, at % 2 === 0);
}

/** Returns the seconds until the last item has landed. */
export const flightOf = (count = 1): number => FLIGHT + (count - 1) * BETWEEN;

function throwOne(parent: Node, thing: string, from: Point, to: Point, delay: number, isHeard: boolean): void {
  const flying = buildNode(image(`art://throw-${thing}`, { at: from, size: [68, 68] }), 'thrown', parent);
  flying.opacity = 0;
  const spin = UPRIGHT.includes(thing) ? 0 : 720;
  tween(flying)
    .delay(delay)
    .call(() => {
      flying.opacity = 255;
      if (isHeard) hub.AudioHelper.Self?.playClip('audio_emoji://fly');
    })
    .to(FLIGHT, { x: to[0], y: to[1], angle: spin }, { ease: 'quadInOut' })
    .call(() => {
      flying.destroy();
      if (isHeard) hub.AudioHelper.Self?.playClip(`audio_emoji://${thing}`);
      land(parent, thing, to);
    })
    .start();
}

function land(parent: Node, thing: string, at: Point): void {
  const mark = buildNode(image(`art://throw-${thing}-hit`, { at, size: [144, 144] }), 'hit', parent);
  mark.setScale(0.5);
  tween(mark)
    .to(0.15, { scale: 1 }, { ease: 'backOut' })
    .delay(0.9)
    .to(0.25, { opacity: 0 })
    .call(() => mark.destroy())
    .start();
}
