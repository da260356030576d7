import type { HallContent, HallId, HallRequests } from '../src/core/wire/hallMessages.ts';
import type { MessageHead } from '../src/core/wire/MessageHead.ts';
import type { Connection } from './Connection.ts';
import type { HallServer } from './HallServer.ts';
import type { Player } from './Players.ts';

/** One request on the socket. */
export interface Call<Id extends HallId = HallId> {
  head: MessageHead;
  /** As `core/wire/hall/` describes them, which is checked before. */
  fields: HallRequests[Id];
  bytes: Uint8Array;
  player: Player;
  connection: Connection;
  hall: HallServer;
}

interface Refusal {
  ret: 0;
  err_id: number;
}

/** `ret` 1 and `err_id` 0 are added to what the message holds; nothing leaves the request unanswered. */
export type Answer<Id extends HallId = HallId> = HallContent<Id> | Refusal | Uint8Array | undefined;

export type Handler<Id extends HallId = HallId> = (call: Call<Id>) => Answer<Id> | Promise<Answer<Id>>;

/** What a module of `handlers/` exports: its family's requests by message id. */
export type Handlers = { [Id in HallId]?: Handler<Id> };

export const refuse = (err_id: number): Refusal => ({ ret: 0, err_id });
