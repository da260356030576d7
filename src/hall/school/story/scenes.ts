/** Names of the story's backgrounds in its layout. */
export type Background = 'cg1' | 'cg3' | 'bg';

/**
 * `next` continues with the story's next step, `table` takes the player to a table for a hand, `gift` waits until the
 * gift has been taken or declined, `close` closes the story's window, and `leave` ends the story.
 */
export type Act = 'next' | 'table' | 'gift' | 'close' | 'leave';

/** One step of a scene in the new players' story. The fields take effect in this order. */
export interface Step {
  /** The background that fades in. */
  background?: Background;
  /** Horizontal position of the speakers for the rest of the scene, relative to the center. */
  speakerX?: number;
  /** How long to wait, in seconds. */
  wait?: number;
  /** The number in `LINES` of the line that is spoken. */
  say?: number;
  /** If true, the speaker and the text disappear. */
  clear?: true;
  /** If set, a button for starting the hand is shown. Without a tap, the hand starts after this time, in seconds. */
  startAfter?: number;
  act?: Act;
}

/**
 * The scenes of the new players' story, by the step in which they are shown. Scene 101 is shown in front of the table,
 * before the player's first move.
 */
export const SCENES: Record<number, readonly Step[]> = {
  0: [{ background: 'cg3', wait: 1.5 }, { say: 1 }, { say: 2 }, { say: 3 }, { say: 11 }, { clear: true, act: 'next' }],
  1: [{ background: 'cg1', say: 4 }, { act: 'table' }],
  2: [{ startAfter: 2 }],
  7: [{ act: 'close' }],
  9: [{ background: 'bg', speakerX: 0, wait: 0.5 }, { say: 6 }, { say: 7 }, { say: 8 }, { clear: true, act: 'next' }],
  10: [{ background: 'bg', act: 'gift' }, { act: 'next' }],
  11: [{ background: 'bg', speakerX: 0, wait: 0.5 }, { say: 9 }, { say: 10 }, { clear: true, act: 'leave' }],
  101: [{ background: 'bg', speakerX: -300, wait: 0.5 }, { say: 5 }, { clear: true, startAfter: 5 }],
};
