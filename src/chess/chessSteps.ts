import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName } from '../core/events/EventName.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { sleep } from '../core/timers/sleep.ts';
import { Hall } from '../core/wire/hallMessages.ts';
import { hub } from '../hub.ts';
import { showPoints, showScores, storeResultTexts } from '../table/client/end.ts';
import { mahjongSteps } from '../table/client/mahjongSteps.ts';
import { restoreOwnSeat, restoreRoom } from '../table/client/restore.ts';
import { startHand } from '../table/client/start.ts';
import { defineSteps, type Steps, withChanges } from '../table/client/steps.ts';
import type { Seat } from '../table/protocol/seats.ts';
import type { MessageOf } from '../table/protocol/TableMessages.ts';
import { changes, moveOf, requestingSeat, takenBackMoves } from './ChessBoard.ts';
import type { chinaxqClient } from './chinaxqClient.ts';
import { chinaxqTools } from './chinaxqTools.ts';
import type { gameDesk_chinaxq } from './gameDesk_chinaxq.ts';
import { END_CODES, LAUNCH, messages, REFUSED, REQUESTER, RESPONDER } from './messages.ts';
import { SLIDE_SECONDS } from './PiecePictures.ts';
import { codeOf } from './position.ts';
import { restoreBoard } from './restoreBoard.ts';

/** What can be requested of the opponent. */
const REQUEST_NAMES: Record<number, string | undefined> = { [LAUNCH.regret]: '悔棋', [LAUNCH.draw]: '和棋' };
/** How long the points are shown in friend rooms, in seconds. */
const POINTS_SECONDS = 5;
/**
 * Delay before the end of a game is acknowledged, in seconds, so that players see who has won. The server waits for
 * this before it settles the game.
 */
const ACK_DELAY = 2;

const boardWindow = () => hub.uiManager.get_loaded_ui('chinaxqMain');
const tipsWindow = () => hub.uiManager.get_loaded_ui('chinaxqTips');
const deskOf = (client: chinaxqClient) => client.gameDesk as unknown as gameDesk_chinaxq;
const tipStep = (words: string) => ({ play: () => chinaxqTools.showTips(words), holdSeconds: 0 });

function startGame(client: chinaxqClient, message: MessageOf<typeof messages.OPT_INIT>): Promise<void> {
  const started = startHand(client, { ...message, playerNum: 0, players: [] });
  deskOf(client).showTable();
  return started;
}

/** Handles `SEATS_BY_DICE`: the seats in this game. */
function updateSites(_client: chinaxqClient, { playerArr }: MessageOf<typeof messages.SEATS_BY_DICE>): void {
  const siteOfUser = (uid: number) => playerArr.find((player) => player.uid === uid)?.site;
  globalData.takeSeat(siteOfUser(globalData.myUid) ?? globalData.mySite);
  for (const player of globalData.deskPlayers) player.site = siteOfUser(player.uid) ?? player.site;
  // Shows the players again, because each may have been shown in the other's place until now.
  hub.uiManager.get_loaded_ui('UiGameUser')?.reflash();
}

/**
 * Index in `chessArr` of the number for the moving piece's color. If the `paifrom` field of this entry is above 0, a
 * capture isn't announced.
 */
const COLOR_INDEX = 5;

async function playMove(client: chinaxqClient, message: MessageOf<typeof messages.MOVE>): Promise<void> {
  // On a slow connection, the player may have chosen a piece again before the server has confirmed their move.
  client.data.curSelectQiziData = null;

  const { from, to, taken: capturedPiece } = moveOf(message);
  const arrival = boardWindow()?.qiziMove(from, to);
  await sleep(1000 * SLIDE_SECONDS);
  const hasLeftTable = globalData.gameClient !== client;
  if (hasLeftTable) return;

  // The piece is being put down now.
  chinaxqTools.playerSound('move_chess');

  // If `paifrom` is above 0, the capture isn't announced.
  const isAnnounced = capturedPiece && message.chessArr[COLOR_INDEX]!.paifrom <= 0;
  if (isAnnounced) {
    chinaxqTools.playerSound('chi');
    chinaxqTools.playEffect('chi', 1);
  }

  await arrival;
}

// ---- requests between the players

