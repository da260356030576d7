import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { me } from '../../services/player/me.ts';
import { handOf, tilesWith } from '../../table/board/Board.ts';
import { changes } from '../../table/board/changes.ts';
import { mahjongSteps } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { showSideWindows } from '../../table/client/sideWindows.ts';
import { closeOldWindows } from '../../table/client/start.ts';
import { defineSteps, extendStep, type Step, type Steps } from '../../table/client/steps.ts';
import { handleWin, showWin } from '../../table/client/turns.ts';
import { coverWinners, flowSteps } from '../../table/flow/flowSteps.ts';
import { mjTools } from '../../table/mjTools.ts';
import { common } from '../../table/protocol/common.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { openForm, showAndSetUp, showForm } from '../../ui/forms/showForm.ts';
import type { BattleModel } from '../model/BattleModel.ts';
import { GameModel } from '../model/GameModel.ts';
import { battleConnection } from '../net/BattleConnection.ts';
import { hideCardWindows, offerSteps } from '../offers/offerSteps.ts';
import type { BattleClient } from './BattleClient.ts';
import type { battleData } from './battleData.ts';
import { crazyChanges, type Win } from './crazyHours.ts';
import { battle } from './messages.ts';
import type { BattleScores } from './payments.ts';
import { showReady } from './ready.ts';
import { LARGE_SECONDS, screenFillingFan } from './screenFillingFan.ts';
import { SUIT_CHOICE } from './tableMessages.ts';

/**
 * Stores the players' names, portraits and coins. The player's own name and portrait come from the hall, the others'
 * from the battle rooms.
 */
function storePlayers(_client: mjClientBase, { players, own }: Pick<BattleModel, 'players' | 'own'>): void {
  const user = me();
  const seats = players.map(({ uid, gold: score, nick, head }, site) => {
    if (site === own) return { uid, site, score, nick: user.name, head: user.head };
    return { uid, site, score, nick, head };
  });

  globalData.storeSeats(seats, own);
  showAndSetUp('UiGameUser', (form) => {
    // Also clears the offline marks left from the previous table.
    for (const { uid, hasLeft } of players) form.updateGoldGameOffline(uid, !hasLeft);
  });
  void loadBadges(players);
}

/** Shows the players' VIP levels and portrait frames, which only the hall's server knows. */
async function loadBadges(players: BattleModel['players']): Promise<void> {
  const hallUsers = players.filter(({ uid }) => uid > 0);
  await Promise.all(hallUsers.map(({ uid }) => hub.userManager.getUserBaseInfo({ target_user_id: uid })));
  hub.uiManager.get_loaded_ui('UiGameUser')?.reflash();
}

function startHand({ offer, data, gameDesk }: mjClientBase): void {
  offer.close();
  globalData.beginHand();
  globalData.store({ pNumMax: globalData.deskPlayers.length });
  data.init(globalData.pNumMax);
  gameDesk.on_init();
  closeOldWindows();

  hub.uiManager.HideFrm('UiGameMatching');
  showSideWindows();
  showForm('uigameStartAction');
}

interface Result {
  bills: readonly { pid: number; win_gold: number }[];
}

/** Ends the hand, and opens the settlement unless the player has already gone on. */
function endHand({ offer, model, battleFlow }: BattleClient, result: Result): void {
  offer.close();
  model.result = null;
  hideWindows('uigamebgbjgBtns', 'uiGamegoldflytip');

  const isResultWanted = battleFlow.endHand();
  if (!isResultWanted) return;

  const bills = result.bills.flatMap(({ pid, win_gold: score }) => {
    const site = model.seatOf(pid);
    const player = model.players[site];
    // The server may also list players who aren't at this table.
    return player ? { site, score, gold: player.gold } : [];
  });

  // The server may have one offer for the winners and another for everybody else.
  const hasWon = bills.some(({ site, score }) => site === model.own && score > 0);
  const offerName = hasWon ? 'winner_takes_all' : 'lose_back_newplayer';
  const requestOffer = () => GameModel.battleData.sendEventCondition(offerName);
  showForm('uiGamebgbjgdiss', bills, requestOffer);
}

interface Announcement {
  sites: readonly Seat[];
  words: string;
  seconds: number;
}

