import type { UiFrmBase } from '../ui/forms/UiFrmBase.ts';

interface Waiting extends UiFrmBase {
  on_match_suss(found: { uids: number[]; showType: number }): void;
}

/** The waiting forms of the make-ten game. Without them the form manager hands out nothing. */
declare module '../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlMatching: Waiting;
    c10ttlEndlessMatching: Waiting;
  }
}
