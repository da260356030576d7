import { Hall } from '../../core/wire/hallMessages.ts';
import type { Component } from '../../engine/Component.ts';
import { handleChat } from '../chat/showChat.ts';
import { handleThrow } from '../throwing/handleThrow.ts';
import { desk_destroy } from './coins.ts';

type PushHandler = (table: { gameDesk: Component }, push: any) => unknown;

/**
 * Handlers for messages from the hall about the other players at a desk. They take effect at once, whatever game is
 * played.
 */
export const deskPushHandlers: { readonly [id: number]: PushHandler } = {
  [Hall.deskChatReceived.id]: handleChat,
  [Hall.itemThrownAtDesk.id]: handleThrow,
  [Hall.deskClosed.id]: desk_destroy,
  [Hall.itemThrownInFriendRoom.id]: handleThrow,
};
