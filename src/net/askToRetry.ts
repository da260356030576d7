import type { Stop } from '../engine/clock.ts';
import { hub } from '../hub.ts';
import { showQuestion } from './questions.ts';

export const UNDER_MAINTENANCE = '服务器维护中，请稍后再来';

/**
 * Asks a player who can't reach the hall whether to retry. With `seconds`, the retry starts automatically after that
 * time. If the servers are under maintenance, the message says so as soon as that is known. The returned function
 * closes the question.
 */
export function askToRetry(message: string, retry: () => void, seconds = 0, onDropped?: () => void): Stop {
  let isOpen = true;
  const setClosed = () => {
    isOpen = false;
  };
  const handleRetry = () => {
    setClosed();
    retry();
  };
  const handleDrop = () => {
    setClosed();
    onDropped?.();
  };

  const showMessage = (text: string) =>
    showQuestion({ message: text, ok: '重试', seconds }, handleRetry, setClosed, handleDrop);
  let closeQuestion = showMessage(message);

  // Replace the message if the servers turn out to be under maintenance while it is still shown.
  void isUnderMaintenance().then((isInMaintenance) => {
    if (!isInMaintenance || !isOpen) return;
    closeQuestion();
    closeQuestion = showMessage(UNDER_MAINTENANCE);
  });

  return () => {
    setClosed();
    closeQuestion();
  };
}

/** Fetches the operators' settings, which say whether the servers are under maintenance. */
async function isUnderMaintenance(): Promise<boolean> {
  const areSettingsLoaded = await hub.GControl.init();
  return areSettingsLoaded && Number(hub.GControl.h5_ser_err) > 0;
}
