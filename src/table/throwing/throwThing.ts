import type { Node } from '../../engine/Node.ts';
import { registerSounds } from '../../engine/sound/sounds.ts';
import { tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { HIT_SOUNDS, UPRIGHT_ITEMS } from './things.ts';

registerSounds({
  'audio_emoji://fly': 'ui-page-turn',
  'audio_emoji://*': (name) => HIT_SOUNDS[name] ?? 'ui-stamp',
});

type Point = readonly [x: number, y: number];

/** How long a thrown item flies, in seconds. */
const FLIGHT_SECONDS = 0.5;
/** Time between two items that a player throws at once, in seconds. */
const ITEM_INTERVAL = 0.03;
/** By how many degrees a thrown item turns in flight. */
const SPIN_ANGLE = 720;

/** Node names of items in flight, and of the marks that they leave. */
export const FLYING_NODE_NAMES: readonly string[] = ['thrown', 'hit'];

/** Throws items from one position to another, where each leaves a mark for a moment. */
export function animateThrows(parent: Node, itemName: string, from: Point, to: Point, count = 1): void {
  for (let index = 0; index < count; index++) {
    // Only every other item makes a sound, because they follow each other closely.
    throwItem(parent, itemName, { from, to, delay: index * ITEM_INTERVAL, hasSound: index % 2 === 0 });
  }
}

/** Returns the seconds until the last of `count` thrown items has landed. */
export const flightSeconds = (count = 1): number => FLIGHT_SECONDS + (count - 1) * ITEM_INTERVAL;

interface Flight {
  from: Point;
  to: Point;
  /** Seconds until the thrown item starts to fly. */
  delay: number;
  hasSound: boolean;
}

function throwItem(parent: Node, itemName: string, { from, to, delay, hasSound }: Flight): void {
  const itemNode = buildNode(image(`art://throw-${itemName}`, { at: from, size: [68, 68] }), 'thrown', parent);
  itemNode.opacity = 0;

  const angle = UPRIGHT_ITEMS.includes(itemName) ? 0 : SPIN_ANGLE;
  tween(itemNode)
    .delay(delay)
    .call(() => {
      itemNode.opacity = 255;
      if (hasSound) hub.AudioHelper.Self?.playClip('audio_emoji://fly');
    })
    .to(FLIGHT_SECONDS, { x: to[0], y: to[1], angle }, { ease: 'quadInOut' })
    .call(() => {
      itemNode.destroy();
      if (hasSound) hub.AudioHelper.Self?.playClip(`audio_emoji://${itemName}`);
      showHit(parent, itemName, to);
    })
    .start();
}

function showHit(parent: Node, itemName: string, at: Point): void {
  const mark = buildNode(image(`art://throw-${itemName}-hit`, { at, size: [144, 144] }), 'hit', parent);
  mark.setScale(0.5);
  tween(mark)
    .to(0.15, { scale: 1 }, { ease: 'backOut' })
    .delay(0.9)
    .to(0.25, { opacity: 0 })
    .call(() => mark.destroy())
    .start();
}
