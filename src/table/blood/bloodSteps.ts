import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { openForm, showForm } from '../../ui/forms/showForm.ts';
import { handOf, type SeatTiles, type Tile, tilesWith } from '../board/Board.ts';
import { handleBoardMismatch } from '../client/boardMismatch.ts';
import { mahjongSteps } from '../client/mahjongSteps.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import { ignoreTouchesDuring } from '../client/start.ts';
import { defineSteps, type Step, type Steps } from '../client/steps.ts';
import { beginTurnsWithNotice, handleWin, hideWaits, showMeld } from '../client/turns.ts';
import type { common } from '../protocol/common.ts';
import { requests } from '../protocol/requests.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import type { bloodData } from './bloodData.ts';
import { type Exchange, exchangeTiles } from './exchange.ts';
import { bloodMessages, SuitProgress } from './messages.ts';
import { paymentHoldSeconds, restorePayments, restoreStep, showPayment } from './payments.ts';
import type { TileRequest } from './UiGamexuezhuansz.ts';

const EXCHANGE_OVER = 4;
/** How a player has chosen: to give three tiles away, or to keep the hand. */
const [GIVES_TILES, KEEPS_HAND] = [1, 2];
/** After this many wins, only one player is left, and the hand is over. */
const MAX_WINNERS = 3;
/** How long winners see their win before they are offered another desk, in seconds. */
const WIN_SECONDS = 3.5;

const dataOf = ({ data }: mjClientBase) => data as bloodData;

function hideChoices(): void {
  hideWindows('UiGamexuezhuansz', 'UiGamexuezdingq', 'uiGamexuezuserflg');
}

// ---- the exchange

function askForTiles(client: mjClientBase, message: TileRequest): void {
  dataOf(client).isChoosing = true;
  showForm('UiGamexuezhuansz', message);
}

/** Records what a player has chosen. `choice` is `GIVES_TILES` or `KEEPS_HAND`, or 0 if they haven't chosen yet. */
function addChoice({ choices }: bloodData, site: Seat, choice: number): void {
  if (choice) choices.set(site, choice === KEEPS_HAND ? 'keeps hand' : 'gives tiles');
}

/** Handles `HUAN_SAN_Z_REPLY`: the tiles that a player exchanges have been chosen, by them or automatically. */
function handleChoice(
  client: mjClientBase,
  { pSite: site, isHuan: choice }: MessageOf<typeof bloodMessages.HUAN_SAN_Z_REPLY>,
): void {
  addChoice(dataOf(client), site, choice);
  client.gameDesk.putForward();

  const isOwnChoice = site === globalData.mySite;
  if (!isOwnChoice) return;
  dataOf(client).hasGiven = true;
  hub.uiManager.getUiFrm('UiGamexuezhuansz', (form) => form.endChoice());
}

/**
 * Before an exchange, puts the tiles that players give away in the middle, including those that the server chose for a
 * player. In a replay, they lie face up.
 */
function showGivenTiles(client: mjClientBase, details: Exchange): void {
  const data = dataOf(client);
  for (const site of details.siteArr) data.choices.set(site, 'gives tiles');
  // Everybody has chosen, so the panels no longer show who has.
  data.isChoosing = false;

  if ('out' in details) {
    data.recordedGifts = details.out.map((values) => values.toSorted((a, b) => a - b));
    for (const tile of details.siteArr.flatMap((site) => data.putForward(site))) tile.facing = 'up';
  } else if (details.siteArr.includes(globalData.mySite)) {
    raiseGivenTiles(data, details);
  }

  client.gameDesk.putForward();
  client.align();
}

/** Ends the choice of tiles to exchange. Those that the player has picked are no longer marked. */
function endTileChoice(data: bloodData): void {
  data.hand.picks = null;
  data.isChoosing = false;
  data.choices.clear();
}

