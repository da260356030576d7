import { eventMananger } from '../../core/events/EventMananger.ts';
import { GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { hub } from '../../hub.ts';
import { mahjongSteps } from '../../table/client/mahjongSteps.ts';
import { extendStep, type Steps } from '../../table/client/steps.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { BattleModel } from '../model/BattleModel.ts';
import { GameModel } from '../model/GameModel.ts';
import { battleConnection } from '../net/BattleConnection.ts';
import type { BattleClient } from '../table/BattleClient.ts';
import type { TableMessage } from '../table/tableMessages.ts';

/**
 * How long a player who has run out of coins may take to buy some, in seconds. Used if the server sends no deadline.
 */
const RECHARGE_SECONDS = 55;

/** Translates the server's messages about cards and about players who run out of coins into steps for the table. */
export const offerTranslators: Record<string, (model: BattleModel, message: any) => TableMessage[]> = {
  S2c_p_redouble: (model, { result, pid, rType }) => cardMessages(model, 568, 'redouble', pid, result ? rType : 0),
  S2c_p_max: (model, { result, pid, uType }) => cardMessages(model, 569, 'upperlimit', pid, result ? uType : 0),
  S2c_Need_recharge: (model, { pids, time }) => [
    [
      199,
      {
        seats: pids.map((id: number) => model.seatOf(id)),
        until: time || battleConnection.serverTime + RECHARGE_SECONDS,
      },
    ],
  ],
  S2c_Gamer_end_game: (model, { p_id }) => [[194, { seat: model.seatOf(p_id) }]],
  S2c_Gamer_charge_complete: (model, { p_id }) => [[195, { seat: model.seatOf(p_id) }]],
  S2c_Game_coin: (model, { all_player_gold }) => {
    for (const player of model.players) {
      player.gold = all_player_gold.find(({ id }: any) => id === player.id)?.gold ?? player.gold;
    }
    return [[181, model.players.map(({ uid, gold: cur_score }) => ({ uid, cur_score }))]];
  },
};

/** `code` 0 means that the server rejected the card. Only its owner is notified, so that they can choose again. */
function cardMessages(
  model: BattleModel,
  id: number,
  field: 'redouble' | 'upperlimit',
  pid: number,
  code: number,
): TableMessage[] {
  const seat = model.seatOf(pid);
  if (code) model.players[seat]![field] = code;
  else if (seat >= 0 && seat !== model.own) return [];
  return [[id, { seat, code }]];
}

const CARD_WINDOWS = ['uigamebgbjgjiabei', 'uigamebgbjgjiafan'] as const;
/** Closes the windows for choosing a card, which also show the other players' cards. */
export const hideCardWindows = (): void => {
  for (const name of CARD_WINDOWS) hub.uiManager.HideFrm(name, false);
};

/** `cardChoiceStep` lets the player choose a card; `chosenCardStep` displays the card that a player has chosen. */
const cardChoiceStep = (name: (typeof CARD_WINDOWS)[number]) => ({
  play: (_client: BattleClient, { until }: { until: number }) => {
    hub.uiManager.getUiFrm(name, (form) => form.show(until));
  },
  holdSeconds: 0,
});
const chosenCardStep = (name: (typeof CARD_WINDOWS)[number]) => ({
  play: (_client: BattleClient, { seat, code }: { seat: Seat; code: number }) => {
    hub.uiManager.getUiFrm(name, (form) => {
      if (code) form.showUser(mjTools.site_2_index(seat), code);
      else form.refused();
    });
  },
  holdSeconds: 0,
});

const showTip = (seat: Seat, ...details: [kind: number, seconds?: number]) =>
  hub.uiManager.getUiFrm('uiGamegoldflytip', (form) => form.show(seat, ...details));
const showSign = (seat: Seat, isOut: boolean, name?: string) =>
  hub.uiManager.getUiFrm('uiGameGoldFlyAni', (form) => {
    form.show();
    form.show_Ani(seat, isOut, name);
  });
const isOwnSeat = (seat: Seat) => seat === globalData.mySite;

/** Clearing `ruinEnds` also ensures that an offer which is still loading is ignored. */
function endRuin(): void {
  GameModel.battleData.ruinEnds = 0;
  hub.uiManager.HideFrm('uiGamebgbjgpochangift');
}

/**
 * Steps for the cards chosen before the first discard, and for players who run out of coins and then give up or return.
 */
export const offerSteps: Steps<any> = {
  30: extendStep(mahjongSteps[30], hideCardWindows),
  566: cardChoiceStep('uigamebgbjgjiabei'),
  567: cardChoiceStep('uigamebgbjgjiafan'),
  568: chosenCardStep('uigamebgbjgjiabei'),
  569: chosenCardStep('uigamebgbjgjiafan'),

  181: { play: (_client, balances) => eventMananger.sendEvent(GmeventName.g_goldPiaofenEnd, balances), holdSeconds: 0 },

  // Players who have run out of coins get an offer to buy some, while the others see a countdown. No turn timer runs
  // meanwhile.
  199: {
    play: ({ gameDesk }, { seats, until }: { seats: readonly Seat[]; until: number }) => {
      const { battleData } = GameModel;
      gameDesk.deskLeftNum.stopTimer();
      for (const seat of seats) {
        showSign(seat, true);
        if (isOwnSeat(seat)) {
          battleData.ruinEnds = until;
          battleData.sendEventCondition('comeout_back_newplayer');
        } else showTip(seat, 0, battleConnection.secondsUntil(until));
      }
    },
    holdSeconds: 0,
  },
  194: {
    play: (client: BattleClient, { seat }: { seat: Seat }) => {
      showTip(seat, 1);
      if (!isOwnSeat(seat)) return;
      endRuin();
      client.battleFlow.handleEvent('gaveUp');
    },
    holdSeconds: 0,
  },
  195: {
    play: async (client, { seat }: { seat: Seat }) => {
      hub.uiManager.getUiFrm('uiGamegoldflytip', (form) => form.hide_tips(seat));
      if (isOwnSeat(seat)) endRuin();
      await sleep(500);
      // Wait while the window with the purchased items covers the table.
      while (isOwnSeat(seat) && hub.uiManager.getUIVisible('uiPropRewards_Pelm')) await sleep(200);
      if (globalData.gameClient === client) showSign(seat, false, 'chongchujianghu');
    },
    holdSeconds: 2,
  },
};
