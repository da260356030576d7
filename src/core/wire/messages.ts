/** A request to the server. */
export abstract class MessageC2S {
  __funcID = 0;
  /** The body's bytes. */
  abstract Encode(): Uint8Array;
  /** 1 hall message, 2 table message. */
  abstract GetTM(): number;
  /** The id within its module. */
  abstract GetFuncID(): number;
}

/** A reply made on this side. Replies from the wire are plain records without `__retErr`. */
class MessageS2C {
  __retErr = 0;
}

/** Handed to a waiting callback in place of a reply: 1 no reply in time, 2 a reply without a body. */
export class MessageError extends MessageS2C {
  constructor(code: number) {
    super();
    this.__retErr = code;
  }
}

/** A request without fields, at most with one flag byte. */
export class MessageEmpty extends MessageC2S {
  constructor(
    public _tm: number,
    funcId: number,
    public __over = 0,
  ) {
    super();
    this.__funcID = funcId;
  }

  Encode(): Uint8Array {
    return this.__over === 0 ? new Uint8Array(0) : Uint8Array.of(this.__over);
  }

  GetTM(): number {
    return this._tm;
  }

  GetFuncID(): number {
    return this.__funcID;
  }
}

/** Turns message bodies into records. */
export abstract class MsgDecoder {
  /** Nothing for an id that this decoder does not know. */
  abstract DecodeMsg(id: number, bytes: Uint8Array): any;
}
