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
import type { BattleModel } from '../model/BattleModel.ts';
import { GameModel } from '../model/GameModel.ts';
import { battleConnection } from '../net/BattleConnection.ts';
import type { BattleHandlers } from '../net/schema.ts';
import type { BattleClient } from '../table/BattleClient.ts';
import { battle } from '../table/messages.ts';
import { type TableMessage, tableMessage } from '../table/tableMessages.ts';

/**
 * How long a player who has run out of coins may take to buy some, in seconds. Used if the server sends no deadline.
 */
const RECHARGE_SECONDS = 55;
/** The code for using no card. A server may leave it out when it confirms this choice. */
const NO_CARD = 1;

/**
 * Translates the server's messages about chosen cards, and about players who run out of coins, into steps for the
 * table.
 */
export const offerTranslators: BattleHandlers<[model: BattleModel], [], TableMessage[]> = {
  S2c_p_redouble: (model, { result: isAccepted, pid, rType }) =>
    storeChosenCard(model, { kind: 'redouble', playerId: pid, code: isAccepted ? rType || NO_CARD : 0 }),
  S2c_p_max: (model, { result: isAccepted, pid, uType }) =>
    storeChosenCard(model, { kind: 'upperlimit', playerId: pid, code: isAccepted ? uType || NO_CARD : 0 }),
  S2c_Need_recharge: (model, { pids, time }) => [
    tableMessage(battle.PLAYERS_RUINED, {
      seats: pids.map((id) => model.seatOf(id)),
      until: time || battleConnection.serverTime + RECHARGE_SECONDS,
    }),
  ],
  S2c_Gamer_end_game: (model, { p_id }) => [tableMessage(battle.PLAYER_GAVE_UP, { seat: model.seatOf(p_id) })],
  S2c_Gamer_charge_complete: (model, { p_id }) => [tableMessage(battle.PLAYER_RECHARGED, { seat: model.seatOf(p_id) })],
  S2c_Game_coin: (model, { all_player_gold }) => {
    for (const player of model.players) {
      player.gold = all_player_gold.find(({ id }) => id === player.id)?.gold ?? player.gold;
    }

    return [
      tableMessage(battle.BALANCES, {
        balances: model.players.map(({ uid, gold: cur_score }) => ({ uid, cur_score })),
      }),
    ];
  },
};

/**
 * Stores the card that a player has chosen, and returns the message that shows it. `code` 0 means that the server
 * rejected the card. In this case only the player who chose it is notified, so that they can choose again.
 */
function storeChosenCard(
  model: BattleModel,
  { kind, playerId, code }: { kind: 'redouble' | 'upperlimit'; playerId: number; code: number },
): TableMessage[] {
  const seat = model.seatOf(playerId);
  const id = kind === 'redouble' ? battle.REDOUBLE_CHOSEN : battle.UPPER_LIMIT_CHOSEN;
  const message = tableMessage(id, { seat, code });

  const isAccepted = !!code;
  if (isAccepted) {
    model.players[seat]![kind] = code;
    return [message];
  }

  const isOtherPlayer = seat >= 0 && seat !== model.own;
  return isOtherPlayer ? [] : [message];
}

const CARD_WINDOWS = ['uigamebgbjgjiabei', 'uigamebgbjgjiafan'] as const;
/** Closes the windows for choosing a card, which also show the other players' cards. */
export const hideCardWindows = (): void => {
  for (const name of CARD_WINDOWS) hub.uiManager.HideFrm(name, false);
};

/** Creates a step that lets the player choose a card. */
const cardChoiceStep = (name: (typeof CARD_WINDOWS)[number]) => ({
  play: (_client: BattleClient, { until }: { until: number }) => {
    hub.uiManager.getUiFrm(name, (form) => form.show(until));
  },
  holdSeconds: 0,
});
/** Creates a step that displays the card that a player has chosen. */
const chosenCardStep = (name: (typeof CARD_WINDOWS)[number]) => ({
  play: (_client: BattleClient, { seat, code }: { seat: Seat; code: number }) => {
    hub.uiManager.getUiFrm(name, (form) => {
      if (code) form.showUser(mjTools.site_2_index(seat), code);
      else form.refused();
    });
  },
  holdSeconds: 0,
});

function showNote(seat: Seat, note: number, seconds?: number): void {
  hub.uiManager.getUiFrm('uiGamegoldflytip', (form) => form.show(seat, note, seconds));
}

/** Plays the animation for a player who has run out of coins. */
function showRuin(seat: Seat): void {
  hub.uiManager.getUiFrm('uiGameGoldFlyAni', (form) => {
    form.show();
    form.show_Ani(seat, true);
  });
}

/** Plays the animation for a player who has bought coins and plays on. */
function showComeback(seat: Seat): void {
  hub.uiManager.getUiFrm('uiGameGoldFlyAni', (form) => {
    form.show();
    form.show_Ani(seat, false, 'chongchujianghu');
  });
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
export const offerSteps: Steps<any> = defineSteps(battle, {
  OPT_ZHUANGCHU_PAI: extendStep(mahjongSteps[battle.OPT_ZHUANGCHU_PAI], hideCardWindows),
  REDOUBLE_OFFER: cardChoiceStep('uigamebgbjgjiabei'),
  UPPER_LIMIT_OFFER: cardChoiceStep('uigamebgbjgjiafan'),
  REDOUBLE_CHOSEN: chosenCardStep('uigamebgbjgjiabei'),
  UPPER_LIMIT_CHOSEN: chosenCardStep('uigamebgbjgjiafan'),

  BALANCES: {
    play: (_client, { balances }) => eventMananger.sendEvent(GmeventName.g_goldPiaofenEnd, balances),
    holdSeconds: 0,
  },

  // Players who have run out of coins get an offer to buy some, while the others see a countdown. No turn timer runs
  // meanwhile.
  PLAYERS_RUINED: {
    play: ({ gameDesk }, { seats, until }: { seats: readonly Seat[]; until: number }) => {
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
    play: (client: BattleClient, { seat }: { seat: Seat }) => {
      showNote(seat, COIN_NOTE.givenUp);
      if (!isOwnSeat(seat)) return;
      endRuin();
      client.battleFlow.handleEvent('gaveUp');
    },
    holdSeconds: 0,
  },
  PLAYER_RECHARGED: {
    play: async (client, { seat }: { seat: Seat }) => {
      hub.uiManager.getUiFrm('uiGamegoldflytip', (form) => form.hide_tips(seat));
      if (isOwnSeat(seat)) endRuin();
      await sleep(500);
      // The table is covered by a window with the purchased coins, so its steps wait until the player has closed it.
      while (isOwnSeat(seat) && hub.uiManager.getUIVisible('uiPropRewards_Pelm')) await sleep(200);

      const isTableOpen = globalData.gameClient === client;
      if (isTableOpen) showComeback(seat);
    },
    holdSeconds: 2,
  },
});