/** Adds the tiles that the player gives away if the server hasn't sent them: those that the player has picked. */
function nameGivenTiles(data: bloodData, report: Exchange): Exchange {
  const areNamed = 'out' in report || report.chuPai1 > 0;
  if (areNamed) return report;

  const [chuPai1 = 0, chuPai2 = 0, chuPai3 = 0] = (data.hand.picks ?? []).map(({ value }) => value);
  return { ...report, chuPai1, chuPai2, chuPai3 };
}

/**
 * Handles `HUAN_SAN_Z_ANI`: shows the tiles that are exchanged, the direction in which they go, and then how they move
 * to their new owners.
 */
async function showExchange(client: mjClientBase, report: Exchange, isCurrent = () => true): Promise<void> {
  const data = dataOf(client);
  const { board } = data;

  // A player who has just reconnected receives their tiles afterwards, with the whole table.
  const hasTiles = board.seats.every((seat) => handOf(seat).length);
  if (!hasTiles) {
    endTileChoice(data);
    return;
  }

  const details = nameGivenTiles(data, report);
  showGivenTiles(client, details);
  endTileChoice(data);

  let movedTiles = new Set<Tile>();
  try {
    movedTiles = exchangeTiles(board, details, globalData.mySite);
  } catch (error) {
    // For example, the server has chosen the tiles for a slow player but hasn't sent which ones.
    handleBoardMismatch(client, error);
  }

  if (movedTiles.size) {
    await ignoreTouchesDuring(data, showWayAndMove(client, details, movedTiles, isCurrent));
  }

  hub.uiManager.HideFrm('UiGamexuezhuansz');
  // The server waits until the client has shown the exchange.
  client.sendRequest(requests.HUAN_SAN_Z_ANI, { over: 1 });
}

/** Shows in which direction tiles are exchanged, and then moves them. */
async function showWayAndMove(
  { gameDesk }: mjClientBase,
  { saiZi, siteArr }: Exchange,
  movedTiles: ReadonlySet<Tile>,
  isCurrent: () => boolean,
): Promise<void> {
  const form = await openForm('UiGamexuezhuansz');
  await form?.show_skani(saiZi, siteArr);
  if (isCurrent()) await gameDesk.exchange(movedTiles);
}

interface ExchangeState {
  changeProcess: number;
  playerData: { luanHuan: number; kouPai: number }[];
  tuijianPai1: number;
  tuijianPai2: number;
  tuijianPai3: number;
  chuPai1?: number;
  chuPai2?: number;
  chuPai3?: number;
}

type GivenTiles = Pick<ExchangeState, 'chuPai1' | 'chuPai2' | 'chuPai3'>;

/** Handles `Reconect_SELF`: restores the choice of tiles to exchange. A player who hasn't chosen yet is asked again. */
export function restoreExchange(client: mjClientBase, message: ExchangeState): void {
  const { changeProcess: progress, playerData } = message;
  const data = dataOf(client);
  const isOver = progress >= EXCHANGE_OVER;
  if (isOver) {
    data.hasGiven = true;
    return;
  }

  // Show what the players have chosen so far.
  const ownChoice = playerData[globalData.mySite]?.kouPai;
  data.hasGiven = !!ownChoice;
  beginChoice(client);
  for (const [site, { kouPai: choice }] of playerData.entries()) addChoice(data, site, choice);

  if (!ownChoice) askAgainForTiles(client, message);
  else if (ownChoice === GIVES_TILES) raiseGivenTiles(data, givenTilesOf(message));
}

/** Returns the tiles that the player gives away. Some servers send them as the recommended ones. */
function givenTilesOf(state: ExchangeState): GivenTiles {
  if (state.chuPai1) return state;
  const { tuijianPai1: chuPai1, tuijianPai2: chuPai2, tuijianPai3: chuPai3 } = state;
  return { chuPai1, chuPai2, chuPai3 };
}

/**
 * Asks a player who has reconnected to choose tiles. Does nothing in battle rooms, where the message contains no
 * recommended tiles, because the server sends a separate message that asks the player.
 */
