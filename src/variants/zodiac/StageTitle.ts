import { FallingWords } from '../../table/families/FallingWords.ts';
import { _12xzStageNames } from './names.ts';

/** Shows the name of a stage in the last phase of a hand, or an error text if the number is unknown. */
export class StageTitle extends FallingWords {
  override play_ani(_sender?: unknown, stage = 0): Promise<void> {
    return this.dropLetters(_12xzStageNames[stage] ?? _12xzStageNames[0]!);
  }
}