/** Shows an announcement at the seats of some players. */
async function announce(_client: mjClientBase, { sites, words, seconds }: Announcement): Promise<void> {
  const scoreWindow = await hub.uiManager.getUiFrmPromise('uigamebgbjggoldscore');
  // Reopening the window removes the coins of an earlier payment. They stay if the announcement has no time of its own.
  if (seconds || !scoreWindow?.node.active) scoreWindow?.show();
  for (const site of sites) void scoreWindow?.showHuName(mjTools.site_2_index(site), words);
  await sleep(1000 * seconds);
}

/** Removes the turn marker and stops the timer. */
function hideTurnMarker({ gameDesk }: mjClientBase): void {
  gameDesk.deskLight_show(-1);
  gameDesk.deskLeftNum.stopTimer();
}

async function beginCrazyHours(client: mjClientBase): Promise<void> {
  client.offer.close();
  hideTurnMarker(client);
  const form = await openForm('uigamebgbjgJssk');
  await form?.play_ani();
}

function discardTogether(client: mjClientBase): Promise<void> {
  // After a reconnect the turn marker may still be shown.
  hideTurnMarker(client);
  return client.gameDesk.ask_oper_chupai_fksk();
}

/** Announces each winner once, even if they win several times in this round. */
async function winTogether(client: mjClientBase, { wins }: { wins: readonly Win[] }): Promise<void> {
  const { board, gameDesk } = client;
  const winners = new Set(wins.map(({ site }) => site));

  const showWinsOf = (pSite: Seat) => {
    const winsOfSeat = wins.filter(({ site }) => site === pSite);
    // All of these tiles come from the discards, even those that the winner has drawn.
    const paiArr = winsOfSeat.map(({ value: paiVal }) => ({ paiVal, paiflg: 0, paiOwner: -1 }));
    const message = { pSite, flgReconn: 0, paiNum: paiArr.length, paiArr };
    // As after a single win, the device vibrates only for the player's own.
    const show = pSite === globalData.mySite ? handleWin : showWin;
    return show(client, message, undefined, () => coverWinners(board));
  };
  await Promise.all([...winners].map(showWinsOf));

  // The coins appear where the win signs are shown, so keep those visible for a moment.
  if (wins.length) await gameDesk.wait(0.3);
}

/** How long the coins of a payment are shown before the next step, in seconds. */
const PAYMENT_SECONDS = 1;

/** The coins appear after the name of a win that fills the screen, so the next step waits for both. */
function paymentHoldSeconds(scores: HandScores): number {
  return PAYMENT_SECONDS + (screenFillingFan(scores as BattleScores) ? LARGE_SECONDS : 0);
}

const WIN_STEP = flowSteps[battle.OPT_HU]!;

/**
 * Shows several wins on one discard together. One after another, they would delay the hand and look like wins on
 * different tiles.
 */
const sharedWinStep: Step<mjClientBase, { wins: readonly object[] }> = {
  ...WIN_STEP,
  change: (board, { wins }) => {
    for (const win of wins) WIN_STEP.change!(board, win);
  },
  play: (client, { wins }) => Promise.all(wins.map((win) => WIN_STEP.play!(client, win))),
};

/** Restores the list of payments made before the player reconnected. */
function restorePayments(data: battleData, payments: readonly { scores: readonly number[]; text: string }[]): void {
  data.Score_details = [];
  for (const { scores, text } of payments) data.analysis_Details(scores, text);
}

/** Sets the time limit for a choice before the first discard: tiles to exchange, a suit to give up, or a bonus card. */
function beginChoice(client: mjClientBase, { until, isForAll }: { until: number; isForAll: boolean }): void {
  const { data } = client;
  // On some servers, players choose bonus cards before tiles are exchanged, so the windows for the bonus cards may
  // still be open.
  hideCardWindows();
  data.currThinkTime = Math.max(1, battleConnection.secondsUntil(until));
  (data as battleData).isChoosing = isForAll;
  hideTurnMarker(client);
}

/** Extends a step so that it also ends the choice once all players have chosen. */
const choiceEndStep = (id: number) =>
  extendStep<mjClientBase>(flowSteps[id], ({ data }, { dqProcess = SUIT_CHOICE.revealed }) => {
    if (dqProcess >= SUIT_CHOICE.revealed) (data as battleData).isChoosing = false;
  });

