import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import type { Steps } from '../client/steps.ts';
import type { common } from '../protocol/common.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { choiceIn } from './timedChoice.ts';

/** Asks the player in a `timedChoice`, which stays with the words for others until all have chosen. */
export async function askForStake(client: mjClientBase, window: string): Promise<void> {
  hub.AudioHelper.Self?.playClip(AudioName.oper_show);
  client.sendRequest(115, { pSite: globalData.mySite, piao: await choiceIn(window) });
}

/** Who comes back may not be asked again: `open` tells by seat who is still to choose. */
export function resumeStakes(client: mjClientBase, window: string, open: readonly (boolean | number)[]): void {
  if (open[globalData.mySite]) void askForStake(client, window);
  // He has chosen, and others have not.
  else if (open.some(Boolean)) hub.uiManager.getUiFrm(window, (form) => form.show(null));
}

/** Everybody is asked before the deal how far he raises; the answers lie open at the same moment. */
export const raiseSteps = (window: string): Steps<mjClientBase> => ({
  115: { play: (client) => askForStake(client, window), hold: 0 },
  116: {
    play: ({ data }, { piaoArr }: MessageOf<typeof common, 116>) => {
      hub.uiManager.HideFrm(window);
      data.raises = piaoArr;
    },
    hold: 0,
  },
});
