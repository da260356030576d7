import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import type { Steps } from '../client/steps.ts';
import type { common } from '../protocol/common.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { choiceIn } from './timedChoice.ts';

/**
 * Asks the player how far to raise the stake. The `timedChoice` window then shows its waiting text until all players
 * have chosen.
 */
export async function askForStake(client: mjClientBase, window: string): Promise<void> {
  hub.AudioHelper.Self?.playClip(AudioName.oper_show);
  client.sendRequest(115, { pSite: globalData.mySite, piao: await choiceIn(window) });
}

/**
 * For a player who reconnects, because the server may not ask them again. `open` shows by seat who still has to choose.
 */
export function resumeStakes(client: mjClientBase, window: string, open: readonly (boolean | number)[]): void {
  if (open[globalData.mySite]) void askForStake(client, window);
  // The player has already chosen, but others haven't.
  else if (open.some(Boolean)) hub.uiManager.getUiFrm(window, (form) => form.show(null));
}

/** Before the deal, all players are asked how far they raise. The answers are revealed together. */
export const raiseSteps = (window: string): Steps<mjClientBase> => ({
  115: { play: (client) => askForStake(client, window), holdSeconds: 0 },
  116: {
    play: ({ data }, { piaoArr }: MessageOf<typeof common, 116>) => {
      hub.uiManager.HideFrm(window);
      data.raises = piaoArr;
    },
    holdSeconds: 0,
  },
});
