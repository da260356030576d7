export type Ground = 'cg1' | 'cg3' | 'bg';

/** `next`: the story's next step; `table`: to the hand; `gift`: until it is taken; `leave`: the end. */
export type Act = 'next' | 'table' | 'gift' | 'close' | 'leave';

/** What happens on a page, in the order of these fields. */
export interface Step {
  /** The picture that fades in. */
  ground?: Ground;
  /** Where who speaks stands, from the middle. */
  stand?: number;
  /** Seconds. */
  wait?: number;
  /** A line, by its number. */
  say?: number;
  /** Who has spoken leaves. */
  clear?: true;
  /** Seconds until the player takes over the hand, unless he does so himself. */
  start?: number;
  act?: Act;
}

/** The story by its steps; 101 is told over the table before the hand. */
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
