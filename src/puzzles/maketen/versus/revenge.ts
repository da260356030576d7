import { MAKE_TEN } from '../../../core/constants/GameScence.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { DeskState } from '../../../core/state/DeskState.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { Challenge } from '../../../core/wire/hall/makeTenVersus.ts';
import { escapeRich } from '../../../engine/text/richText.ts';
import { hub } from '../../../hub.ts';
import { afterPlayer, namesOf } from '../../../services/player/showPlayer.ts';
import { roomRow, roomToEnter } from '../../../services/rooms/roomRows.ts';
import { showAndSetUp, showForm } from '../../../ui/forms/showForm.ts';
import { levelOf } from '../levels.ts';
import { ChallengeStatus } from './Challenge.ts';
import { switchToMatch } from './modes.ts';

/** Returns a player's name for texts in which it follows the word "玩家". */
const nameOf = async (uid: number) => afterPlayer((await namesOf([uid]))[0]!);

/** Whether the player has enough stamina for a rematch. If not, more is offered. */
export function canPayRevenge(mode: number): boolean {
  const level = levelOf(mode);
  if (!level) {
    hub.UiToast.showToast('关卡配置表异常');
    return false;
  }

  const canPay = hub.deskManager.canEnter_c10ttl(level.costNum, true);
  if (!canPay) void hub.activityManager.checkC10EnterActList(true);

  return canPay;
}

/** Challenges the winner to another game. Returns false if that wasn't possible. */
export async function sendChallenge(uid: number, room_id: number): Promise<boolean> {
  if (!(await hub.GC10ttlService.req_revenge(uid, room_id))) return false;

  showAndSetUp('c10ttlHallTip', (tip) => {
    tip.setTitle('复仇挑战');
    tip.setMessage('等候对手接受中...');
    tip.setBtnText('取消');
    tip.setCloseBtnShow(false);
    tip.setOkClickListener(() => {
      // Close the window whatever the response is: the server may no longer know the challenge, and there is no other
      // way out.
      tip.hide();
      void cancelChallenge(uid, room_id);
    });
  });

  return true;
}

async function cancelChallenge(uid: number, room_id: number): Promise<void> {
  const { myUid } = globalData;
  const isCancelled = await hub.GC10ttlService.req_replyRevenge(myUid, uid, room_id, ChallengeStatus.cancelled);
  if (isCancelled) hub.UiToast.showToast('您已取消复仇');
}

/** Players whose challenge hasn't been shown yet. They may withdraw it while the game is loading. */
const pendingChallengers = new Set<number>();

export function handleChallengePush(push: Challenge): void {
  if (push.opt === ChallengeStatus.asked) handleChallenge(push);
  else void handleResponse(push);
}

/**
 * Shows a challenge to a rematch. Opens the make-ten game first if the player is in the hall, and refuses the challenge
 * if they are at another table, on the way to one, or playing against others.
 */
function handleChallenge(push: Challenge): void {
  const { scenceManager } = hub;
  pendingChallengers.add(push.source_user_id);

  const isInMakeTen = scenceManager.getCurScence() === MAKE_TEN;
  const isTableLoading = globalData.isLoadGameScence && !globalData.isInThirdGame;
  const isAtOtherTable = isTableLoading || (!isInMakeTen && !scenceManager.isInHall());
  const isAgainstOthers = !!globalData.c10_GameDesk?.game_Data.isAgainstOthers;
  const isInMatch = isAgainstOthers && globalData.deskStateType !== DeskState.over;

  if (isAtOtherTable || isInMatch) void sendReply(push, ChallengeStatus.refused);
  else if (isInMakeTen) void showInvitation(push);
  else void scenceManager.enter_thirdGame(MAKE_TEN, () => void showInvitation(push));
}

const sendReply = ({ source_user_id, target_user_id, room_id }: Challenge, opt: number) =>
  hub.GC10ttlService.req_replyRevenge(source_user_id, target_user_id, room_id, opt);

/** Asks whether the player accepts a challenge, unless it has been withdrawn in the meantime. */
async function showInvitation(push: Challenge): Promise<void> {
  const name = escapeRich(await nameOf(push.source_user_id));
  const isStillPending = pendingChallengers.delete(push.source_user_id);
  if (!isStillPending) return;

  const message = `<color=#3b536a>玩家</color><color=#e77834>${name}</color><color=#3b536a>对您发起复仇挑战,是否接受？</color>`;
  showAndSetUp('c10ttlHallTip', (tip) => {
    tip.setTitle('复仇挑战');
    tip.setMessage(message, true);
    tip.setBtnText('接受', '拒绝');
    tip.setCloseBtnShow(false);

    tip.setOkClickListener(async () => {
      if (!canPayRevenge(push.room_id)) return;
      const isAccepted = await sendReply(push, ChallengeStatus.accepted);
      tip.hide();
      if (isAccepted) await startRevenge(push);
    });

    tip.setCancelClickListener(() => {
      void sendReply(push, ChallengeStatus.refused);
      tip.hide();
    });
  });
}

/** Called when a challenge was accepted, refused or withdrawn. */
async function handleResponse(push: Challenge): Promise<void> {
  const isWithdrawn = push.opt === ChallengeStatus.cancelled;
  if (isWithdrawn) {
    closeChallenge(push);
    hub.UiToast.showToast('对手取消了对你的复仇!');
    return;
  }

  // The player who accepted or refused the challenge already knows the result.
  const isOwnChallenge = push.source_user_id === globalData.myUid;
  if (!isOwnChallenge) return;

  closeChallenge(push);
  const name = await nameOf(push.target_user_id);
  if (push.opt === ChallengeStatus.accepted) await startRevenge(push);
  else hub.UiToast.showToast(`玩家${name}拒绝了你的复仇挑战`);
}

function closeChallenge({ source_user_id: challenger }: Challenge): void {
  hub.uiManager.HideFrm('c10ttlHallTip');
  pendingChallengers.delete(challenger);
}

/** Prepares the rematch on the device of each player, and shows them the opponent until the server has seated both. */
async function startRevenge({ source_user_id, target_user_id, room_id }: Challenge): Promise<void> {
  const row = roomRow(room_id);
  const board = globalData.c10_GameDesk;
  if (!row || !board) return;

  // Only the challenger needs to be told that the other player has accepted.
  const isChallenger = source_user_id === globalData.myUid;
  const acceptedText = isChallenger ? `玩家${await nameOf(target_user_id)}接受挑战, ` : '';

  // Close whatever is open in the lobby, because it would cover the board.
  hub.uiManager.hideAllUiFrm();
  hub.UiToast.showToast(`${acceptedText}即将开始对战！`, 1);

  globalData.chooseRoom(roomToEnter(row));
  board.init();
  switchToMatch(room_id);
  eventMananger.sendEvent(EventName.gold_match_game);
  showForm('c10ttlMatching', { uids: [source_user_id, target_user_id] }, true);
}
