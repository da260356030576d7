import { ByteBuffer } from '../../core/wire/ByteBuffer.ts';
import { findMessage, Hall, type MessageName } from '../../core/wire/hallMessages.ts';
import { MsgDecoder } from '../../core/wire/messages.ts';
import { type Body, type Draft, encodeBody, type Layout, readBody } from './layouts.ts';

declare const LAYOUT: unique symbol;

/**
 * The id of a message. Its type also contains the message's fields, so the compiler checks what is sent and handled.
 */
export type MessageId<L = any> = number & { readonly [LAYOUT]: L };

/** The content of a received message. Example: `MessageOf<typeof common.OPT_READY>`. */
export type MessageOf<Id> = Id extends MessageId<infer L> ? Body<L> : never;

type Definition = readonly [id: number, layout: Layout];
type Definitions = Readonly<Record<string, Definition>>;

/** In `with`, the fields alone are enough for a message that the set already has. It then keeps its id. */
type Change = Definition | Layout;

const isDefinition = (change: Change): change is Definition => Array.isArray(change);

type IdIn<D> = D extends readonly [infer Id, unknown] ? Id : never;
type LayoutIn<D> = D extends readonly [number, infer L] ? L : never;

/** Names of the messages that `with` removes from a set, because an added or changed message now uses their id. */
type Replaced<Set, Changes> = {
  [Name in keyof Set]: IdIn<Set[Name]> extends IdIn<Changes[keyof Changes]> ? Name : never;
}[keyof Set];
type Merged<Set, Changes> = Omit<Set, keyof Changes | Replaced<Set, Changes>> & {
  readonly [Name in keyof Changes]: Changes[Name] extends Definition
    ? Changes[Name]
    : Name extends keyof Set
      ? readonly [IdIn<Set[Name]>, Changes[Name]]
      : never;
};

/** A set of messages that also contains the id of each message under its name: `common.OPT_READY`. */
type MessageSet<Set> = TableMessages<Set> & { readonly [Name in keyof Set]: MessageId<LayoutIn<Set[Name]>> };

/**
 * The messages that a table sends or receives. Every message has a name, which code uses in place of the id:
 * `common.OPT_READY`.
 */
export class TableMessages<Set> extends MsgDecoder {
  /** The fields of each message, by the message's name. Other messages with the same fields can reuse them. */
  readonly layouts: { readonly [Name in keyof Set]: LayoutIn<Set[Name]> };
  private readonly layoutsById = new Map<number, Layout>();

  constructor(private readonly definitions: Definitions) {
    super();

    const layouts: Record<string, Layout> = {};
    for (const [name, [id, layout]] of Object.entries(definitions)) {
      if (this.layoutsById.has(id)) throw new Error(`two table messages have the id ${id}`);
      this.layoutsById.set(id, layout);
      layouts[name] = layout;
      // Makes the id available under the message's name: `common.OPT_READY`.
      Object.assign(this, { [name]: id });
    }

    this.layouts = layouts as typeof this.layouts;
  }

  // ---- changed copies of the set

  /**
   * Returns a copy of this set of messages in which some messages are changed or added. An added message replaces the
   * message that had the same id.
   */
  with<const Changes extends Readonly<Record<string, Change>>>(changes: Changes): MessageSet<Merged<Set, Changes>> {
    const changed: Record<string, Definition> = {};
    for (const [name, change] of Object.entries(changes)) changed[name] = this.withId(name, change);

    const changedIds = Object.values(changed).map(([id]) => id);
    const kept = Object.entries(this.definitions).filter(([, [id]]) => !changedIds.includes(id));
    return createSet({ ...Object.fromEntries(kept), ...changed });
  }

  /** Returns a definition that includes the message's id. If it contains only new fields, the id stays the same. */
  private withId(name: string, change: Change): Definition {
    if (isDefinition(change)) return change;
    if (!this.definitions[name]) throw new Error(`table message ${name} has no id`);
    return [this.definitions[name][0], change];
  }

  without<Name extends keyof Set>(...names: Name[]): MessageSet<Omit<Set, Name>> {
    const kept = Object.entries(this.definitions).filter(([name]) => !names.includes(name as never));
    return createSet(Object.fromEntries(kept));
  }

  // ---- looking up messages

  /** Returns the fields of a message, or undefined if this set doesn't contain the message. */
  layoutOf(id: number): Layout | undefined {
    return this.layoutsById.get(id);
  }

  /** Returns the name of a message in this set or in `Hall`, for the log. */
  nameOf(id: number): string | undefined {
    const names = Object.keys(this.definitions);
    return names.find((name) => this.definitions[name]![0] === id) ?? findMessage(id)?.name;
  }

  /**
   * Converts a record whose keys are message names into one whose keys are message ids. The names are those in this set
   * and in `Hall`. Keys that already are ids stay as they are.
   */
  byId<T>(record: { readonly [name: string]: T }): Record<number, T> {
    const valuesById: Record<string, T> = {};
    for (const [key, value] of Object.entries(record)) {
      const id = this.definitions[key]?.[0] ?? Hall[key as MessageName]?.id ?? key;
      valuesById[id] = value;
    }

    return valuesById;
  }

  // ---- encoding and decoding

  override DecodeMsg<L = any>(id: MessageId<L> | number, bytes: Uint8Array): Body<L> | null {
    const layout = this.layoutOf(id);
    return layout ? (readBody(layout, new ByteBuffer(bytes)) as Body<L>) : null;
  }

  /**
   * Decodes a player's request. Returns null if the request has no content, because it then only confirms that a step
   * was shown.
   */
  readRequest<L>(id: MessageId<L>, bytes: Uint8Array): Body<L> | null {
    return bytes.length ? this.DecodeMsg(id, bytes) : null;
  }

  /**
   * Encodes a message as the server sends it. At least one byte is written, because an empty body would be taken for a
   * failure.
   */
  encode<L = any>(id: MessageId<L> | number, draft: Draft<NoInfer<L>>): Uint8Array {
    const bytes = encodeBody(this.layoutOf(id)!, draft as Draft<Layout>);
    return bytes.length ? bytes : new Uint8Array(1);
  }

  /** Creates the message that clients receive if the server sends these values. Missing fields become 0 or empty. */
  create<L>(id: MessageId<L>, draft: Draft<NoInfer<L>>): { id: number; message: Body<L> } {
    return { id, message: this.DecodeMsg(id, this.encode(id, draft))! };
  }
}

// The compiler can't know about the ids, because the constructor adds them by name.
const createSet = <Set>(definitions: Definitions) => new TableMessages<Set>(definitions) as MessageSet<Set>;

/** Defines messages by name: `NAME: [id, fields]`. */
export const defineTableMessages = <const Set extends Definitions>(definitions: Set): MessageSet<Set> =>
  createSet(definitions);

/** Functions that handle messages, by message id. */
export type Handlers<Context> = Readonly<Record<number, (context: Context, message: any) => unknown>>;

/** Defines functions that handle messages, by the messages' names in `messages` and in `Hall`. */
export const defineHandlers = <Messages extends TableMessages<any>, Context>(
  messages: Messages,
  handlers: {
    readonly [Name in keyof Messages]?: Messages[Name] extends MessageId<infer L>
      ? (context: Context, message: Body<L>) => unknown
      : unknown;
  } & {
    readonly [Name in keyof typeof Hall]?: (context: Context, message: (typeof Hall)[Name]['content']) => unknown;
  },
): Handlers<Context> => messages.byId(handlers as Record<string, any>);
