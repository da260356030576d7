import type { Stop } from '../engine/clock.ts';
import { hub } from '../hub.ts';
import { showQuestion } from './questions.ts';

export const UNDER_MAINTENANCE = '服务器维护中，请稍后再来';

/**
 * Asks a player who can't reach the hall whether to retry. After `seconds`, this happens automatically. If the servers
 * are under maintenance, the message says so as soon as that is known. The returned function withdraws the question.
 */
export function askToRetry(message: string, retry: () => void, seconds = 0, onDropped?: () => void): Stop {
  let isOpen = true;
  const end = () => {
    isOpen = false;
  };
  const tell = (words: string) => {
    const again = () => {
      end();
      retry();
    };
    return showQuestion({ message: words, ok: '重试', seconds }, again, end, () => {
      end();
      onDropped?.();
    });
  };
  let takeBack = tell(message);
  void isUnderMaintenance().then((isSo) => {
    if (!isSo || !isOpen) return;
    takeBack();
    takeBack = tell(UNDER_MAINTENANCE);
  });
  return () => {
    end();
    takeBack();
  };
}

async function isUnderMaintenance(): Promise<boolean> {
  return (await hub.GControl.init()) && Number(hub.GControl.h5_ser_err) > 0;
}
