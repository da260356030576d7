import { globalData } from '../../core/state/GlobalData.ts';
import type { RunningMatch } from '../../core/wire/matchTypes.ts';
import type { UiFrmBase } from '../../ui/forms/UiFrmBase.ts';
import { getExampleMathcInfo } from './instance.ts';

/**
 * How long windows share a response about the running tournament, in seconds. Several of them request it at the same
 * time.
 */
const SHARED_SECONDS = 1;

/**
 * Calls `onUpdate` with the state of the tournament, now and every `seconds` seconds until the form is hidden. Returns
 * a function that stops this earlier.
 */
export function watchMatch(form: UiFrmBase, seconds: number, onUpdate: (match: RunningMatch) => void): () => void {
  const isCurrent = form.trackOpening();
  let isActive = true;
  const update = async () => {
    const instance = await getExampleMathcInfo(globalData.matchID, SHARED_SECONDS);
    if (instance && isActive && isCurrent()) onUpdate(instance.match);
  };

  form.schedule(update, seconds);
  void update();

  return () => {
    isActive = false;
    form.unschedule(update);
  };
}
