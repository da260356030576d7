import { AppConfig } from '../../core/config/AppConfig.ts';
import type { BallsWon } from '../../core/wire/hall/beastRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { signInAgain } from '../../net/login/signInAgain.ts';
import { changes } from '../board/changes.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common } from '../protocol/common.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { showJackpot } from '../shows/jackpot/showJackpot.ts';
import { handleCoinsRestored } from './coins.ts';
import { deskPushHandlers } from './deskNews.ts';
import {
  handleHandEnd,
  layDownHands,
  openSettlement,
  showPoints,
  showScores,
  storeInsurance,
  storeWinNames,
} from './end.ts';
import type { ArrivalHandlers, mjClientBase } from './mjClientBase.ts';
import { handleBells, handleRevivals } from './playerBadges.ts';
import { announceChan, askBanker, askForRaise, handleBankerRaise, showRaises, storeBanker } from './raises.ts';
import { restoreTable, restoreWild } from './restore.ts';
import { handlePlayerOut, restoreSeatStates } from './seatStates.ts';
import { dealTiles, handleReady, seatPlayers, startHand } from './start.ts';
import type { Steps } from './steps.ts';
import {
  beginTurns,
  handleDiscard,
  handleDraw,
  handleOffer,
  handleWin,
  showMeld,
  updateAutoPlay,
  updateReadyHand,
} from './turns.ts';

const meldStep = (code: 201 | 202 | 203 | 204 | 205) => ({
  change: changes[code],
  play: showMeld(code),
  holdSeconds: 2,
});

/** How the plain mahjong table handles each message. Other tables define only what differs. */
export const mahjongSteps: Steps<mjClientBase> = {
  30: { play: beginTurns, holdSeconds: 0 },
  77: { play: signInAgain, holdSeconds: 0 },
  99: { play: signInAgain, holdSeconds: 0 },
  100: { play: handleReady, holdSeconds: 0 },
  101: { play: startHand, holdSeconds: 0 },
  104: { play: seatPlayers, holdSeconds: 4 },
  106: { play: storeBanker, holdSeconds: 0 },
  110: { change: changes[110], play: dealTiles, holdSeconds: 13, ackId: 110 },
  111: { change: changes[111], play: handleDraw, holdSeconds: 1 },
  114: { change: changes[114], play: (table, m) => table.gameDesk.play_fanLaiziAni(m), holdSeconds: 5, ackId: 114 },
  118: { change: changes[118], holdSeconds: 0 },
  200: { change: changes[200], play: handleDiscard, holdSeconds: 2, isOptimistic: true },
  201: meldStep(201),
  202: meldStep(202),
  203: meldStep(203),
  204: meldStep(204),
  205: meldStep(205),
  206: { change: changes[206], play: (client, message) => handleWin(client, message), holdSeconds: 3 },
  210: { play: updateReadyHand, holdSeconds: 0 },
  260: { play: announceChan, holdSeconds: 2 },
  300: { change: changes[300], play: restoreWild, holdSeconds: 0 },
  301: { play: askForRaise, holdSeconds: 5 },
  302: { play: storeWinNames, holdSeconds: 0 },
  315: { play: showRaises, holdSeconds: 2 },
  320: { play: askBanker, holdSeconds: 5 },
  321: { play: handleBankerRaise, holdSeconds: 0 },
  390: { play: showHands, holdSeconds: 0 },
  401: { play: showPoints, holdSeconds: 0 },
  500: { play: handleOffer, holdSeconds: 0 },
  501: { change: changes[501], play: layDownHands, holdSeconds: 5, ackId: 501 },
  502: { play: handleHandEnd, holdSeconds: 0 },
  503: { play: restoreTable, holdSeconds: 0 },
  506: { play: updateAutoPlay, holdSeconds: 0 },
  [Opt_Enum_MJ.Gold_Result]: { play: openSettlement, holdSeconds: 0 },
  [Hall.lossRefunded.id]: { play: storeInsurance, holdSeconds: 0 },
  [Opt_Enum_MJ.Gold_Score]: { play: showScores, holdSeconds: 0 },
  [Opt_Enum_MJ.Reconnect_DeskInfo]: { play: restoreSeatStates, holdSeconds: 0 },
};

/** Shows the hands of the other players, in test environments. */
function showHands(_client: mjClientBase, hands: MessageOf<typeof common, 390>): void {
  if (AppConfig.ENV === 0) hub.uiManager.getUiFrm('uigameShowAiPai', (form) => form.show(hands));
}

/** Push messages of the hall that take effect at once, whatever is being shown. */
export const mahjongArrivalHandlers: ArrivalHandlers = {
  ...deskPushHandlers,
  // The last payment of a hand waits until the hands are laid down.
  [Opt_Enum_MJ.Gold_Score]: ({ data }, scores) => {
    if (scores.is_over === 1) data.currSuanfen13009 = scores;
    return scores.is_over === 1 && !data.areHandsOpen;
  },
  [Opt_Enum_MJ.Gold_Changes]: handleCoinsRestored,
  [Opt_Enum_MJ.Gold_Defeat]: handlePlayerOut,
  [Opt_Enum_MJ.JinZhongZhao_Changes]: handleBells,
  [Opt_Enum_MJ.Reborn_Changes]: handleRevivals,
  [Hall.townItemWon.id]: ({ data }, reward) => {
    data.townRewardData = reward;
  },
  [Hall.jackpotWon.id]: (_client, jackpot) => showJackpot((form) => form.setData(jackpot)),
  [Hall.beastBallsWon.id]: storeBalls,
};

/** For tables that queue the last payment like every earlier one, instead of delaying it. */
export const queuedScoreHandlers: ArrivalHandlers = {
  [Opt_Enum_MJ.Gold_Score]: ({ data }, scores) => {
    data.onPayment(scores);
    return false;
  },
};

/** Stores the balls that the hand has won for the settlement, and adds them at once if it is already open. */
function storeBalls({ data }: mjClientBase, ballsWon: BallsWon): void {
  data.ballrecordData = ballsWon;
  const settlement = hub.uiManager.get_loaded_ui('uiGamediss');
  if (settlement?.node.active) settlement.updateBallRecord();
}
