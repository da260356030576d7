import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { BfStatus } from '../../core/state/BfStatus.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { ChatType } from '../../core/wire/hall/coinRooms.ts';
import type { FriendRoomResult } from '../../core/wire/hall/friendsRooms.ts';
import type { HallContent } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';
import { handleChat } from '../chat/showChat.ts';
import type { ArrivalHandlers, mjClientBase } from '../client/mjClientBase.ts';
import { hideSideWindows } from '../client/sideWindows.ts';
import { defineSteps, extendStep, type Steps } from '../client/steps.ts';
import { closeProfile } from '../players/playerProfile.ts';
import { ReadyState } from '../protocol/codes.ts';
import { common } from '../protocol/common.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { defineHandlers } from '../protocol/TableMessages.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    on_gamebf_voted_out: [];
  }
}

declare module '../client/mjDataBase.ts' {
  interface mjDataBase {
    /** By player, the scores for all hands of the friend room so far, in hundredths of a point. */
    recordData?: { list: { user_id: number; score: number[] }[] };
  }
}

const UNITS_PER_POINT = 100;
/** Delay between the end of a hand and the offer to start the next one, in seconds. */
const OFFER_DELAY = 1;
/** Value of `state` in `closingVoteEnded` if the players have closed the room. */
const DISMISSED_STATE = 2;
/** Values of `deskState` on a restored table: `BEFORE_FIRST_HAND`, and `AFTER_HAND` or more when a hand has ended. */
const [BEFORE_FIRST_HAND, AFTER_HAND] = [0, 60];

/** Extends the steps of a table for friend rooms, which have a bar with more buttons, and points instead of coins. */
export const friendsSteps = (steps: Steps<mjClientBase>): Steps<mjClientBase> =>
  defineSteps(common, {
    ...steps,
    OPT_READY: extendStep(steps[common.OPT_READY], markReady),
    OPT_INIT: extendStep(steps[common.OPT_INIT], beginHand),
    OPT_REFLASH_SITE: extendStep(steps[common.OPT_REFLASH_SITE], closeWaitingRoom),
    Opt_END: extendStep(steps[common.Opt_END], (client: mjClientBase) => scheduleNextHand(client)),
    OPT_RECONECT: extendStep(steps[common.OPT_RECONECT], restoreRoom),
    friendRoomSettled: { play: showResult, holdSeconds: 0 },
  });

/** Marks a player who is ready for the next hand. */
function markReady({ gameDesk }: mjClientBase, { pSite: site, ready }: MessageOf<typeof common.OPT_READY>): void {
  if (ready !== ReadyState.ready) return;

  hub.uiManager.getUiFrm('uibfRoomInfo', (bar) => bar.set_oneready(site));
  // After a reconnect, the restored table offers the next hand even if the player has already accepted it.
  if (site === globalData.mySite) cancelNextHandOffer(gameDesk);
}

function beginHand(client: mjClientBase, { currJu: handNumber }: MessageOf<typeof common.OPT_INIT>): void {
  // Closes questions that were asked before the hand, because they are out of date.
  hub.uiManager.HideFrm('UiHallTip');
  showRoomBar(client, handNumber);
}

/** Restores the players' points and the buttons of the friend room after a reconnect. */
function restoreRoom(client: mjClientBase, message: MessageOf<typeof common.OPT_RECONECT>): void {
  const { currJu: handNumber, maxJu: handCount, playerData, deskState } = message;
  if (playerData) storePoints(playerData.map(({ jifen: points }) => points));
  else void fetchPoints();

  showRoomBar(client, handNumber);

  // Nothing else shows the player that the next hand is waiting for them.
  const isBetweenHands = deskState >= AFTER_HAND && handNumber < handCount;
  const isNextHandWaiting = deskState === BEFORE_FIRST_HAND || isBetweenHands;
  if (isNextHandWaiting) offerNextHand();
}

/** Stores the players' points. `points` contains them by seat, in hundredths. */
function storePoints(points: readonly number[]): void {
  for (const player of globalData.deskPlayers) player.score = (points[player.site] ?? 0) / UNITS_PER_POINT;
}

/** Fetches the players' points from the room, because not every table sends them. */
async function fetchPoints(): Promise<void> {
  const room = await hub.stateRoomService.getPlayerInfo({ bf_id: globalData.bfID });
  if (!room) return;

  for (const player of globalData.deskPlayers) {
    const seat = room.room_user.find(({ uid }) => uid === player.uid);
    player.score = (seat?.score ?? 0) / UNITS_PER_POINT;
  }

  hub.uiManager.get_loaded_ui('UiGameUser')?.reflash();
}

/** Closes the waiting room, and the windows that players can open from there. */
function closeWaitingRoom(): void {
  hideWindows('uiGameIndesk', 'UiBfFriendList', 'UiGameUserInfo');
}

