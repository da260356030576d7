import { describe, type RequestsOf } from '../fieldKinds.ts';

export const requests = describe({
  /** The fans' cards of players, and when each ends (seconds). */
  149003: { user_id: 'int[]', game_id: 'int?', desk_id: 'int?' },
});

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    149003: { id: number[]; end_time: number[] };
  }
}
