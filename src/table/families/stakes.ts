import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import type { WindowsOf } from '../../ui/forms/Forms.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import { defineSteps, type Steps } from '../client/steps.ts';
import { common } from '../protocol/common.ts';
import { requests } from '../protocol/requests.ts';
import { askInWindow, type TimedChoice } from './timedChoice.ts';

/**
 * Asks the player how far to raise the stake. Afterwards, the window shows its waiting text until all players have
 * chosen.
 */
export async function askForStake(client: mjClientBase, windowName: WindowsOf<TimedChoice>): Promise<void> {
  hub.AudioHelper.Self?.playClip(AudioName.oper_show);
  const raise = await askInWindow(windowName);
  client.sendRequest(requests.OPT_JIA_PIAO, { pSite: globalData.mySite, piao: raise });
}

/**
 * After a reconnect, asks the player how far to raise the stake if they haven't chosen yet, because the server may not
 * ask again. `pending` contains for each seat whether that player still has to choose.
 */
export function resumeStakeChoice(
  client: mjClientBase,
  windowName: WindowsOf<TimedChoice>,
  pending: readonly (boolean | number)[],
): void {
  const mustPlayerChoose = !!pending[globalData.mySite];
  if (mustPlayerChoose) {
    void askForStake(client, windowName);
    return;
  }

  // Without a function for the answer, the window only shows that the other players are still choosing.
  const mustOthersChoose = pending.some(Boolean);
  if (mustOthersChoose) showForm(windowName, null);
}

/**
 * Steps of games in which all players choose before the deal how far they raise the stake. The choices are revealed
 * together.
 */
export const raiseSteps = (windowName: WindowsOf<TimedChoice>): Steps<mjClientBase> =>
  defineSteps(common, {
    OPT_JIA_PIAO: { play: (client) => askForStake(client, windowName), holdSeconds: 0 },
    OPT_NOTICE_PIAO: {
      play: ({ data }, { piaoArr }) => {
        hub.uiManager.HideFrm(windowName);
        data.raises = piaoArr;
      },
      holdSeconds: 0,
    },
  });
