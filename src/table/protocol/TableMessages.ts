import { ByteBuffer } from '../../core/wire/ByteBuffer.ts';
import { MsgDecoder } from '../../core/wire/messages.ts';
import { type Body, type Draft, encodeBody, type Layout, readBody } from './layouts.ts';

export type Layouts = { readonly [id: number]: Layout };

/**
 * Layouts of the messages that a table's server sends, by id. A game's own set only lists what differs from another
 * set.
 */
export class TableMessages<Set extends Layouts = Layouts> extends MsgDecoder {
  constructor(readonly layouts: Set) {
    super();
  }

  with<Changed extends Layouts>(changed: Changed): TableMessages<Omit<Set, keyof Changed> & Changed> {
    return new TableMessages({ ...this.layouts, ...changed });
  }

  without<Id extends keyof Set>(...ids: Id[]): TableMessages<Omit<Set, Id>> {
    const layouts = { ...this.layouts };
    for (const id of ids) delete (layouts as any)[id];
    return new TableMessages(layouts);
  }

  DecodeMsg<Id extends keyof Set & number>(id: Id, bytes: Uint8Array): Body<Set[Id]> | null {
    const layout = (this.layouts as Layouts)[id];
    return layout ? (readBody(layout, new ByteBuffer(bytes)) as Body<Set[Id]>) : null;
  }

  /**
   * Encodes a message as the server sends it. At least one byte is written, because an empty body would be taken for a
   * failure.
   */
  encode<Id extends keyof Set & number>(id: Id, draft: Draft<Set[Id]>): Uint8Array {
    const bytes = encodeBody((this.layouts as Layouts)[id]!, draft as Draft<Layout>);
    return bytes.length ? bytes : new Uint8Array(1);
  }
}

/** The type of a decoded message. */
export type MessageOf<Messages, Id> =
  Messages extends TableMessages<infer Set> ? (Id extends keyof Set ? Body<Set[Id]> : never) : never;
