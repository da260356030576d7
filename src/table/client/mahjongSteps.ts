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
import { endHand, keepNames, keepSaved, layDown, settle, showPoints, showScores } from './end.ts';
import type { Arrivals, mjClientBase } from './mjClientBase.ts';
import { hearBells, hearRevivals } from './playerBadges.ts';
import { askBanker, askForRaise, callChan, fixBanker, hearBanker, showRaises } from './raises.ts';
import { restoreTable, restoreWild } from './restore.ts';
import { leaveGame, restoreSeatStates } from './seatStates.ts';
import { deal, hearReady, seatPlayers, startHand } from './start.ts';
import type { Steps } from './steps.ts';
import { beginTurns, claim, discard, draw, offer, ready, trustees, win } from './turns.ts';

const meld = (code: 201 | 202 | 203 | 204 | 205) => ({ change: changes[code], play: claim(code), hold: 2 });

/** How the plain mahjong table handles each message. Other tables define only what differs. */
export const mahjongSteps: Steps<mjClientBase> = {
  30: { play: beginTurns, hold: 0 },
  77: { play: signInAgain, hold: 0 },
  99: { play: signInAgain, hold: 0 },
  100: { play: hearReady, hold: 0 },
  101: { play: startHand, hold: 0 },
  104: { play: seatPlayers, hold: 4 },
  106: { play: fixBanker, hold: 0 },
  110: { change: changes[110], play: deal, hold: 13, ack: 110 },
  111: { change: changes[111], play: draw, hold: 1 },
  114: { change: changes[114], play: (table, m) => table.gameDesk.play_fanLaiziAni(m), hold: 5, ack: 114 },
  118: { change: changes[118], hold: 0 },
  200: { change: changes[200], play: discard, hold: 2, isEarly: true },
  201: meld(201),
  202: meld(202),
  203: meld(203),
  204: meld(204),
  205: meld(205),
  206: { change: changes[206], play: (client, message) => win(client, message), hold: 3 },
  210: { play: ready, hold: 0 },
  260: { play: callChan, hold: 2 },
  300: { change: changes[300], play: restoreWild, hold: 0 },
  301: { play: askForRaise, hold: 5 },
  302: { play: keepNames, hold: 0 },
  315: { play: showRaises, hold: 2 },
  320: { play: askBanker, hold: 5 },
  321: { play: hearBanker, hold: 0 },
  390: { play: showHands, hold: 0 },
  401: { play: showPoints, hold: 0 },
  500: { play: offer, hold: 0 },
  501: { change: changes[501], play: layDown, hold: 5, ack: 501 },
  502: { play: endHand, hold: 0 },
  503: { play: restoreTable, hold: 0 },
  506: { play: trustees, hold: 0 },
  [Opt_Enum_MJ.Gold_Result]: { play: settle, hold: 0 },
  13100: { play: keepSaved, hold: 0 },
  [Opt_Enum_MJ.Gold_Score]: { play: showScores, hold: 0 },
  [Opt_Enum_MJ.Reconnect_DeskInfo]: { play: restoreSeatStates, hold: 0 },
};

/** Shows the hands of the other players, in test environments. */
function showHands(_client: mjClientBase, hands: MessageOf<typeof common, 390>): void {
  if (AppConfig.ENV === 0) hub.uiManager.getUiFrm('uigameShowAiPai', (form) => form.show(hands));
}

/** Push messages of the hall that take effect at once, whatever is being shown. */
export const mahjongArrivals: Arrivals = {
  ...deskNews,
  // The last payment of a hand waits until the hands are laid down.
  [Opt_Enum_MJ.Gold_Score]: ({ data }, scores) => {
    if (scores.is_over === 1) data.currSuanfen13009 = scores;
    return scores.is_over === 1 && !data.areHandsOpen;
  },
  [Opt_Enum_MJ.Gold_Changes]: comeBack,
  [Opt_Enum_MJ.Gold_Defeat]: leaveGame,
  [Opt_Enum_MJ.JinZhongZhao_Changes]: hearBells,
  [Opt_Enum_MJ.Reborn_Changes]: hearRevivals,
  34702: ({ data }, reward) => {
    data.townRewardData = reward;
  },
  8028: (_client, jackpot) => showJackpot((form) => form.setData(jackpot)),
  45202: hearBalls,
};

/** For tables that queue the last payment like every earlier one, instead of delaying it. */
export const scoresInTurn: Arrivals = {
  [Opt_Enum_MJ.Gold_Score]: ({ data }, scores) => {
    data.hearPayment(scores);
    return false;
  },
};

/** Stores the balls that the hand has won for the settlement, and adds them at once if it is already open. */
function hearBalls({ data }: mjClientBase, won: BallsWon): void {
  data.ballrecordData = won;
  const settlement = hub.uiManager.get_loaded_ui('uiGamediss');
  if (settlement?.node.active) settlement.updateBallRecord();
}