/** Shows the friend room's bar with the buttons for a running hand. Closes windows from before the hand. */
function showRoomBar({ gameDesk }: mjClientBase, handNumber: number): void {
  gameDesk.unschedule(offerNextHand);
  closeWaitingRoom();
  hub.uiManager.HideFrm('uigamescore');

  // After a reconnect, the hand may be restored before the data of its room has loaded.
  const { flg_emo: chatFlag, flg_gps: positionsFlag } = hub.stateRoomManger.returnBFdata() ?? {};
  showAndSetUp('uibfRoomInfo', (bar) => {
    bar.removeHandParts();
    bar.setFaceActive(chatFlag === 1);
    bar.setgpsActive(positionsFlag === 1);
    bar.SetbtnRecordActive(handNumber > 1);
  });
}

/**
 * Offers the next hand after this many seconds, if there is one. Calling it again postpones the offer, even if it is
 * already shown.
 */
export function scheduleNextHand({ gameDesk, data }: mjClientBase, seconds = OFFER_DELAY): void {
  cancelNextHandOffer(gameDesk);
  const hasNextHand = data.currJu < data.maxJu && globalData.bfStatus !== BfStatus.over;
  if (hasNextHand) gameDesk.scheduleOnce(offerNextHand, seconds);
}

/** Shows the button for the next hand, with a countdown until that begins automatically. */
function offerNextHand(): void {
  showAndSetUp('uibfRoomInfo', (bar) => {
    bar.SetNextBtnActive(true);
    bar.setUpdateTime();
  });
}

/** Handles `friendRoomSettled`: the room has ended, after at least one hand. */
function showResult({ gameDesk }: mjClientBase, result: FriendRoomResult): void {
  globalData.endFriendRoom();
  // A vote can end the room during a hand. Without this, a player who reconnects would be taken away from the result.
  globalData.endHand();
  cancelNextHandOffer(gameDesk);
  hideRoomControls();

  // The players can end the room before the last hand.
  const { jushu: playedHands, max_jushu: maxHands } = result;
  const isVotedOut = playedHands < maxHands;
  if (isVotedOut) {
    hideSideWindows();
    eventMananger.sendEvent(EventName.on_gamebf_voted_out);
  }

  showAndSetUp(
    'uibfresult',
    (form) => {
      // After a vote, there is no last hand to look at, so the result opens at once.
      if (isVotedOut) form.showResult();
      else form.setbtn_showrecord(true);
    },
    result,
  );
}

/** Closes the windows and hides the buttons that players only need while the friend room is running. */
function hideRoomControls(): void {
  closeProfile();
  hideWindows('uiBfdismiss', 'uibfgpsinfo');
  // The menu would overlap the button that opens the result.
  void hub.uiManager.get_loaded_ui('UiGameMain')?.set_menuVisible(false);
}

/** Hides the button for the next hand, or keeps it from being shown soon. */
function cancelNextHandOffer(gameDesk: mjClientBase['gameDesk']): void {
  gameDesk.unschedule(offerNextHand);
  hub.uiManager.getUiFrm('uibfRoomInfo', (bar) => {
    bar.setcloseTime();
    bar.SetNextBtnActive(false);
  });
}

/** Handles the end of a vote on closing the room. If the room has been closed, the player leaves the table. */
function endVote({ data }: mjClientBase, { state }: HallContent<'closingVoteEnded'>): void {
  hub.uiManager.HideFrm('uiBfdismiss');
  if (state !== DISMISSED_STATE) return;

  globalData.endFriendRoom();
  const isOwner = data.bfdata?.owner_id === globalData.myUid;
  // The notice is shown in the hall, because a toast at the table would disappear together with the table.
  const showNotice = () => {
    if (!isOwner) hub.UiToast.showToast('该好友房已被解散');
  };
  eventMananger.sendEvent(EventName.on_gamebf__closeroom, showNotice);
}

/**
 * Handlers for messages about friend rooms that take effect at once, even while earlier moves are still being shown.
 */
export const friendsArrivalHandlers: ArrivalHandlers = defineHandlers(common, {
  closingVoteChanged: (_, vote) => hub.uiManager.getUiFrm('uiBfdismiss', (form) => form.reflushUI(vote)),
  closingVoteEnded: endVote,
  friendRoomChatReceived: (client, push) => {
    if (push.msg_type !== ChatType.OTHER) handleChat(client, push);
  },
  friendRoomScoresChanged: ({ data }, record) => {
    data.recordData = record;
  },
  // The result is only shown after earlier moves. Until then, the player must not leave because the room no longer exists.
  friendRoomSettled: () => {
    globalData.endFriendRoom();
  },
});
