import { hub } from '../../../hub.ts';
import type { uigamejackpot } from './uigamejackpot.ts';

/** The jackpot's window stands over the table all the time; `run` says what it shows now. */
export function showJackpot(run: (form: uigamejackpot) => void): void {
  hub.uiManager.getUiFrm('uigamejackpot', (form) => {
    form.show();
    run(form);
  });
}