/** Shows a request to the opponent, who has to answer it, and a waiting message to the player who has made it. */
function handleRequest(client: chinaxqClient, { launchType, playerArr }: MessageOf<typeof messages.REQUEST>): void {
  const ownEntry = playerArr.find(({ pSite }) => pSite === globalData.mySite);
  const requestName = REQUEST_NAMES[launchType];
  if (!ownEntry || !requestName) return;

  const { LaunchOwn: ownPart, nSecTime: answerSeconds } = ownEntry;
  if (ownPart === REQUESTER) {
    const waitingName = launchType === LAUNCH.draw ? '求和' : requestName;
    chinaxqTools.showMaskTips(`对方正在考虑是否${waitingName}，\n请稍等...`);
  }

  if (ownPart === RESPONDER) {
    const sendAnswer = (choice: number) => client.send_cmd_132(launchType, choice);
    chinaxqTools.openTips((form) => {
      // The clocks are stopped until the request has been answered, which may happen before the window opens.
      const isUnanswered = client.board.isPauseTime;
      if (isUnanswered) form.ask(`是否同意对方${requestName}？`, answerSeconds, sendAnswer);
    });
  }
}

/** Handles `REQUEST_RESULT`: closes the question, and takes back moves if that was agreed. */
async function handleAnswer(client: chinaxqClient, message: MessageOf<typeof messages.REQUEST_RESULT>): Promise<void> {
  const { launchType, choessVal: answer, playerArr } = message;
  // Nothing has been decided yet, so the question stays open.
  if (!answer) return;

  tipsWindow()?.hide();

  const isOwnRequest = requestingSeat(playerArr) === globalData.mySite;
  if (isOwnRequest && answer === REFUSED) {
    chinaxqTools.showTips(`对方拒绝${REQUEST_NAMES[launchType] ?? '和棋'}，请继续棋局`);
  }

  const takenBack = takenBackMoves(message);
  // The chosen piece may have been moved back.
  if (takenBack.length) client.data.curSelectQiziData = null;

  // Each piece moves back from the end of its move to the start. Captured pieces are put back at once, because the next
  // move to take back may be their own.
  const arrivals: (Promise<void> | undefined)[] = [];
  for (const { from, to, taken } of takenBack) {
    arrivals.push(boardWindow()?.qiziMove(to, from));
    if (taken) boardWindow()?.putBack(to, codeOf(taken));
  }

  await Promise.all(arrivals);
}

// ---- end of the game, and reconnects

/** How a game was decided, for the settlement. */
const END_TEXTS: Record<number, string | undefined> = {
  [END_CODES.resigned]: '认输',
  [END_CODES.timeOut]: '超时',
  [END_CODES.mate]: '绝杀',
  [END_CODES.noMove]: '困毙',
};
const DRAW_CODES: readonly number[] = [
  END_CODES.repeated,
  END_CODES.noCapture,
  END_CODES.noAttackers,
  END_CODES.tooLong,
];

/** A draw has no winner, even if the message names one. */
export const winnerOf = ({
  GameOverType,
  winSite,
}: Pick<MessageOf<typeof messages.Opt_END>, 'GameOverType' | 'winSite'>): Seat =>
  DRAW_CODES.includes(GameOverType) ? -1 : winSite;

/**
 * Texts for the settlement, by seat: the color and how the game ended. The latter is only shown for the player who
 * ended the game, or for both after a draw.
 */
export function resultTexts(endCode: number, winner: Seat) {
  const isDraw = winner < 0;
  const endText = isDraw ? '和棋' : END_TEXTS[endCode];
  const isEndedByLoser = endCode === END_CODES.resigned || endCode === END_CODES.timeOut;
  const loser = 1 - winner;
  const endingSeat = isEndedByLoser ? loser : winner;

  return ['红方', '黑方'].map((color, pSite) => {
    const showsEnd = endText && (isDraw || pSite === endingSeat);
    return { pSite, strContent: showsEnd ? `${color} ${endText}` : color };
  });
}

/** Handles `Opt_END`: announces how the game has ended, then shows the points or coins. */
async function endGame(client: chinaxqClient, message: MessageOf<typeof messages.Opt_END>): Promise<void> {
  const { overtype, GameOverType: endCode } = message;
  const winner = winnerOf(message);
  const { data } = client;

  tipsWindow()?.hide();
  globalData.endHand();
  client.align();

  // The settlement shows these later.
  data.huSites = winner < 0 ? [] : [winner];
  storeResultTexts(data, resultTexts(endCode, winner));

  // Shows how the game has ended, and then who has won.
  if (!overtype) chinaxqTools.showEndTips(endCode, winner);
  await sleep(1000);
  tipsWindow()?.hide();
  await announceOutcome(winner);
  hub.uiManager.HideFrm('chinaxqEffect', false);

  showSettlement(client, message);
}

