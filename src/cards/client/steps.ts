import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { DeskState, deskStateOf } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { optionsOf } from '../../services/rooms/roomOptions.ts';
import { roomRow } from '../../services/rooms/roomRows.ts';
import { restoreOwnSeat, restoreSeats } from '../../table/client/restore.ts';
import { seatAndLoadPlayers, seatMissingPlayers } from '../../table/client/seating.ts';
import { restoreSharedStates, showSeatStates } from '../../table/client/seatStates.ts';
import { addTownItemToLastHand } from '../../table/coins/profit.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { ownSeat } from '../board/CardBoard.ts';
import * as changes from '../board/changes.ts';
import type { PlayMessage } from '../messages/ddzMsg.ts';
import { ddzMsg } from '../messages/ddzMsg.ts';
import { requests } from '../messages/requests.ts';
import type { CardGame } from '../rules/CardGame.ts';
import { checkOperBomb, PLAY_CODES, pokerHandType } from '../rules/patterns.ts';
import { BOMB_FLIGHT } from '../view/TableEffects.ts';
import { type CardClient, type CardStep, type CardSteps, defineCardSteps } from './CardClient.ts';
import { settle, showHandEnd, showScores } from './end.ts';
import { CallDZStep_SoundStr, playEffect, playVoice, XingPai_SoundStr } from './voices.ts';

/** Handles `OPT_INIT`: a hand starts. */
function startHand(client: CardClient): void {
  globalData.beginHand();
  Object.assign(client.data, { multiples: null, townRewardData: null, trusteeshipState: false, isCrowning: false });
  client.turn.end();

  // Hide what was shown between the hands.
  hub.activityManager.hideAllActUi();
  hub.uiManager.HideFrm('UiGameMatching');
  hub.uiManager.get_loaded_ui('UiGameUser')?.hideflg();
  hub.uiManager.get_loaded_ui('UiGameMain')?.set_tuoguanPanel(false);

  eventMananger.sendEvent(EventName.on_game_desk_init);
  void showWhoDoubled();
}

/** Shows which players have doubled the stake, at the start of each hand. */
async function showWhoDoubled(): Promise<void> {
  showSeatStates(await request(Hall.getDeskState, {}, { key: globalData.deskID }), true);
}

/** Handles `OPT_REFLASH_SITE`: the players and their seats. */
function seatPlayers(
  client: CardClient,
  { deskid, playerArr }: MessageOf<typeof ddzMsg.OPT_REFLASH_SITE>,
): Promise<boolean> {
  const areKnown = seatAndLoadPlayers(deskid, playerArr);
  client.align();
  return areKnown;
}

/**
 * Animates a seat's call or pass, and plays its voice clip. Also called if the server has called or passed for the
 * player.
 */
export function showWord(client: CardClient, { pSite }: { pSite: number }): void {
  const word = client.board.seats[pSite]?.word;
  client.gameDesk.areaOf(pSite)?.popWord();
  if (word) playVoice(pSite, CallDZStep_SoundStr(word));
}

/** Plays the voice clip for a play. `face` is the face of its first card. */
export type AnnouncePlay = (site: number, follows: boolean, code: number, face: number) => void;

const announceCards: AnnouncePlay = (site, follows, code, face) =>
  playVoice(site, XingPai_SoundStr(follows, code, face));

/**
 * Reports a wild card that stands for a joker or a nonexistent card. Only an error of the server can cause this; the
 * play is shown anyway.
 */
function reportWrongWild({ canStandFor }: CardGame, namedValues: readonly number[]): void {
  const wrongValue = canStandFor && namedValues.find((value) => value > 0 && !canStandFor(value));
  if (!wrongValue) return;
  log.error('a wild card stands for', wrongValue);
  hub.UiToast.showToast(`服务器发送了错误的hold值: ${wrongValue}`, 2);
}

const showPlay =
  (game: CardGame, announcePlay: AnnouncePlay) =>
  (client: CardClient, message: PlayMessage): void => {
    const { pSite, codeId, paiArr } = message;
    if (codeId === pokerHandType.guo) {
      showWord(client, message);
      return;
    }

    const { paiVal, paifrom: wildValue } = paiArr[0]!;
    const face = game.printedFace(wildValue > 0 ? wildValue : paiVal);
    const follows = !!client.board.seats[pSite]?.played?.follows;

    client.gameDesk.showPlay(pSite, codeId);
    announcePlay(pSite, follows, codeId, face);

    const namedValues = paiArr.map((card) => card.paifrom);
    reportWrongWild(game, namedValues);
  };

/** Returns the options of the current coin room. All games with a landlord have those of 斗地主. */
export const coinRoomOptions = () => optionsOf(1001, roomRow(globalData.goldSiteID)?.roomrule ?? []);

/** How long it takes until all bottom cards are turned up, in seconds. */
export const BOTTOM_CARDS_TURN = 0.6;

/** Delay before a spring is announced, in seconds. The result of the hand is announced first. */
export const SPRING_DELAY = 1;

/** How long it takes until players have seen why the multiplier changes, in seconds. */
function secondsUntilSeen(cause: number): number {
  if (checkOperBomb(cause)) return BOMB_FLIGHT;
  return cause === ddzMsg.BOTTOM_CARDS_TAKEN ? BOTTOM_CARDS_TURN : 0;
}

/**
 * Shows a change of the multiplier once its cause can be seen. If the cause is a player who has laid their hand open,
 * nothing is shown here, because this is announced at their seat.
 */
