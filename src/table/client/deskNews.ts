import type { Component } from '../../engine/Component.ts';
import { handleChat } from '../chat/showChat.ts';
import { common } from '../protocol/common.ts';
import { defineHandlers } from '../protocol/TableMessages.ts';
import { handleThrow } from '../throwing/handleThrow.ts';
import { desk_destroy } from './coinRoom.ts';

type PushHandler = (table: { gameDesk: Component }, push: any) => unknown;

/**
 * Handlers for messages from the hall about the other players at a desk. They run as soon as the message arrives, in
 * every game.
 */
export const deskPushHandlers: { readonly [id: number]: PushHandler } = defineHandlers(common, {
  deskChatReceived: handleChat,
  itemThrownAtDesk: handleThrow,
  deskClosed: desk_destroy,
  itemThrownInFriendRoom: handleThrow,
});
