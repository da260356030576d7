import { globalData } from '../../core/state/GlobalData.ts';
import type { RunningMatch } from '../../core/wire/matchTypes.ts';
import type { UiFrmBase } from '../../ui/forms/UiFrmBase.ts';
import { getExampleMathcInfo } from './instance.ts';

/** Several windows ask at the same time. */
const SHARED = 1;

/** Shows how the tournament stands, now and every so many seconds, until the form hides. Returns how to stop before. */
export function watchMatch(form: UiFrmBase, seconds: number, show: (match: RunningMatch) => void): () => void {
  const still = form.opening();
  let isOn = true;
  const ask = async () => {
    const instance = await getExampleMathcInfo(globalData.matchID, SHARED);
    if (instance && isOn && still()) show(instance.match);
  };
  form.schedule(ask, seconds);
  void ask();
  return () => {
    isOn = false;
    form.unschedule(ask);
  };
}