function askAgainForTiles(client: mjClientBase, message: ExchangeState): void {
  const { playerData, tuijianPai1, tuijianPai2, tuijianPai3 } = message;
  const hasRecommendation = tuijianPai1 > 0;
  if (!hasRecommendation) return;

  const swapKinds = playerData.map(({ luanHuan: swapKind }) => swapKind);
  const recommended = [tuijianPai1, tuijianPai2, tuijianPai3].map((paiVal) => ({ paiVal }));
  askForTiles(client, { luanHuanType: swapKinds, paiArr: recommended });
}

/**
 * Marks the tiles that the player has decided to give away. They lie face down in the middle until they are exchanged.
 */
function raiseGivenTiles(data: bloodData, { chuPai1 = 0, chuPai2 = 0, chuPai3 = 0 }: GivenTiles): void {
  data.hand.picks = tilesWith(handOf(data.board.seats[globalData.mySite]!), [chuPai1, chuPai2, chuPai3]);
}

/**
 * Prepares the table for players who all choose tiles or suits at the same time. The windows for it have their own
 * countdown, so the desk's timer stops. It is nobody's turn, although a restored table highlights the banker.
 */
function beginChoice(client: mjClientBase): void {
  const data = dataOf(client);
  data.isChoosing = true;
  data.choices.clear();
  client.gameDesk.deskLight_show(-1);
  client.gameDesk.deskLeftNum.stopTimer();
}

// ---- suits given up

/** Handles `GIVEN_UP_SUITS`: asks the player for a suit to give up, or shows what the players have chosen. */
function handleSuits(
  client: mjClientBase,
  { dqProcess: progress, dqArr: choices }: MessageOf<typeof bloodMessages.GIVEN_UP_SUITS>,
): void {
  const { mySite } = globalData;
  const data = dataOf(client);
  // On a slow device, the window for exchanging tiles may still be open.
  hub.uiManager.HideFrm('UiGamexuezhuansz');

  const { seats } = client.board;
  const haveAllChosen = progress >= SuitProgress.allChosen;
  for (const [site, { dqValue: suit }] of choices.entries()) {
    // Until all have chosen, only the player's own suit is shown, even if the server already sends the others.
    const isShown = haveAllChosen || (progress === SuitProgress.chosen && site === mySite);
    if (suit && isShown) seats[site]!.givenUpSuit = suit;
  }
  // After a reconnect, this isn't set yet, and the hand appears in its final order at once.
  if (data.isChoosing) client.gameDesk.sortGivenUpSuit();

  if (haveAllChosen) {
    data.isChoosing = false;
    hub.uiManager.HideFrm('UiGamexuezdingq');
    return;
  }

  // Show who has chosen. The player's own window asks for a suit, or says that the others are still choosing.
  beginChoice(client);
  for (const [site, { dqFlag: hasChosen }] of choices.entries()) {
    if (hasChosen) data.choices.set(site, 'gives up suit');
  }

  const mustChoose = mySite >= 0 && !data.choices.has(mySite);
  hub.uiManager.getUiFrm('UiGamexuezdingq', (form) => {
    if (!form.node.active) form.show();
    if (!mustChoose) form.wait_others();
  });
}

// ---- wins

/**
 * Lays down a winner's hand: the player's own hand face up, the hand of another player face down except for the winning
 * tile.
 */
export function layDownHand(seat: SeatTiles, isOwn: boolean): void {
  for (const tile of handOf(seat)) tile.facing ??= isOwn ? 'up' : 'down';
}

/** Ends auto-play, because a player who has won has nothing left to choose. */
export function endTrusteeship(): void {
  hub.uiManager.get_loaded_ui('UiGameMain')?.close_tuoguan();
}

/**
 * Handles `OPT_HU`, a win, in games where the winner leaves the hand and the other players play on. `sign` is announced
 * instead of the usual word.
 */
