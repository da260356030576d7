import { readJson } from '../../core/tools/encoded.ts';
import { ByteBuffer } from '../../core/wire/ByteBuffer.ts';
import { Hall, percentFields, withDefaults } from '../../core/wire/hallMessages.ts';
import { type MessageC2S, MsgDecoder } from '../../core/wire/messages.ts';
import { changeTexts, escapeText, PERCENT_TEXTS, unescapeText } from '../../core/wire/percentTexts.ts';
import { toJson, utf8Api } from '../../core/wire/UTF8Api.ts';

/** Encodes and decodes the messages of the hall. All are JSON except `keepAlive`. */
class HallCodec extends MsgDecoder {
  DecodeMsg(id: number, bytes: Uint8Array): any {
    if (id === Hall.keepAlive.id) return this.Decode_Msg_6_S2C(bytes);

    const message = this.Decode_Msg(bytes);
    // Names and chat texts are sent percent-encoded.
    changeTexts(message, PERCENT_TEXTS[id], unescapeText);
    return withDefaults(id, message);
  }

  Decode_Msg(bytes: Uint8Array): any {
    return readJson(bytes);
  }

  Decode_Msg_6_S2C(bytes: Uint8Array): { serverTime: number } {
    return { serverTime: new ByteBuffer(bytes).readInt32() };
  }

  Encode_Msg_C2S(request: MessageC2S): Uint8Array {
    const encodedFields = percentFields[request.GetFuncID()];
    // Change a copy, because a request may be sent more than once.
    const record = encodedFields ? changeTexts({ ...request }, encodedFields, escapeText) : request;
    return utf8Api.encodeUtf8(toJson(record));
  }

  Encode_Msg_6_C2S(seconds: number): Uint8Array {
    const body = new ByteBuffer(undefined, 4);
    body.writeInt32(seconds);
    return body.getData();
  }
}

export const msgAutoCode = new HallCodec();
