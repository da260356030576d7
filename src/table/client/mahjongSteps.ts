import { AppConfig } from '../../core/config/AppConfig.ts';
import { tableData } from '../../core/state/openTable.ts';
import type { BallsWon } from '../../core/wire/hall/beastRooms.ts';
import { hub } from '../../hub.ts';
import { signInAgain } from '../../net/login/signInAgain.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { changes, revealHands } from '../board/changes.ts';
import { common } from '../protocol/common.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { defineHandlers } from '../protocol/TableMessages.ts';
import { showJackpot } from '../shows/jackpot/showJackpot.ts';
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
import { mjDataBase } from './mjDataBase.ts';
import { handleCoinsRestored, handlePlayerOut, showToppedUpBalances } from './outOfCoins.ts';
import { handleBells, handleRevivals } from './playerBadges.ts';
import { announceChan, askBanker, askForRaise, handleBankerRaise, showRaises, storeBanker } from './raises.ts';
import { restoreTable, restoreWild } from './restore.ts';
import { restoreSeatStates, seatPlayersOnArrival } from './seatStates.ts';
import { dealTiles, handleReady, ignoreTouchesDuring, seatPlayers, startHand } from './start.ts';
import { defineSteps, type Steps } from './steps.ts';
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

const meldStep = (code: number) => ({
  change: changes[code],
  play: showMeld(code),
  holdSeconds: 2,
});

/** How the plain mahjong table handles each message. Other tables define only what differs. */
export const mahjongSteps: Steps<mjClientBase> = defineSteps(common, {
  OPT_ZHUANGCHU_PAI: { play: beginTurns, holdSeconds: 0 },
  room_77: { play: signInAgain, holdSeconds: 0 },
  room_99: { play: signInAgain, holdSeconds: 0 },
  OPT_READY: { play: handleReady, holdSeconds: 0 },
  OPT_INIT: { play: startHand, holdSeconds: 0 },
  OPT_REFLASH_SITE: { play: seatPlayers, holdSeconds: 4 },
  DING_ZHUANG: { play: storeBanker, holdSeconds: 0 },
  OPT_FA_PAI: { change: changes[common.OPT_FA_PAI], play: dealTiles, holdSeconds: 13, ackId: common.OPT_FA_PAI },
  OPT_MO_PAI: { change: changes[common.OPT_MO_PAI], play: handleDraw, holdSeconds: 1 },
  OPT_FAN_LAIZI: {
    change: changes[common.OPT_FAN_LAIZI],
    play: ({ data, gameDesk }, turnedTile) => ignoreTouchesDuring(data, gameDesk.play_fanLaiziAni(turnedTile)),
    holdSeconds: 5,
    ackId: common.OPT_FAN_LAIZI,
  },
  OPT_SHOW_LEFT: { change: changes[common.OPT_SHOW_LEFT], holdSeconds: 0 },
  OPT_CHU_PAI: { change: changes[common.OPT_CHU_PAI], play: handleDiscard, holdSeconds: 2, isOptimistic: true },
  OPT_CHI: meldStep(common.OPT_CHI),
  OPT_PENG: meldStep(common.OPT_PENG),
  OPT_MGANG: meldStep(common.OPT_MGANG),
  OPT_AGANG: meldStep(common.OPT_AGANG),
  OPT_BGANG: meldStep(common.OPT_BGANG),
  OPT_HU: { change: changes[common.OPT_HU], play: (client, message) => handleWin(client, message), holdSeconds: 3 },
  OPT_TINGDATA: { play: updateReadyHand, holdSeconds: 0 },
  CHAN: { play: announceChan, holdSeconds: 2 },
  Reconect_SELF: { change: changes[common.Reconect_SELF], play: restoreWild, holdSeconds: 0 },
  LAZHUANG_START: { play: askForRaise, holdSeconds: 5 },
  PIAOFEN: { play: storeWinNames, holdSeconds: 0 },
  LAZHUANG_END: { play: showRaises, holdSeconds: 2 },
  ZUOZHUANG_START: { play: askBanker, holdSeconds: 5 },
  ZUOZHUANG_END: { play: handleBankerRaise, holdSeconds: 0 },
  OTHER_HANDS: { play: showHands, holdSeconds: 0 },
  OPT_RESULT: { play: showPoints, holdSeconds: 0 },
  OPT_OPERLIST: { play: handleOffer, holdSeconds: 0 },
  OPT_DAOPAI: {
    change: (board, message) => revealHands(board, message, tableData(mjDataBase)),
    play: layDownHands,
    holdSeconds: 5,
    ackId: common.OPT_DAOPAI,
  },
  Opt_END: { play: handleHandEnd, holdSeconds: 0 },
  OPT_RECONECT: { play: restoreTable, holdSeconds: 0 },
  OPT_TUOGUAN: { play: updateAutoPlay, holdSeconds: 0 },
  coinHandSettled: { play: openSettlement, holdSeconds: 0 },
  lossRefunded: { play: storeInsurance, holdSeconds: 0 },
  coinsPaid: { play: showScores, holdSeconds: 0 },
  deskBalancesChanged: { play: showToppedUpBalances, holdSeconds: 0 },
  getDeskState: { play: restoreSeatStates, holdSeconds: 0 },
  // Handled in order, because the state of a restored table, which arrives first, clears the bells.
  goldenBellsChanged: { play: handleBells, holdSeconds: 0 },
});

/** Shows the hands of the other players, in test environments. */
function showHands(_client: mjClientBase, hands: MessageOf<typeof common.OTHER_HANDS>): void {
  if (AppConfig.ENV === 0) showForm('uigameShowAiPai', hands);
}

/** Functions that run as soon as a message from the hall arrives, even while earlier messages are still being shown. */
export const mahjongArrivalHandlers: ArrivalHandlers = defineHandlers(common, {
  ...deskPushHandlers,
  // The last payment of a hand is kept until the hands are laid down.
  coinsPaid: ({ data }, scores) => {
    if (scores.is_over === 1) data.currSuanfen13009 = scores;
    return scores.is_over === 1 && !data.areHandsOpen;
  },
  deskBalancesChanged: handleCoinsRestored,
  playerOutOfCoins: handlePlayerOut,
  getDeskState: seatPlayersOnArrival,
  revivalsUsed: handleRevivals,
  townItemWon: ({ data }, reward) => {
    data.townRewardData = reward;
  },
  jackpotWon: (_client, jackpot) => showJackpot((form) => form.setData(jackpot)),
  beastBallsWon: storeBalls,
});

/**
 * For tables that show the last payment of a hand in the order in which it arrives, instead of keeping it until the
 * hands are laid down.
 */
export const queuedScoreHandlers: ArrivalHandlers = defineHandlers(common, {
  coinsPaid: ({ data }, scores) => {
    data.onPayment(scores);
    return false;
  },
});

/**
 * Stores the balls (key items that open a special room) that the player has won in this hand. The settlement shows
 * them; if it is already open, they are added at once.
 */
function storeBalls({ data }: mjClientBase, ballsWon: BallsWon): void {
  data.ballrecordData = ballsWon;
  const settlement = hub.uiManager.get_loaded_ui('uiGamediss');
  if (settlement?.node.active) settlement.updateBallRecord();
}
