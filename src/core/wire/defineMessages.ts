import type { DefaultsOf } from './defaultFields.ts';
import type { Description, FieldsOf } from './fieldKinds.ts';

/**
 * The reply to a request. If the hall has refused the request, `ret` is 0 or missing, `err_id` says why, and other
 * fields are missing.
 */
export type Reply<Content> = { ret: number; err_id?: number } & Content;

/** A message from the hall to the client: a push message, or the reply to a request. */
export class HallMessage<Content = any> {
  /** The message's name in `Hall`. */
  name = '';
  /** Exists only for the compiler: what the message contains. */
  declare readonly content: Content;

  constructor(
    readonly id: number,
    /** Default values for the fields that a server may leave out because they are 0 or empty. */
    readonly defaults?: object,
  ) {}
}

/** A request to the hall, together with its reply. */
export class HallRequest<Id extends number = number, Fields = any, Answer = any> extends HallMessage<Reply<Answer>> {
  declare readonly id: Id;
  /** Exists only for the compiler: what the client sends. */
  declare readonly fields: Fields;
  /** Exists only for the compiler: the reply without `ret` and `err_id`. */
  declare readonly answer: Answer;

  constructor(
    id: Id,
    /** The fields in the order in which they are sent. Without a description, the request has no body. */
    readonly description?: Description,
    defaults?: object,
  ) {
    super(id, defaults);
  }

  /**
   * Adds the fields of the reply, as in `request(117054).returns<{ levels: number[] }>({ levels: [] })`. `defaults`
   * says what a server may leave out because it is 0 or empty.
   */
  returns<NewAnswer>(defaults?: DefaultsOf<NewAnswer>): HallRequest<Id, Fields, NewAnswer> {
    return new HallRequest(this.id, this.description, defaults);
  }
}

/** Describes a request. Without fields it has no body; with `{}` it sends an empty record. */
export const request = <Id extends number, const Fields extends Description = Record<never, never>>(
  id: Id,
  fields?: Fields,
): HallRequest<Id, FieldsOf<Fields>, object> => new HallRequest(id, fields);

/** Describes a push message, which the hall sends on its own. */
export const push = <Content>(id: number, defaults?: DefaultsOf<Content>): HallMessage<Content> =>
  new HallMessage(id, defaults);

export const messagesById = new Map<number, HallMessage>();
const names = new Set<string>();

/** Registers a group of messages by id. Throws an error if another message already has the same id or name. */
export function defineMessages<Family extends Record<string, HallMessage>>(family: Family): Family {
  for (const [name, message] of Object.entries(family)) {
    const other = messagesById.get(message.id);
    if (other) throw new Error(`the hall messages ${other.name} and ${name} have the same id`);
    if (names.has(name)) throw new Error(`two hall messages are called ${name}`);

    message.name = name;
    names.add(name);
    messagesById.set(message.id, message);
  }

  return family;
}