function showSettlement(client: chinaxqClient, { playerArr }: MessageOf<typeof messages.Opt_END>): void {
  if (globalData.isAmongFriends()) {
    const scoreArr = playerArr.map(({ siteId: pSite, fen, changeFen: change }) => ({ pSite, fen, change, txt: '' }));
    showPoints(client, { scoreArr, showtime: POINTS_SECONDS });
    return;
  }

  // From now on, the coins are shown as soon as the hall sends them. If it has done so already, show them now.
  const { data } = client;
  data.areHandsOpen = true;
  if (data.currSuanfen13009) void showScores(client, data.currSuanfen13009);
}

/** Shows whether the player has won. A draw has no winner, and an onlooker has neither won nor lost. */
async function announceOutcome(winner: Seat): Promise<void> {
  const { mySite } = globalData;
  if (winner < 0 || mySite < 0) return;
  chinaxqTools.playEffect(winner === mySite ? 'win' : 'lose', 1);
  await sleep(1000);
}

function restoreTable(client: chinaxqClient, message: MessageOf<typeof messages.OPT_RECONECT>): void {
  const { data, board: previousBoard } = client;
  restoreOwnSeat(message);
  client.gameDesk.on_init();
  data.init();
  data.board = restoreBoard(message, previousBoard);
  restoreRoom(client, message, message.curruser);
  deskOf(client).showTable();
}

const shownSteps: Steps<chinaxqClient> = defineSteps(messages, {
  // ---- the start of a game
  OPT_READY: mahjongSteps[messages.OPT_READY]!,
  OPT_REFLASH_SITE: mahjongSteps[messages.OPT_REFLASH_SITE]!,
  OPT_INIT: { play: startGame, holdSeconds: 0 },
  SEATS_BY_DICE: { play: updateSites, ackId: messages.SEATS_BY_DICE },
  STARTING_PIECES: {
    play: ({ board }: chinaxqClient) => boardWindow()?.deal(board.allChessData),
    holdSeconds: 3,
    ackId: messages.STARTING_PIECES,
  },
  OPT_ZHUANGCHU_PAI: { play: () => eventMananger.sendEvent(EventName.on_update_desk_rank), holdSeconds: 0 },

  // ---- moves
  TURN: { play: ({ gameDesk }, { pSite }) => gameDesk.deskLight_show(pSite), holdSeconds: 0 },
  MOVE: { play: playMove, holdSeconds: 1 },
  CHECK: {
    play: () => {
      chinaxqTools.playerSound('jiangjun');
      chinaxqTools.playEffect('jiangjun', 1);
    },
    holdSeconds: 0,
  },
  REFUSED_IN_CHECK: tipStep('您可能正在被将军，请应将！'),
  REFUSED_REPETITION: tipStep('禁止着法！'),

  // ---- warnings before a draw
  REPETITION_WARNING: {
    play: (_client, { pSite }) => {
      if (pSite === globalData.mySite) chinaxqTools.showTips('当前局面已重复4回合，再次重复将判和！');
    },
    holdSeconds: 0,
  },
  MOVE_LIMIT_WARNING: {
    play: (_client, { stepNum }) => chinaxqTools.showTips(`总步数超过400步将会判和，还剩${stepNum}步`),
    holdSeconds: 0,
  },
  NO_CAPTURE_WARNING: tipStep('下个回合结束，如无吃子，将会判和！'),

  // ---- requests between the players
  REQUEST: { play: handleRequest, holdSeconds: 0 },
  REQUEST_RESULT: { play: handleAnswer, holdSeconds: 1 },

  // ---- the end of a game
  Opt_END: { play: endGame, holdSeconds: 6, ackId: messages.Opt_END, ackAfter: ACK_DELAY },
  coinHandSettled: mahjongSteps[Hall.coinHandSettled.id]!,
  coinsPaid: mahjongSteps[Hall.coinsPaid.id]!,

  // ---- reconnects
  room_77: mahjongSteps[messages.room_77]!,
  room_99: mahjongSteps[messages.room_99]!,
  OPT_RECONECT: { play: restoreTable, holdSeconds: 0 },
  getDeskState: mahjongSteps[Hall.getDeskState.id]!,
});

/** How the chess table handles each message. Those that only set the clocks have no animation. */
export const chessSteps: Steps<chinaxqClient> = withChanges(shownSteps, changes);
