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

/**
 * A message that `with` adds to a set of messages or changes in it: either an id with fields, or only new fields for a
 * message that keeps its id.
 */
type Definition = readonly [id: number, layout: Layout] | Layout;

type IdIn<D> = D extends readonly [infer Id, unknown] ? Id : never;
type LayoutIn<D> = D extends readonly [number, infer L] ? L : never;

/** Names of the messages that `with` removes from a set, because an added or changed message now uses their id. */
type Replaced<Set, Changed> = {
  [Name in keyof Set]: IdIn<Set[Name]> extends IdIn<Changed[keyof Changed]> ? Name : never;
}[keyof Set];
type Merged<Set, Changed> = Omit<Set, keyof Changed | Replaced<Set, Changed>> & {
  readonly [Name in keyof Changed]: Changed[Name] extends readonly [number, Layout]
    ? Changed[Name]
    : Name extends keyof Set
      ? readonly [IdIn<Set[Name]>, Changed[Name]]
      : never;
};

/** The ids of the messages in a set, by name. */
export type MessageIds<Set> = { readonly [Name in keyof Set]: MessageId<LayoutIn<Set[Name]>> };

/**
 * The messages that a table sends or receives. Every message has a name, which code uses in place of the id:
 * `common.OPT_READY`.
 */
export class TableMessages<Set> extends MsgDecoder {
  /** The fields of each message, by the message's name. Other messages with the same fields can reuse them. */
  readonly layouts: { readonly [Name in keyof Set]: LayoutIn<Set[Name]> };
  private readonly layoutsById = new Map<number, Layout>();

  constructor(private readonly definitions: Readonly<Record<string, readonly [id: number, layout: Layout]>>) {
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

  /**
   * Returns a copy of this set of messages in which some messages are changed or added. An added message replaces the
   * message that had the same id.
   */
  with<const Changed extends Readonly<Record<string, Definition>>>(
    changed: Changed,
  ): TableMessages<Merged<Set, Changed>> & MessageIds<Merged<Set, Changed>> {
    const newDefinitions: Record<string, readonly [id: number, layout: Layout]> = {};
    for (const [name, definition] of Object.entries(changed)) newDefinitions[name] = this.withId(name, definition);
    const newIds = Object.values(newDefinitions).map(([id]) => id);

    // Keep the other messages, except for those whose ids are used by the changed or added ones.
    const keptDefinitions: typeof newDefinitions = {};
    for (const [name, definition] of Object.entries(this.definitions)) {
      const [id] = definition;
      if (!newIds.includes(id)) keptDefinitions[name] = definition;
    }

    return new TableMessages({ ...keptDefinitions, ...newDefinitions }) as any;
  }

  /** Returns a definition that includes the message's id. If it contains only new fields, the id stays the same. */
  private withId(name: string, definition: Definition): readonly [id: number, layout: Layout] {
    if (Array.isArray(definition)) return definition as readonly [number, Layout];
    if (!this.definitions[name]) throw new Error(`table message ${name} has no id`);
    return [this.definitions[name][0], definition as Layout];
  }

  without<Name extends keyof Set>(...names: Name[]): TableMessages<Omit<Set, Name>> & MessageIds<Omit<Set, Name>> {
    const keptDefinitions = Object.entries(this.definitions).filter(([name]) => !names.includes(name as never));
    return new TableMessages(Object.fromEntries(keptDefinitions)) as any;
  }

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

/** Defines messages by name: `NAME: [id, fields]`. */
export const defineTableMessages = <const Set extends Readonly<Record<string, readonly [id: number, layout: Layout]>>>(
  definitions: Set,
): TableMessages<Set> & MessageIds<Set> => new TableMessages(definitions) as any;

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
