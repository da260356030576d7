export type Ground = 'cg1' | 'cg3' | 'bg';

/**
 * `next` continues with the story's next step, `table` leads to the hand, `gift` waits until the gift has been taken or
 * declined, and `leave` ends the story.
 */
export type Act = 'next' | 'table' | 'gift' | 'close' | 'leave';

/** What happens on a page, in the order of these fields. */
export interface Step {
  /** The background that fades in. */
  ground?: Ground;
  /** Horizontal position of the speaker, relative to the centre. */
  stand?: number;
  /** How long to wait, in seconds. */
  wait?: number;
  /** Number of the line that is spoken. */
  say?: number;
  /** If true, the speaker leaves. */
  clear?: true;
  /** Time until the player takes over the hand automatically, in seconds. They can also do so earlier. */
  start?: number;
  act?: Act;
}

/** The scenes of the story by step. Scene 101 is shown over the table, before the hand. */
export const SCENES: Record<number, readonly Step[]> = {
  0: [{ ground: 'cg3', wait: 1.5 }, { say: 1 }, { say: 2 }, { say: 3 }, { say: 11 }, { clear: true, act: 'next' }],
  1: [{ ground: 'cg1', say: 4 }, { act: 'table' }],
  2: [{ start: 2 }],
  7: [{ act: 'close' }],
  9: [{ ground: 'bg', stand: 0, wait: 0.5 }, { say: 6 }, { say: 7 }, { say: 8 }, { clear: true, act: 'next' }],
  10: [{ ground: 'bg', act: 'gift' }, { act: 'next' }],
  11: [{ ground: 'bg', stand: 0, wait: 0.5 }, { say: 9 }, { say: 10 }, { clear: true, act: 'leave' }],
  101: [{ ground: 'bg', stand: -300, wait: 0.5 }, { say: 5 }, { clear: true, start: 5 }],
};
