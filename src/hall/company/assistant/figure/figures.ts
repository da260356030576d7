import type { AnimationRow } from '../../../../engine/animation/Animated.ts';
import { registerAnimations } from '../../../../engine/animation/figures.ts';
import type { Motion } from '../../../../engine/animation/motions.ts';
import { partsOf } from './poses.ts';

/**
 * The parts of each character's two drawings, from back to front. The first drawing shows the character at rest, the
 * second one happy about a present.
 */
const CHARACTERS: Record<string, readonly [greeting: string, happy: string]> = {
  cat: [
    'shadow tail body left-paw right-paw head eyes-open eyes-closed',
    'shadow tail body head eyes-closed right-paw left-paw',
  ],
  panda: [
    'shadow tail body left-paw steam right-paw head eyes-open eyes-closed',
    'shadow tail body head eyes-closed steam cup left-paw right-paw',
  ],
  fox: [
    'shadow tail body left-paw right-paw head eyes-open eyes-closed',
    'shadow tail body head eyes-closed right-paw left-paw',
  ],
  rabbit: [
    'shadow tail body left-paw right-paw lantern head eyes-open eyes-closed',
    'shadow tail body lantern left-paw right-paw head eyes-closed confetti',
  ],
};

type Motions = Record<string, Motion>;

const HIDDEN: Motion = { opacity: { 0: 0 } };
/** Duration of a change that looks instant, as a fraction of the animation. */
const INSTANT = 0.001;

/** Shows or hides a part at each of these fractions of the animation, without fading. */
function toggledAt(times: readonly number[], { isVisibleAtFirst }: { isVisibleAtFirst: boolean }): Motion {
  let current = isVisibleAtFirst ? 255 : 0;
  const opacity: Record<number, number> = { 0: current };
  for (const time of times) {
    const next = current === 0 ? 255 : 0;
    // Repeat the old value just before the change; otherwise the part would fade.
    opacity[time - INSTANT] = current;
    opacity[time] = next;
    current = next;
  }

  return { opacity, ease: 'linear' };
}

/** Moves the head together with the eyes, which close and open at the fractions in `blinks`. */
function headMotions(pose: string, motion: Motion, blinks: readonly number[] = []): Motions {
  const openEyes = toggledAt(blinks, { isVisibleAtFirst: true });
  // The happy drawing has only closed eyes, which are always visible.
  const closedEyes = pose === 'happy' ? {} : toggledAt(blinks, { isVisibleAtFirst: false });
  return {
    [`${pose}-head`]: motion,
    [`${pose}-eyes-open`]: { ...motion, ...openEyes },
    [`${pose}-eyes-closed`]: { ...motion, ...closedEyes },
  };
}

/** Motions used in every animation of a character's drawing at rest: the tail, and the items in the paws. */
const idleMotions: Motions = {
  'greeting-tail': { angle: { 0: 0, 0.25: 4, 0.75: -4, 1: 0 } },
  'greeting-steam': { y: { 0: 0, 1: 10 }, opacity: { 0: 0, 0.3: 255, 1: 0 } },
  'greeting-lantern': { angle: { 0: 0, 0.25: 3, 0.75: -3, 1: 0 } },
};

/** Height of the figure's leap. Parts that stay on the ground move the opposite way to cancel it out. */
const leapHeights = (direction: 1 | -1) => ({
  0: 0,
  0.08: 0,
  0.2: 46 * direction,
  0.32: 0,
  0.4: 0,
  0.52: 34 * direction,
  0.64: 0,
});

/** Hides a whole drawing, whose parts are listed in `names`. */
function hideDrawing(pose: string, names: string): Motions {
  const motions: Motions = {};
  for (const name of names.split(' ')) motions[`${pose}-${name}`] = HIDDEN;
  return motions;
}

/** Returns a character's animations. Each of them moves one of the two drawings and hides the other one. */
function animationsOf([greeting, happy]: readonly [string, string]): Record<string, AnimationRow> {
  const idleParts = { ...hideDrawing('happy', happy), ...idleMotions };
  const noMotion: Motion = {};

  return {
    standby: {
      seconds: 4,
      motion: { scale: { 0: 1, 0.5: 1.02, 1: 1 } },
      parts: { ...idleParts, ...headMotions('greeting', noMotion, [0.9, 0.93]) },
    },
    wave: {
      seconds: 2.4,
      parts: {
        ...idleParts,
        ...headMotions('greeting', { angle: { 0: 0, 0.2: 4, 0.8: 4, 1: 0 } }, [0.5, 0.55]),
        'greeting-left-paw': { angle: { 0: 0, 0.15: 10, 0.3: -10, 0.45: 10, 0.6: -10, 0.75: 10, 1: 0 } },
      },
    },
    nod: {
      seconds: 1.6,
      parts: {
        ...idleParts,
        ...headMotions('greeting', { angle: { 0: 0, 0.2: -4, 0.5: 3, 0.75: -4, 1: 0 } }, [0.2, 0.7]),
      },
    },
    hop: {
      seconds: 2.4,
      motion: {
        y: leapHeights(1),
        scaleY: { 0: 1, 0.08: 0.94, 0.2: 1.03, 0.32: 0.95, 0.4: 0.95, 0.52: 1.02, 0.64: 0.97, 0.74: 1 },
      },
      parts: {
        ...hideDrawing('greeting', greeting),
        ...headMotions('happy', { angle: { 0: 0, 0.2: 4, 0.52: -4, 0.8: 0 } }),
        'happy-shadow': { y: leapHeights(-1) },
        'happy-lantern': { y: leapHeights(-1) },
      },
    },
  };
}

for (const [character, [greeting, happy]] of Object.entries(CHARACTERS)) {
  const parts = { ...partsOf(character, 'greeting', greeting), ...partsOf(character, 'happy', happy) };
  registerAnimations({ [`assistant://${character}`]: { parts, animations: animationsOf([greeting, happy]) } });
}
