import { type HallId, type HallRequests, hallRequests } from '../../core/wire/hallMessages.ts';
import { MessageC2S, MessageEmpty } from '../../core/wire/messages.ts';
import { KEEPALIVE, msgAutoCode } from './msgAutoCode.ts';

const HALL_MODULE = 1;

/** A request to the hall. Its fields are sent to the server, except those without a value. */
class HallRequest extends MessageC2S {
  [field: string]: any;
  /** Private at runtime as well, so that it isn't sent with the other fields. */
  readonly #id: number;

  constructor(id: number) {
    super();
    this.#id = id;
    // Defines the order in which the fields are sent, however they are set later.
    for (const name of Object.keys(hallRequests[id] ?? {})) this[name] = undefined;
  }

  GetTM(): number {
    return HALL_MODULE;
  }

  GetFuncID(): number {
    return this.#id;
  }

  Encode(): Uint8Array {
    return this.#id === KEEPALIVE ? msgAutoCode.Encode_Msg_6_C2S(this.hbTime) : msgAutoCode.Encode_Msg_C2S(this);
  }
}

type RequestClasses = { [Id in HallId as `Msg_${Id}_C2S`]: new () => MessageC2S & Partial<HallRequests[Id]> };

const classEntries = Object.keys(hallRequests).map((id) => [
  `Msg_${id}_C2S`,
  class extends HallRequest {
    constructor() {
      super(Number(id));
    }
  },
]);

/** The requests to the hall, as in `new hallBase.Msg_117003_C2S()`, and their codec. */
export const hallBase = { ...(Object.fromEntries(classEntries) as RequestClasses), msgAutoCode };

/** Creates a request. `core/wire/hall/` defines which ones have a body. */
export function hallMessage(id: number, fields?: object): MessageC2S {
  return hallRequests[id] ? Object.assign(new HallRequest(id), fields) : new MessageEmpty(HALL_MODULE, id);
}
