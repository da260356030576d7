import type { Hall, HallContent, RequestFields, RequestName } from '../src/core/wire/hallMessages.ts';
import type { MessageHead } from '../src/core/wire/MessageHead.ts';
import type { Connection } from './Connection.ts';
import type { HallServer } from './HallServer.ts';
import type { Player } from './Players.ts';

/** A request that a client has sent to the hall over its websocket. */
export interface Call<Name extends RequestName = RequestName> {
  head: MessageHead;
  /** The fields described in `core/wire/hall/`, already checked. */
  fields: RequestFields<Name>;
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
export type Answer<Name extends RequestName = RequestName> = HallContent<Name> | Refusal | Uint8Array | undefined;

export type Handler<Name extends RequestName = RequestName> = (
  call: Call<Name>,
) => Answer<Name> | Promise<Answer<Name>>;

/** What a module in `handlers/` exports: the handlers of its requests, by name. */
export type Handlers = { [Name in keyof typeof Hall]?: Name extends RequestName ? Handler<Name> : never };

export const refuse = (err_id: number): Refusal => ({ ret: 0, err_id });