/** The server may have chosen other tiles than those that the player has picked, if they were too slow. */
const tilesChosenStep = extendStep<mjClientBase>(
  flowSteps[battle.HUAN_SAN_Z_REPLY],
  ({ data, board }, { givenTiles }) => {
    if (givenTiles.length) data.hand.picks = tilesWith(handOf(board.seats[globalData.mySite]!), givenTiles);
  },
);

const SUIT_CHOICE_STEP = choiceEndStep(battle.GIVEN_UP_SUITS);

/**
 * Shows the suits that the players have given up. When they are revealed, all signs appear together and move to the
 * seats; after a reconnect they are already there.
 */
const showSuitsStep: Step<mjClientBase> = {
  ...SUIT_CHOICE_STEP,
  play: (client, message) => {
    const data = client.data as battleData;
    const wasChoosing = data.isChoosing;
    SUIT_CHOICE_STEP.play!(client, message);

    const areSuitsRevealed = wasChoosing && !data.isChoosing;
    if (!areSuitsRevealed) return;

    client.align();
    hub.uiManager.get_loaded_ui('UiGameUser')?.flySignsToPanels();
  },
};

/** The server's time limit runs while earlier steps are still being shown, so the player has less time left. */
const offerMovesStep = extendStep<mjClientBase>(mahjongSteps[battle.OPT_OPERLIST], ({ data }, { until }) => {
  const secondsLeft = Math.ceil((until - clock.now()) / 1000);
  data.currThinkTime = Math.max(1, secondsLeft);
});

/** Steps of the battle rooms. They override those of the blood battle in which winners play on. */
export const battleSteps: Steps<any> = defineSteps(battle, {
  ...offerSteps,
  OPT_INIT: { play: startHand, holdSeconds: 0 },
  OPT_REFLASH_SITE: { play: storePlayers, holdSeconds: 0 },
  // The players choose tiles to exchange next, so it isn't the banker's turn yet.
  FIRST_DRAW: {
    change: changes[battle.OPT_MO_PAI],
    play: ({ gameDesk }, message) => gameDesk.on_oper_qipai(message),
    holdSeconds: 1,
  },
  HAND_RESULT: { play: endHand, holdSeconds: 0 },
  CHOICE_STARTED: { play: beginChoice, holdSeconds: 0 },
  OPT_TINGDATA: { play: showReady, holdSeconds: 0 },
  HUAN_SAN_Z_REPLY: tilesChosenStep,
  HUAN_SAN_Z_ANI: choiceEndStep(battle.HUAN_SAN_Z_ANI),
  GIVEN_UP_SUITS: showSuitsStep,
  PLAYER_LEFT: {
    play: (_client, { uid }) => hub.uiManager.get_loaded_ui('UiGameUser')?.updateGoldGameOffline(uid, false),
    holdSeconds: 0,
  },
  [common.OPT_OPERLIST]: offerMovesStep,
  CRAZY_WINS: { change: crazyChanges[battle.CRAZY_WINS], play: winTogether, holdSeconds: 3 },
  CRAZY_HOURS_STARTED: { play: beginCrazyHours, holdSeconds: 2.25 },
  CRAZY_DRAWS: { change: crazyChanges[battle.CRAZY_DRAWS], play: discardTogether, holdSeconds: 1 },
  OPT_DAOPAI: { ...flowSteps[battle.OPT_DAOPAI], holdSeconds: 1.5 },
  // The next step may be another payment, or show something in the same place. The server also pauses after payments, so
  // this doesn't delay the hand.
  coinsPaid: { ...flowSteps[Hall.coinsPaid.id], holdSeconds: paymentHoldSeconds },
  // Does nothing, because the hall's server doesn't know the state of a table in the battle rooms.
  getDeskState: {},
  SHARED_WIN: sharedWinStep,
  ANNOUNCEMENT: { play: announce, holdSeconds: ({ seconds }) => seconds },
  PAYMENT_HISTORY: { play: ({ data }, { payments }) => restorePayments(data as battleData, payments), holdSeconds: 0 },
});
