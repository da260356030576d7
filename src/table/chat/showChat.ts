import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { BfStatus } from '../../core/state/BfStatus.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { ChatPush } from '../../core/wire/hall/coinRooms.ts';
import type { Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import type { MjSoundBase } from '../client/MjSoundBase.ts';
import { mjTools } from '../mjTools.ts';
import { NO_EMOTE, type QuickChatJsonData, readQuickChat } from './quickChat.ts';

/** Shows a phrase or an emote next to the panel of the player who sent it. Phrases are also spoken. */
function showChat(record: QuickChatJsonData | null): void {
  // A friend room that is waiting for its players has no seats yet.
  if (!record || globalData.bfStatus === BfStatus.waiting) return;

  const view = mjTools.site_2_index(mjTools.getUidToSiteInGame(record.uid));
  const seats = hub.uiManager.get_loaded_ui('UiGameUser');
  if (record.emoji !== NO_EMOTE) {
    seats?.showEmote(view, record.spine_name ?? '');
    return;
  }

  seats?.talk(view, record.quickChat);
  const { audioId, sex, isfangyan } = record;
  void (globalData.gameSound as MjSoundBase | undefined)?.playQuickChatAudio(audioId, sex, isfangyan, view);
}

/**
 * Shows phrases and emotes that the server forwards in coin rooms and friend rooms. The player's own ones are skipped,
 * because they have already been shown.
 */
export function handleChat(_client: unknown, push: ChatPush): void {
  const record = readQuickChat(push);
  if (!record) return;

  // The content comes from another player's device and may name a wrong sender. So if the server names the sender, that
  // is the one to trust.
  const senderId = push.sender_id ?? record.uid;
  const isOwnMessage = senderId === globalData.myUid;
  if (!isOwnMessage) showChat({ ...record, uid: senderId });
}

export const listenForChat = (): Stop =>
  combineStops(
    eventMananger.AddListener(EventName.quickchat_gamegold, ([record]) => showChat(record)),
    eventMananger.AddListener(EventName.on_gamebf_room_chat, () => {
      if (globalData.mySite < 0) hub.UiToast.showToast('观战无法使用聊天功能');
      else showForm('Mjchat');
    }),
  );
