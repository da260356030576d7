import type { DefaultFields } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';

export const requests = defineRequests({
  /** Challenges the winner of a make-ten game to another game. */
  113024: { target_user_id: 'int', room_id: 'int' },
  /** 1 accepts the challenge, 2 refuses it, 3 takes it back. */
  113025: { source_user_id: 'int', target_user_id: 'int', room_id: 'int', opt: 'int' },
  /** Fetches the current season of the make-ten game. */
  117097: null,
});

/** `opt` is 0 for a new challenge. */
export const leftOut = { 113026: { opt: 0 } } as const satisfies Record<number, DefaultFields>;

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    117097: { season_id: number; season_end_time: number };
  }
}
