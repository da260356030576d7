import { type Ease, type Easing, easingOf } from '../easing.ts';
import { lerp } from '../math.ts';
import type { Node } from '../Node.ts';

type MotionField = 'x' | 'y' | 'z' | 'rotationX' | 'rotationY' | 'angle' | 'scale' | 'scaleX' | 'scaleY' | 'opacity';
/** Values by the fraction of the time that has passed, 0 to 1. */
type Keyframes = Readonly<Record<number, number>>;

const SCALE_FIELDS = ['scaleX', 'scaleY', 'scaleZ'] as const;
const RELATIVE_FIELDS = new Set<string>(['x', 'y', 'z']);

/** How a node moves. Values of x, y and z are relative to the node's position at the start. */
export type Motion = { readonly [F in MotionField]?: Keyframes } & {
  /** The easing between two values; "sineInOut" by default. */
  readonly ease?: Ease;
};

/** Common motions, which animations refer to by name. */
const MOTIONS = {
  still: {},

  // Motions for animations that repeat. They end as they started, so that the repetition isn't noticed.
  breathe: { scale: { 0: 1, 0.5: 1.02, 1: 1 } },
  pulse: { scale: { 0: 1, 0.5: 1.08, 1: 1 } },
  float: { y: { 0: 0, 0.5: 8, 1: 0 } },
  nod: { angle: { 0: 0, 0.5: 6, 1: 0 } },
  sway: { angle: { 0: 0, 0.25: 3, 0.75: -3, 1: 0 } },
  shake: { x: { 0: 0, 0.25: 8, 0.75: -8, 1: 0 } },
  spin: { angle: { 0: 0, 1: -360 }, ease: 'linear' },

  // For nodes that appear and stay, or disappear.
  pop: { scale: { 0: 0, 0.35: 1 }, ease: 'backOut' },
  arrive: { scale: { 0: 0.6, 1: 1 }, opacity: { 0: 0, 0.4: 255 }, ease: 'backOut' },
  leave: { scale: { 0: 1, 1: 0.6 }, opacity: { 0: 255, 1: 0 }, ease: 'quadIn' },
  rise: { y: { 0: 0, 1: 90 }, opacity: { 0: 255, 0.6: 255, 1: 0 }, ease: 'quadOut' },

  // A burst of light, and lettering that is slammed on the table. Both are invisible at the end.
  flash: { scale: { 0: 0.3, 0.3: 1, 1: 1.25 }, opacity: { 0: 0, 0.15: 255, 0.5: 255, 1: 0 } },
  slam: { scale: { 0: 1.6, 0.15: 1 }, opacity: { 0: 0, 0.1: 255, 0.83: 255, 1: 0 }, ease: 'quadOut' },
} satisfies Record<string, Motion>;
export type MotionName = keyof typeof MOTIONS;

type NodeField = Exclude<MotionField, 'scale'> | 'scaleZ';

/** One field of a node that a motion changes. */
export interface Track {
  node: Node;
  field: NodeField;
  keys: readonly (readonly [progress: number, value: number])[];
  /** The easing between two keys. */
  curve: Easing;
  /** The value before the motion, and the last one that the motion has set. */
  start: number;
  lastValue: number;
}

/** Returns a track for each field of the node that the motion changes, starting from its current position. */
export function tracksOf(node: Node, motion: MotionName | Motion): Track[] {
  const { ease = 'sineInOut', ...fields }: Motion = typeof motion === 'string' ? MOTIONS[motion] : motion;
  const curve = easingOf(ease);
  const tracks: Track[] = [];

  for (const [name, keyframes] of Object.entries(fields) as [MotionField, Keyframes][]) {
    const keys = sortedKeys(keyframes);
    // `scale` changes all three axes, and so needs a track for each.
    const nodeFields: readonly NodeField[] = name === 'scale' ? SCALE_FIELDS : [name];
    for (const field of nodeFields) {
      const start = node[field];
      tracks.push({ node, field, keys, curve, start, lastValue: start });
    }
  }

  return tracks;
}

/** Sorts the keys by time, because an object lists whole numbers first. */
function sortedKeys(keyframes: Keyframes): Track['keys'] {
  const keys = Object.entries(keyframes).map(([progress, value]) => [Number(progress), value] as const);
  return keys.sort(([a], [b]) => a - b);
}

/** Sets the node's field to its value at this progress of the motion. */
export function applyTrack(track: Track, progress: number): void {
  const { node, field, keys, curve } = track;
  const value = valueAt(keys, progress, curve);

  // If other code has moved the node meanwhile, the motion continues from its new position.
  if (node[field] !== track.lastValue) track.start = node[field];

  track.lastValue = RELATIVE_FIELDS.has(field) ? track.start + value : value;
  node[field] = track.lastValue;
}

/** Resets the field after an interrupted motion, unless other code has changed it meanwhile. */
export function resetTrack({ node, field, start, lastValue }: Track): void {
  if (node[field] === lastValue) node[field] = start;
}

/** Returns the value at this progress. Before the first key and after the last one, the value doesn't change. */
function valueAt(keys: Track['keys'], progress: number, curve: Easing): number {
  const nextIndex = keys.findIndex(([keyProgress]) => keyProgress > progress);
  if (nextIndex === 0) return keys[0]![1];
  if (nextIndex < 0) return keys.at(-1)![1];

  const [previousProgress, previousValue] = keys[nextIndex - 1]!;
  const [nextProgress, nextValue] = keys[nextIndex]!;
  const progressBetweenKeys = (progress - previousProgress) / (nextProgress - previousProgress);
  return lerp(previousValue, nextValue, curve(progressBetweenKeys));
}
