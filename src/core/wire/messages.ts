/** A request to the server. */
export abstract class MessageC2S {
  __funcID = 0;
  /** Returns the bytes of the request's body. */
  abstract Encode(): Uint8Array;
  /** Returns 1 for a hall message, 2 for a table message. */
  abstract GetTM(): number;
  /** Returns the request's id. */
  abstract GetFuncID(): number;
}

/** A reply created by the client. Replies from the server are plain records without `__retErr`. */
class MessageS2C {
  __retErr = 0;
}

/** Takes the place of a message: 1 if the request timed out, 2 if the message has no body. */
export class MessageError extends MessageS2C {
  constructor(code: number) {
    super();
    this.__retErr = code;
  }
}

/** A request without fields, or with only a flag byte. */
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

/** Decodes the bodies of messages into records. */
export abstract class MsgDecoder {
  /** Decodes a message. Returns null for a table message with an unknown id. */
  abstract DecodeMsg(id: number, bytes: Uint8Array): any;
}
