import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { showQuestion } from '../../net/questions.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { type Board, handOf, isHandOpen } from '../board/Board.ts';
import { tileOf } from '../board/changes.ts';
import { common } from '../protocol/common.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { clearTable } from './clearTable.ts';
import type { mjClientBase } from './mjClientBase.ts';
import type { Offer } from './offer.ts';
import { restoreTable } from './restore.ts';
import { createDeskPlayers } from './seating.ts';
import { showSideWindows } from './sideWindows.ts';
import { defineSteps, extendChange, extendStep, type Step, type Steps } from './steps.ts';
import { updateReadyHand } from './turns.ts';

const ASSISTANT_TYPE = 1;
const HAND_OVER_STATE = 60;

const leaveTable = (done?: () => void) => eventMananger.sendEvent(EventName.on_gamebf__closeroom, done);

/** Handles `room_99`: the room has ended. */
const endWatch = () => leaveTable(() => hub.UiToast.showToast('观战房间已结束'));

/** Handles `OPT_INIT`: clears everything of the previous hand. */
function beginHand(client: mjClientBase): void {
  clearTable(client);
  showSideWindows();
  eventMananger.sendEvent(EventName.on_game_desk_init);
}

/** Handles `OPT_REFLASH_SITE`: the table is shown from the seat of the player's own assistant. */
async function seatAssistants(
  client: mjClientBase,
  { deskId, playerArr }: MessageOf<typeof common.OPT_REFLASH_SITE>,
): Promise<void> {
  const players = createDeskPlayers(playerArr);
  globalData.sitDown(deskId);
  globalData.storeSeats(players, globalData.mySite);
  await Promise.allSettled(players.map((player) => loadAssistantInfo(player)));
  const areStillHere = globalData.deskPlayers === players;
  if (!areStillHere) return;

  showForm('UiGameUser');
  await client.gameDesk.setCameraSite(globalData.ownerSite);
}

/** Loads the data of a seated assistant. The name and portrait depend on the kind of assistant. */
export async function loadAssistantInfo(player: (typeof globalData.deskPlayers)[number]): Promise<void> {
  // What is already known may be out of date, because her coins change with every hand.
  const record = await hub.userManager.getUserBaseInfo({ target_user_id: player.uid, target_type: ASSISTANT_TYPE }, 0);
  const isOwnAssistant = record.master === globalData.myUid;
  if (isOwnAssistant) globalData.takeSeat(player.site);

  const { headShow = record.head, name = record.name } = D.assistant[record.assistant_id] ?? {};
  Object.assign(player, { head: headShow, nick: name });
  player.a_star = record.a_star;
  if (!globalData.isAmongFriends()) player.score = record.gold_bean;
}

type FullTable = MessageOf<typeof common.OPT_RECONECT>;

/** All players' hands as the server has sent them, by the board that was restored with them. */
const sentHands = new WeakMap<Board, FullTable['playerData']>();

/** Handles `OPT_RECONECT`: restores the table with only the watched hand visible. */
function restoreWatchedTable(client: mjClientBase, message: FullTable): void {
  const isHandOver = message.deskState >= HAND_OVER_STATE;
  if (isHandOver) showQuestion({ message: '对局已结束', ok: '确定' }, () => leaveTable());

  // The server also sends the tiles of the other hands.
  const playerData = message.playerData.map((seat) => {
    const isWatched = seat.pSite === globalData.mySite;
    return isWatched ? seat : { ...seat, showPaiArr: [] };
  });
  restoreTable(client, { ...message, daoState: 0, playerData });
  sentHands.set(client.board, message.playerData);
  globalData.sitOut();
  // If the assistant still has to choose, the server sends the offer again.
  hub.uiManager.HideFrm('UiGameOper');
  hub.uiManager.getUiFrm('UiGameMain', (form) => form.on_init());
}

/**
 * Shows the tiles of other players who have revealed their hands. Some games only report this in `Reconect_SELF`, after
 * the table was restored.
 */
function showRevealedHands(board: Board): void {
  for (const [site, { showPaiArr }] of sentHands.get(board)?.entries() ?? []) {
    const seat = board.seats[site]!;
    if (!isHandOpen(seat)) continue;

    for (const [index, tile] of handOf(seat).entries()) {
      const sentTile = showPaiArr[index];
      if (!tile.value && sentTile) Object.assign(tile, tileOf(sentTile));
    }
  }
}

/** Handles `OPT_OPERLIST`: shows the options that the assistant can choose from. */
function showOffer(_client: mjClientBase, { pSite, optArr }: Offer): void {
  if (pSite === globalData.mySite) hub.uiManager.getUiFrm('UiGameOper', (form) => form.ask_oper_select(optArr, null));
}

function updateWatchedHand(client: mjClientBase, message: MessageOf<typeof common.OPT_TINGDATA>): void {
  if (message.site === globalData.mySite) updateReadyHand(client, message);
}

/** Makes every move close the panel with the current options. */
function closeOfferOnMoves(steps: Steps<mjClientBase>): Steps<mjClientBase> {
  const newSteps: Record<number, Step> = {};
  for (const [id, step] of Object.entries(steps)) {
    const isMove = !!step.change;
    newSteps[Number(id)] = isMove ? extendStep(step, () => hub.uiManager.HideFrm('UiGameOper')) : step;
  }
  return newSteps;
}

/**
 * The steps of a table for a player who watches their assistant: everything is shown in the same way, but there is
 * nothing to decide.
 */
export function watchSteps(steps: Steps<mjClientBase>): Steps<mjClientBase> {
  return defineSteps(common, {
    ...closeOfferOnMoves(steps),
    room_99: { play: endWatch, holdSeconds: 0 },
    OPT_INIT: { play: beginHand, holdSeconds: 0 },
    OPT_REFLASH_SITE: { play: seatAssistants, holdSeconds: 4 },
    OPT_TINGDATA: { play: updateWatchedHand, holdSeconds: 0 },
    OPT_OPERLIST: { play: showOffer, holdSeconds: 0 },
    OPT_RECONECT: { play: restoreWatchedTable, holdSeconds: 0 },
    Reconect_SELF: extendChange(steps[common.Reconect_SELF], showRevealedHands),
  });
}
