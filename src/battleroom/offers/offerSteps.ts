import { eventMananger } from '../../core/events/EventMananger.ts';
import { GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { hub } from '../../hub.ts';
import { mahjongSteps } from '../../table/client/mahjongSteps.ts';
import { defineSteps, extendStep, type Steps } from '../../table/client/steps.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { COIN_NOTE } from '../../table/screens/coinNote.ts';
import { showAndSetUp, showForm } from '../../ui/forms/showForm.ts';
import { GameModel } from '../model/GameModel.ts';
import { battleConnection } from '../net/BattleConnection.ts';
import type { BattleClient } from '../table/BattleClient.ts';
import { battle } from '../table/messages.ts';

/** How long after a purchase the popup with the coins opens at the latest, in milliseconds. */
const PURCHASE_POPUP_DELAY = 500;
/** The windows in which players choose a card for the hand. They also show the other players' cards. */
const CARD_WINDOWS = { redouble: 'uigamebgbjgjiabei', upperlimit: 'uigamebgbjgjiafan' } as const;

export function hideCardWindows(): void {
  for (const name of Object.values(CARD_WINDOWS)) hub.uiManager.HideFrm(name, false);
}

function showNote(seat: Seat, note: number, seconds?: number): void {
  showForm('uiGamegoldflytip', seat, note, seconds);
}

/** Plays the animation for a player who has run out of coins. */
function showRuin(seat: Seat): void {
  showAndSetUp('uiGameGoldFlyAni', (form) => form.show_Ani(seat, true));
}

/** Plays the animation for a player who has bought coins and plays on. */
function showComeback(seat: Seat): void {
  showAndSetUp('uiGameGoldFlyAni', (form) => form.show_Ani(seat, false, 'chongchujianghu'));
}

const isOwnSeat = (seat: Seat) => seat === globalData.mySite;

/** Closes the offer of coins when the player has bought some or has given up the hand. */
function endRuin(): void {
  // With 0, an offer that is still loading isn't shown when it arrives.
  GameModel.battleData.ruinEnds = 0;
  hub.uiManager.HideFrm('uiGamebgbjgpochangift');
}

/**
 * What the table shows when players choose bonus cards before the first discard, and when they run out of coins, give
 * up or return.
 */
export const offerSteps: Steps<BattleClient> = defineSteps(battle, {
  OPT_ZHUANGCHU_PAI: extendStep(mahjongSteps[battle.OPT_ZHUANGCHU_PAI], hideCardWindows),
  CARD_OFFER: {
    play: (_client, { card, until }) => showForm(CARD_WINDOWS[card], until),
    holdSeconds: 0,
  },
  CARD_CHOSEN: {
    play: (_client, { card, seat, code }) => {
      hub.uiManager.getUiFrm(CARD_WINDOWS[card], (form) => form.showUser(mjTools.site_2_index(seat), code));
    },
    holdSeconds: 0,
  },
  CARD_REJECTED: {
    play: (_client, { card }) => hub.uiManager.getUiFrm(CARD_WINDOWS[card], (form) => form.refused()),
    holdSeconds: 0,
  },

  BALANCES: {
    play: (_client, { balances }) => eventMananger.sendEvent(GmeventName.g_goldPiaofenEnd, balances),
    holdSeconds: 0,
  },

  // Players who have run out of coins get an offer to buy some, while the others see a countdown. No turn timer runs
  // meanwhile.
  PLAYERS_RUINED: {
    play: ({ gameDesk }, { seats, until }) => {
      const { battleData } = GameModel;
      gameDesk.deskLeftNum.stopTimer();

      for (const seat of seats) {
        showRuin(seat);
        if (isOwnSeat(seat)) {
          battleData.ruinEnds = until;
          battleData.sendEventCondition('comeout_back_newplayer');
        } else showNote(seat, COIN_NOTE.countdown, battleConnection.secondsUntil(until));
      }
    },
    holdSeconds: 0,
  },
  PLAYER_GAVE_UP: {
    play: (client: BattleClient, { seat }) => {
      showNote(seat, COIN_NOTE.givenUp);
      if (!isOwnSeat(seat)) return;
      endRuin();
      client.battleFlow.handleEvent('gaveUp');
    },
    holdSeconds: 0,
  },
  PLAYER_RECHARGED: {
    play: async (client, { seat }) => {
      hub.uiManager.getUiFrm('uiGamegoldflytip', (form) => form.hide_tips(seat));
      if (isOwnSeat(seat)) endRuin();

      // The popup with the purchased coins opens about now. It would cover the animation, so wait until it has closed.
      await sleep(PURCHASE_POPUP_DELAY);
      if (isOwnSeat(seat)) await new Promise<void>((closed) => hub.userManager.showNextFun(closed));

      const isTableOpen = globalData.gameClient === client;
      if (isTableOpen) showComeback(seat);
    },
    holdSeconds: 2,
  },
});
