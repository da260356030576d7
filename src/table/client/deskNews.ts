import type { Component } from '../../engine/Component.ts';
import { hearChat } from '../chat/showChat.ts';
import { hearThrow } from '../throwing/hearThrow.ts';
import { desk_destroy } from './coins.ts';

type Hear = (table: { gameDesk: Component }, push: any) => unknown;

/** What the hall tells of the others at a desk: it counts at once, whatever is played there. */
export const deskNews: { readonly [id: number]: Hear } = {
  13016: hearChat,
  13017: hearThrow,
  13096: desk_destroy,
  16057: hearThrow,
};
