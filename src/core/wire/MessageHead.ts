import { ByteBuffer } from './ByteBuffer.ts';

export const HEAD_SIZE = 52;
const PAD_BYTE = 36;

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
    buffer.writeInt8(this.TM);
    buffer.writeInt8(this.RT);
    buffer.writeInt8(this.Free1);
    buffer.writeInt64(this.Id);
    buffer.writeInt32(this.Uid);
    buffer.writeInt32(this.Token);
    buffer.writeInt32(this.CallbackId);
    buffer.writeInt64(this.Key);
    buffer.writeInt64(this.SendTime);
    buffer.writeInt32(this.FuncId);
    buffer.writeInt32(this.Size);
    buffer.writeInt16(this.Free2);
    buffer.writeUInt8(this.Check);
    buffer.writeInt8(PAD_BYTE);

    return frame;
  }

  /** Reads the fields from the bytes of a header, except the first and the last byte, which are always the same. */
  decode(bytes: Uint8Array): void {
    const buffer = new ByteBuffer(bytes);
    buffer.readInt8();
    this.TM = buffer.readInt8();
    this.RT = buffer.readInt8();
    this.Free1 = buffer.readInt8();
    this.Id = buffer.readInt64();
    this.Uid = buffer.readInt32();
    this.Token = buffer.readInt32();
    this.CallbackId = buffer.readInt32();
    this.Key = buffer.readInt64();
    this.SendTime = buffer.readInt64();
    this.FuncId = buffer.readInt32();
    this.Size = buffer.readInt32();
    this.Free2 = buffer.readInt16();
    this.Check = buffer.readInt8();
    buffer.readInt8();
  }

  /** Returns the lowest byte of the sum of all fields. The body of the message is scrambled with it. */
  private checksum(): number {
    const fields = [
      this.TM,
      this.RT,
      this.Free1,
      this.Id,
      this.Uid,
      this.Token,
      this.CallbackId,
      this.Key,
      this.SendTime,
      this.FuncId,
      this.Size,
      this.Free2,
    ];

    let sum = 0;
    for (const field of fields) {
      // Reduce each field first, because the plain sum of the large ones would be inexact.
      sum += Math.trunc(field % 256);
    }
    return sum & 0xff;
  }
}
