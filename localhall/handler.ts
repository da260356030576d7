import type { HallContent, HallId, HallRequests } from '../src/core/wire/hallMessages.ts';
import type { MessageHead } from '../src/core/wire/MessageHead.ts';
import type { Connection } from './Connection.ts';
import type { HallServer } from './HallServer.ts';
import type { Player } from './Players.ts';

/** One request on the websocket. */
export interface Call<Id extends HallId = HallId> {
  head: MessageHead;
  /** The fields described in `core/wire/hall/`, already checked. */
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

/** The reply to a request. `ret` 1 and `err_id` 0 are added to its content. If it is undefined, no reply is sent. */
export type Answer<Id extends HallId = HallId> = HallContent<Id> | Refusal | Uint8Array | undefined;

export type Handler<Id extends HallId = HallId> = (call: Call<Id>) => Answer<Id> | Promise<Answer<Id>>;

/** What a module in `handlers/` exports: the handlers of its requests, by message id. */
export type Handlers = { [Id in HallId]?: Handler<Id> };

export const refuse = (err_id: number): Refusal => ({ ret: 0, err_id });
