import { HallRequest } from '../../core/wire/defineMessages.ts';
import { descriptionOf, Hall, type RequestFields, type RequestName } from '../../core/wire/hallMessages.ts';
import { MessageC2S, MessageEmpty } from '../../core/wire/messages.ts';
import { msgAutoCode } from './msgAutoCode.ts';

const HALL_MODULE = 1;

/** A request to the hall. Its fields are sent to the server, except those without a value. */
class FilledRequest extends MessageC2S {
  [field: string]: any;
  /** Private at runtime as well, so that it isn't sent with the other fields. */
  readonly #id: number;

  constructor(id: number) {
    super();
    this.#id = id;
    // Creates all fields in the order in which they are sent. Setting their values later doesn't change this order.
    for (const name of Object.keys(descriptionOf(id) ?? {})) this[name] = undefined;
  }

  GetTM(): number {
    return HALL_MODULE;
  }

  GetFuncID(): number {
    return this.#id;
  }

  Encode(): Uint8Array {
    return this.#id === Hall.keepAlive.id
      ? msgAutoCode.Encode_Msg_6_C2S(this.hbTime)
      : msgAutoCode.Encode_Msg_C2S(this);
  }
}

type RequestClasses = {
  [Name in RequestName as `Msg_${(typeof Hall)[Name]['id']}_C2S`]: new () => MessageC2S & Partial<RequestFields<Name>>;
};

const requests = Object.values(Hall).filter((message) => message instanceof HallRequest);
/** A class for each request, by name. Its instances have all fields of the request, but no values yet. */
const classEntries = requests.map(({ id }) => [
  `Msg_${id}_C2S`,
  class extends FilledRequest {
    constructor() {
      super(id);
    }
  },
]);

/**
 * The requests to the hall by ID, as in `new hallBase.Msg_117003_C2S()`, and the codec for all messages of the hall.
 */
export const hallBase = { ...(Object.fromEntries(classEntries) as RequestClasses), msgAutoCode };

/** Creates a request to the hall, ready to be sent. A request without a description has no body. */
export function createRequest({ id, description }: HallRequest, fields?: object): MessageC2S {
  if (!description) return new MessageEmpty(HALL_MODULE, id);
  return Object.assign(new FilledRequest(id), fields);
}
