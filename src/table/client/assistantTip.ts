import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { me } from '../../services/player/me.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { mjClientBase } from './mjClientBase.ts';
import type { Option } from './offer.ts';

declare module '../../services/friends/invitations.ts' {
  interface GameInfoRow {
    /**
     * An assistant (one of the player's helper characters) with more than `stars` stars recommends a discard after
     * `delay` seconds. The message stays for `seconds` seconds, or until the player moves if `seconds` is -1.
     */
    assistantTips?: readonly [stars: number, delay: number, seconds: number];
  }
}

/** The value of `flgAuto` that marks the discard recommended by the server. */
const ADVISED_FLAG = 10;

/**
 * Shows the player which tile to discard. Some tables do so at once. At others, an assistant (a helper character) with
 * enough stars does so if the player hesitates.
 */
export function startAssistantHelp({ data, gameDesk }: mjClientBase, options: readonly Option[]): Stop {
  const advisedDiscard = options.find(
    ({ operCode, flgAuto }) => operCode === Opt_Enum_MJ.OPT_CHU_PAI && flgAuto === ADVISED_FLAG,
  );
  // A hand that can be made ready shows other hints on its tiles.
  if (!advisedDiscard || data.isTing) return () => {};

  const showAdvice = () => {
    const ownSeat = data.board.seats[globalData.mySite]!;
    const tilesFromRight = [...ownSeat.drawn, ...data.sortTiles(ownSeat)];
    // If the player has several equal tiles, only one of them is marked.
    const tile = tilesFromRight.find(({ value }) => value === advisedDiscard.paiArr[0]!.paiVal);
    data.hand.recommended = tile ? [tile] : [];
    gameDesk.align();
  };

  const clearAdvice = () => {
    data.hand.recommended = [];
  };

  const needsNoAssistant = data.showsAdvice && !globalData.isAmongFriends();
  if (needsNoAssistant) {
    showAdvice();
    return clearAdvice;
  }

  return letAssistantAdvise(showAdvice, clearAdvice);
}

/** Lets the player's assistant show the advice if the player hesitates. Does nothing if no assistant can help. */
function letAssistantAdvise(showAdvice: () => void, clearAdvice: () => void): Stop {
  const tips = D.gameInfo?.[globalData.gameID]?.assistantTips;
  if (!tips) return () => {};

  const [stars, delaySeconds, shownSeconds] = tips;
  if (!hasHelpfulAssistant(stars)) return () => {};

  const stopWaiting = clock.after(1000 * Math.max(0, delaySeconds), () => {
    showAdvice();
    showAndSetUp('uiGameAssistantTip', (form) => form.setAutoHide(shownSeconds), { assistantId: me().assistant_id });
  });

  return () => {
    stopWaiting();
    clearAdvice();
    hub.uiManager.HideFrm('uiGameAssistantTip');
  };
}

/** Whether the player has an assistant with more than `stars` stars who may help at this table. */
function hasHelpfulAssistant(stars: number): boolean {
  const { assistant_status_4, a_star: assistantStars } = me();
  const isHelping = assistant_status_4 === 1;
  const isTournament = globalData.matchID > 0;
  if (!isHelping || assistantStars <= stars || isTournament) return false;
  return hub.deskManager.getAssistantDelegete(globalData.goldSiteID);
}