export async function winAndLeave(
  client: mjClientBase,
  message: MessageOf<typeof common.OPT_HU>,
  sign?: string,
): Promise<void> {
  const { pSite: winner } = message;
  const isOwn = winner === globalData.mySite;
  // Keeps the board of this hand, because the next hand may begin before the win has been shown.
  const { board } = client;

  await handleWin(client, message, sign);
  layDownHand(board.seats[winner]!, isOwn);
  if (client.board === board) client.gameDesk.layDown(winner);

  if (!isOwn) return;

  // The player on this device has nothing left to choose in this hand.
  endTrusteeship();
  hideWaits(client);

  const { huSites: winners } = client.data;
  const doOthersPlayOn = winners.length < MAX_WINNERS;
  if (doOthersPlayOn) offerAnotherDesk(client, WIN_SECONDS);
}

/**
 * In coin rooms, shows a winner the button for moving to another desk after this many seconds, if the other players are
 * still playing.
 */
function offerAnotherDesk({ gameDesk, data }: mjClientBase, seconds: number): void {
  if (globalData.goldSiteID <= 0 || !globalData.isForCoins()) return;
  gameDesk.scheduleOnce(() => {
    const areOthersPlaying = globalData.deskStateType === DeskState.playing && !data.isOver;
    if (areOthersPlaying) showForm('uiGamexuezuserflg');
  }, seconds);
}

/** Called after a reconnect. `winners` are the players who have already won in this hand, in the order of their wins. */
export function restoreWinners(client: mjClientBase, winners: Seat[]): void {
  const { data, board } = client;
  const { mySite } = globalData;
  data.huSites = winners;
  for (const site of winners) layDownHand(board.seats[site]!, site === mySite);
  if (winners.includes(mySite)) restoreOwnWin(client);
}

/** Called after a reconnect to a hand that the player has already won. They may leave, and auto-play ends. */
function restoreOwnWin(client: mjClientBase): void {
  client.data.is_GoldFly = true;
  endTrusteeship();
  offerAnotherDesk(client, 0.5);
}

/** Step for a kong. It is shown like other melds, but with the wind and rain effect. */
const kongStep = (id: number): Step<mjClientBase> => ({
  ...mahjongSteps[id],
  play: (client, message) => {
    showForm('uiGamerain_windy', message.pSite, id);
    return showMeld(id)(client, message);
  },
});

/**
 * How the table handles the messages that only blood battles have, or that they handle differently from other mahjong
 * games.
 */
export const bloodSteps: Steps<mjClientBase> = defineSteps(bloodMessages, {
  OPT_ZHUANGCHU_PAI: { play: beginTurnsWithNotice, holdSeconds: 0 },
  OPT_MGANG: kongStep(bloodMessages.OPT_MGANG),
  OPT_AGANG: kongStep(bloodMessages.OPT_AGANG),
  OPT_BGANG: kongStep(bloodMessages.OPT_BGANG),
  HUAN_SAN_Z_ANI: { play: showExchange, holdSeconds: 6 },
  HUAN_SAN_Z: { play: askForTiles, holdSeconds: 0 },
  HUAN_SAN_Z_REPLY: { play: handleChoice, holdSeconds: 0 },
  GIVEN_UP_SUITS: { play: handleSuits, holdSeconds: 0 },
  OPT_DAOPAI: {
    ...mahjongSteps[bloodMessages.OPT_DAOPAI],
    play: (client, message) => {
      hideChoices();
      // All wins have been shown during the hand, so the last winner isn't shown again before the others.
      client.data.hasShownWins = true;
      return mahjongSteps[bloodMessages.OPT_DAOPAI]!.play!(client, message);
    },
  },
  OPT_RECONECT: restoreStep,
  coinsPaid: { play: showPayment, holdSeconds: paymentHoldSeconds },
  getDeskState: { play: restorePayments, holdSeconds: 0 },
});
