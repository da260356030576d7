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

  const showMessage = (text: string) => {
    const retryNow = () => {
      setClosed();
      retry();
    };

    return showQuestion({ message: text, ok: '重试', seconds }, retryNow, setClosed, () => {
      setClosed();
      onDropped?.();
    });
  };
  let closeQuestion = showMessage(message);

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

async function isUnderMaintenance(): Promise<boolean> {
  return (await hub.GControl.init()) && Number(hub.GControl.h5_ser_err) > 0;
}
