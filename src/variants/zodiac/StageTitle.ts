import { FallingWords } from '../../table/families/FallingWords.ts';
import { _12xzStageNames } from './names.ts';

/** Shows the name of a stage, or that there is no such stage. */
export class StageTitle extends FallingWords {
  override play_ani(_sender?: unknown, stage = 0): Promise<void> {
    return this.dropLetters(_12xzStageNames[stage] ?? _12xzStageNames[0]!);
  }
}
