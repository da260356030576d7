import { ByteBuffer } from '../../core/wire/ByteBuffer.ts';
import { MsgDecoder } from '../../core/wire/messages.ts';
import { type Body, bytesOf, type Draft, type Layout, readBody } from './layouts.ts';

export type Layouts = { readonly [id: number]: Layout };

/** The server's messages of a table, by id. A game's own set says only what differs from another. */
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

  /** The bytes that a server sends. No body is empty: that would pass for a failure. */
  encode<Id extends keyof Set & number>(id: Id, draft: Draft<Set[Id]>): Uint8Array {
    const bytes = bytesOf((this.layouts as Layouts)[id]!, draft as Draft<Layout>);
    return bytes.length ? bytes : new Uint8Array(1);
  }
}

/** What a message of a set is read into. */
export type MessageOf<Messages, Id> =
  Messages extends TableMessages<infer Set> ? (Id extends keyof Set ? Body<Set[Id]> : never) : never;
