import type { MessageHead } from '../src/core/wire/MessageHead.ts';
import type { Connection } from './Connection.ts';
import type { HallServer } from './HallServer.ts';
import type { Player } from './Players.ts';

/** One request on the socket. */
export interface Call {
  head: MessageHead;
  /** The JSON body; empty for a request without fields and for binary ones. */
  fields: any;
  bytes: Uint8Array;
  player: Player;
  connection: Connection;
  hall: HallServer;
}

/** `ret` 1 and `err_id` 0 are added to a record that doesn't say otherwise; nothing leaves the request unanswered. */
export type Answer = object | Uint8Array | undefined;

export type Handler = (call: Call) => Answer | Promise<Answer>;

/** What a module of `handlers/` exports: its family's requests by message id. */
export type Handlers = Record<number, Handler>;

export const refuse = (err_id: number) => ({ ret: 0, err_id });
