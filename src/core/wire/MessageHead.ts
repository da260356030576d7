import { ByteBuffer } from './ByteBuffer.ts';

export const HEAD_SIZE = 52;
const PAD_BYTE = 36;

/** The fields between the first byte and the check byte, in the order in which they are sent, and their types. */
const FIELDS = [
  ['TM', 'Int8'],
  ['RT', 'Int8'],
  ['Free1', 'Int8'],
  ['Id', 'Int64'],
  ['Uid', 'Int32'],
  ['Token', 'Int32'],
  ['CallbackId', 'Int32'],
  ['Key', 'Int64'],
  ['SendTime', 'Int64'],
  ['FuncId', 'Int32'],
  ['Size', 'Int32'],
  ['Free2', 'Int16'],
] as const;

/** The header of every message between the client and the hall server. */
export class MessageHead {
  readonly headSize = HEAD_SIZE;
  /** `HeadPad` and `EndPad` are the first and the last byte of every header, which always have this value. */
  HeadPad = PAD_BYTE;
  /** 1 for a hall message, 2 for a table message. */
  TM = 0;
  RT = 0;
  Free1 = 0;
  Id = 0;
  Uid = 0;
  Token = 0;
  /** The number that links a response to its request; 0 in a push message. */
  CallbackId = 0;
  Key = 0;
  SendTime = 0;
  FuncId = 0;
  Size = 0;
  Free2 = 0;
  Check = 0;
  EndPad = PAD_BYTE;

  /** Returns the bytes of the header. Set `Size` first, because the check byte covers it. */
  encode(): Uint8Array {
    return this.encodeInto(new Uint8Array(HEAD_SIZE));
  }

  /** Writes the header at the beginning of a frame. */
  encodeInto(frame: Uint8Array): Uint8Array {
    this.Check = this.checksum();

    const buffer = new ByteBuffer(frame);
    buffer.writeInt8(PAD_BYTE);
    for (const [field, type] of FIELDS) buffer[`write${type}`](this[field]);
    buffer.writeUInt8(this.Check);
    buffer.writeInt8(PAD_BYTE);

    return frame;
  }

  /** Reads the fields from the bytes of a header, except the first and the last byte, which are always the same. */
  decode(bytes: Uint8Array): void {
    const buffer = new ByteBuffer(bytes);
    buffer.readInt8();
    for (const [field, type] of FIELDS) this[field] = buffer[`read${type}`]();
    this.Check = buffer.readInt8();
    buffer.readInt8();
  }

  /** Returns the lowest byte of the sum of all fields. The body of the message is scrambled with it. */
  private checksum(): number {
    let sum = 0;
    for (const [field] of FIELDS) {
      // Reduce each field first, because the plain sum of the large ones would be inexact.
      sum += Math.trunc(this[field] % 256);
    }
    return sum & 0xff;
  }
}
