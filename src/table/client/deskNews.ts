import type { Component } from '../../engine/Component.ts';
import { hearChat } from '../chat/showChat.ts';
import { hearThrow } from '../throwing/hearThrow.ts';
import { desk_destroy } from './coins.ts';

type Hear = (table: { gameDesk: Component }, push: any) => unknown;

/**
 * Handlers for messages from the hall about the other players at a desk. They take effect at once, whatever game is
 * played.
 */
export const deskNews: { readonly [id: number]: Hear } = {
  13016: hearChat,
  13017: hearThrow,
  13096: desk_destroy,
  16057: hearThrow,
};