function showMultiplier(
  client: CardClient,
  { opt: cause, beishuChange: factor }: MessageOf<typeof ddzMsg.MULTIPLIER>,
): void {
  if (cause === requests.OPEN_HAND) return;

  const { board, gameDesk } = client;
  const isLandlord = board.landlord >= 0 && board.landlord === board.own;
  const isDoubled = isLandlord && coinRoomOptions().doublesForLandlord === 1;
  const show = () => gameDesk.showMultiplierChange(isDoubled ? 2 * factor : factor);
  if (cause === ddzMsg.SPRING) gameDesk.afterHand(SPRING_DELAY, show);
  else client.later(secondsUntilSeen(cause), show);
}

function restoreTable(client: CardClient, { deskState, operArr }: MessageOf<typeof ddzMsg.OPT_RECONECT>): void {
  const namedValues = operArr.flatMap(({ paiArr }) => paiArr.map(({ hold }) => hold));
  reportWrongWild(client.game, namedValues);

  // `deskStateOf` can't be used while a hand is running: before the first play, card tables have state numbers that it
  // takes for the end of a hand.
  const isHandRunning = deskState > 0 && !client.board.isOver;
  restoreSeats(client, isHandRunning ? DeskState.playing : deskStateOf(deskState));
}

function showTrustee(client: CardClient): void {
  const auto = ownSeat(client.board)?.auto ?? 0;
  client.data.trusteeshipState = auto > 0;
  hub.uiManager.get_loaded_ui('UiGameMain')?.set_tuoguanPanel(auto > 0, auto > 1 ? 1 : 0);
}

/** Stores and announces a spring: a shut-out by the landlord or the farmers. */
function showSpring({ board, gameDesk }: CardClient, { ChunTian: spring }: MessageOf<typeof ddzMsg.SPRING>): void {
  // After a reconnect, the server may send the spring again.
  const isAlreadyAnnounced = board.spring === spring;
  board.spring = spring;

  const name = { 1: 'chuntian', 2: 'fanchun' }[spring];
  if (!name || isAlreadyAnnounced) return;

  // The shut-out is announced after the result of the hand and before the amounts won.
  gameDesk.afterHand(SPRING_DELAY, () => {
    playEffect('eff_chuntian');
    gameDesk.effects.showWord(`cards/show-${name}`, [0, -50]);
  });
}

/** The step in which the banker takes the bottom cards. If they raise the stake, players get time to see it. */
export const bottomStep = (game: CardGame): CardStep => ({
  change: changes.moveBottomCards(game),
  play: ({ board, gameDesk }, { pSite }: MessageOf<typeof ddzMsg.BOTTOM_CARDS_TAKEN>) => {
    if (pSite === board.own) gameDesk.hand.animateNewCards();
  },
  ackId: ddzMsg.BOTTOM_CARDS_TAKEN,
  ackAfter: ({ dipai_task }: MessageOf<typeof ddzMsg.BOTTOM_CARDS_TAKEN>) => (dipai_task > 0 ? 3.5 : 1.5),
});

export const springStep: CardStep = { play: showSpring };

interface StepOptions {
  announcePlay?: AnnouncePlay;
  /** The first state of the desk in which the hand is being played, if it isn't the usual one. */
  playingState?: number;
}

/** How card tables process their messages; `dealSeconds` is how long the cards are dealt, in seconds. */
export function cardSteps(
  game: CardGame,
  dealSeconds: number,
  { announcePlay = announceCards, playingState }: StepOptions = {},
): CardSteps {
  const playStep = { change: changes.applyPlay(game), play: showPlay(game, announcePlay) };
  const playSteps: Record<number, CardStep> = {};
  for (const code of PLAY_CODES) playSteps[code] = playStep;
  const restoreBoard = changes.restore(game, playingState);

  return defineCardSteps(ddzMsg, {
    OPT_ZHUANGCHU_PAI: { change: changes.startLead },
    END_TYPE: {},
    OPT_READY: { ackId: ddzMsg.OPT_READY },
    OPT_INIT: { change: changes.resetBoard, play: startHand, ackId: ddzMsg.OPT_INIT },
    OPT_REFLASH_SITE: {
      change: (board, { playerArr }) => {
        board.own = playerArr.find(({ uid }) => uid === globalData.myUid)?.site ?? -1;
      },
      play: seatPlayers,
    },
    OPT_FA_PAI: {
      change: changes.dealCards,
      play: ({ gameDesk }) => gameDesk.deal(),
      ackId: ddzMsg.OPT_FA_PAI,
      ackAfter: dealSeconds,
    },
    TURN: { change: changes.updateTurn },
    ...playSteps,
    MULTIPLIER: { change: changes.setMultiple, play: showMultiplier },
    OPT_OPERLIST: { change: changes.storeOfferIndex },
    OPT_DAOPAI: { change: changes.endHand, play: showHandEnd },
    OPT_RECONECT: {
      change: (board, message) => {
        restoreOwnSeat(message);
        board.own = globalData.mySite;
        restoreBoard(board, message);
      },
      play: restoreTable,
    },
    OPT_TUOGUAN: { change: changes.setTrustees, play: showTrustee },
    coinHandSettled: { play: settle },
    coinsPaid: { play: showScores },
    getDeskState: {
      play: async (_client, reply) => {
        if (!successOrNull(reply)) return;
        const areStillHere = await seatMissingPlayers(reply);
        if (areStillHere) restoreSharedStates(reply);
      },
    },
    townItemWon: {
      play: ({ data }, reward) => {
        data.townRewardData = reward;
        // The settlement records the hand when it opens.
        if (hub.uiManager.getUIVisible('UiPokerDiss')) addTownItemToLastHand(reward);
      },
    },
  });
}
