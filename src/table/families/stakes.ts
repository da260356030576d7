import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import { mjDataBase, perHand, type SeatMarks } from '../client/mjDataBase.ts';
import type { Steps } from '../client/steps.ts';
import type { common } from '../protocol/common.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { choiceIn } from './timedChoice.ts';

/** The data of a table where everybody chooses before the deal for how much more he plays; `wordsFor` names a stake. */
export const withStakes = (wordsFor: (stake: number) => string) =>
  class extends perHand({ stakes: [] as number[] }, mjDataBase) {
    override seatMarks(seat: Seat): SeatMarks {
      const marks = super.seatMarks(seat);
      const stake = this.stakes[seat];
      if (stake === undefined) return marks;
      return { ...marks, badges: [{ words: wordsFor(stake), color: stake ? 'gold' : 'red' }, ...(marks.badges ?? [])] };
    }
  };

/** Asks the player in a `timedChoice`, which stays with the words for others until all have chosen. */
export async function askForStake(client: mjClientBase, window: string): Promise<void> {
  // Else it goes with the deal, which waits for the answer.
  hub.uiManager.HideFrm('UiGameMatching');
  client.sendRequest(115, { pSite: globalData.mySite, piao: await choiceIn(window) });
}

/** He has chosen, and others have not. */
export const showWaiting = (window: string): void => hub.uiManager.getUiFrm(window, (form) => form.show(null));

/** What everybody plays for lies open at the same moment. */
export function showStakes({ data }: mjClientBase, window: string, stakes: number[]): void {
  hub.uiManager.HideFrm(window);
  Object.assign(data, { stakes });
}

export const stakeSteps = (window: string): Steps<mjClientBase> => ({
  115: { play: (client) => askForStake(client, window), hold: 5 },
  116: { play: (client, { piaoArr }: MessageOf<typeof common, 116>) => showStakes(client, window, piaoArr), hold: 0 },
});
