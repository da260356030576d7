import { AppConfig } from '../../core/config/AppConfig.ts';
import { hub } from '../../hub.ts';
import { signInAgain } from '../../net/login/signInAgain.ts';
import type { BallsWon } from '../beasts/ballRules.ts';
import { changes } from '../board/changes.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common } from '../protocol/common.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { showJackpot } from '../shows/jackpot/showJackpot.ts';
import { comeBack } from './coins.ts';
import { deskNews } from './deskNews.ts';
import { endHand, keepSaved, layDown, settle, showPoints, showScores, storeWinNames } from './end.ts';
import type { ArrivalHandlers, mjClientBase } from './mjClientBase.ts';
import { handleRevivals, hearBells } from './playerBadges.ts';
import { askBanker, askForRaise, callChan, fixBanker, handleBankerRaise, showRaises } from './raises.ts';
import { restoreTable, restoreWild } from './restore.ts';
import { leaveGame, restoreSeatStates } from './seatStates.ts';
import { deal, handleReady, seatPlayers, startHand } from './start.ts';
import type { Steps } from './steps.ts';
import { beginTurns, discard, draw, offer, ready, showMeld, trustees, win } from './turns.ts';

const meld = (code: 201 | 202 | 203 | 204 | 205) => ({ change: changes[code], play: showMeld(code), holdSeconds: 2 });

/** How the plain mahjong table handles each message. Other tables define only what differs. */
export const mahjongSteps: Steps<mjClientBase> = {
  30: { play: beginTurns, holdSeconds: 0 },
  77: { play: signInAgain, holdSeconds: 0 },
  99: { play: signInAgain, holdSeconds: 0 },
  100: { play: handleReady, holdSeconds: 0 },
  101: { play: startHand, holdSeconds: 0 },
  104: { play: seatPlayers, holdSeconds: 4 },
  106: { play: fixBanker, holdSeconds: 0 },
  110: { change: changes[110], play: deal, holdSeconds: 13, ackId: 110 },
  111: { change: changes[111], play: draw, holdSeconds: 1 },
  114: { change: changes[114], play: (table, m) => table.gameDesk.play_fanLaiziAni(m), holdSeconds: 5, ackId: 114 },
  118: { change: changes[118], holdSeconds: 0 },
  200: { change: changes[200], play: discard, holdSeconds: 2, isOptimistic: true },
  201: meld(201),
  202: meld(202),
  203: meld(203),
  204: meld(204),
  205: meld(205),
  206: { change: changes[206], play: (client, message) => win(client, message), holdSeconds: 3 },
  210: { play: ready, holdSeconds: 0 },
  260: { play: callChan, holdSeconds: 2 },
  300: { change: changes[300], play: restoreWild, holdSeconds: 0 },
  301: { play: askForRaise, holdSeconds: 5 },
  302: { play: storeWinNames, holdSeconds: 0 },
  315: { play: showRaises, holdSeconds: 2 },
  320: { play: askBanker, holdSeconds: 5 },
  321: { play: handleBankerRaise, holdSeconds: 0 },
  390: { play: showHands, holdSeconds: 0 },
  401: { play: showPoints, holdSeconds: 0 },
  500: { play: offer, holdSeconds: 0 },
  501: { change: changes[501], play: layDown, holdSeconds: 5, ackId: 501 },
  502: { play: endHand, holdSeconds: 0 },
  503: { play: restoreTable, holdSeconds: 0 },
  506: { play: trustees, holdSeconds: 0 },
  [Opt_Enum_MJ.Gold_Result]: { play: settle, holdSeconds: 0 },
  13100: { play: keepSaved, holdSeconds: 0 },
  [Opt_Enum_MJ.Gold_Score]: { play: showScores, holdSeconds: 0 },
  [Opt_Enum_MJ.Reconnect_DeskInfo]: { play: restoreSeatStates, holdSeconds: 0 },
};

/** Shows the hands of the other players, in test environments. */
function showHands(_client: mjClientBase, hands: MessageOf<typeof common, 390>): void {
  if (AppConfig.ENV === 0) hub.uiManager.getUiFrm('uigameShowAiPai', (form) => form.show(hands));
}

/** Push messages of the hall that take effect at once, whatever is being shown. */
export const mahjongArrivalHandlers: ArrivalHandlers = {
  ...deskNews,
  // The last payment of a hand waits until the hands are laid down.
  [Opt_Enum_MJ.Gold_Score]: ({ data }, scores) => {
    if (scores.is_over === 1) data.currSuanfen13009 = scores;
    return scores.is_over === 1 && !data.areHandsOpen;
  },
  [Opt_Enum_MJ.Gold_Changes]: comeBack,
  [Opt_Enum_MJ.Gold_Defeat]: leaveGame,
  [Opt_Enum_MJ.JinZhongZhao_Changes]: hearBells,
  [Opt_Enum_MJ.Reborn_Changes]: handleRevivals,
  34702: ({ data }, reward) => {
    data.townRewardData = reward;
  },
  8028: (_client, jackpot) => showJackpot((form) => form.setData(jackpot)),
  45202: storeBalls,
};

/** For tables that queue the last payment like every earlier one, instead of delaying it. */
export const queuedScoreHandlers: ArrivalHandlers = {
  [Opt_Enum_MJ.Gold_Score]: ({ data }, scores) => {
    data.onPayment(scores);
    return false;
  },
};

/** Stores the balls that the hand has won for the settlement, and adds them at once if it is already open. */
function storeBalls({ data }: mjClientBase, won: BallsWon): void {
  data.ballrecordData = won;
  const settlement = hub.uiManager.get_loaded_ui('uiGamediss');
  if (settlement?.node.active) settlement.updateBallRecord();
}
