import { showAndSetUp } from '../../../ui/forms/showForm.ts';
import type { uigamejackpot } from './uigamejackpot.ts';

/** Shows the jackpot window, which usually stays open at the table, and lets `run` update it. */
export function showJackpot(run: (form: uigamejackpot) => void): void {
  showAndSetUp('uigamejackpot', (form) => run(form));
}
