import { decode, encode } from './records.ts';
import {
  type BattleContent,
  type BattleDraft,
  type BattleMessageName,
  battleServer,
  fieldsOf,
  HEAD,
  idOf,
  nameOf,
} from './schema.ts';

/** Messages that clients send without a number, because there is no direct reply to them. */
const UNNUMBERED: readonly BattleMessageName[] = [
  battleServer.C2s_Action,
  battleServer.C2s_Exchange_card,
  battleServer.C2s_Game_end,
  battleServer.C2s_OneClick_team,
  battleServer.C2s_Redouble,
  battleServer.C2s_UpperLimit,
];

/**
 * Two bytes for the length of the head, then the head and the message. Only clients number their messages, with
 * `messageNumber`.
 */
export function pack<Name extends BattleMessageName>(
  name: Name,
  body: BattleDraft<Name>,
  messageNumber = 0,
): Uint8Array {
  const session = UNNUMBERED.includes(name) ? 0 : messageNumber;
  const head = encode(HEAD, { type: idOf(name), session, req: messageNumber > 0 });
  return Uint8Array.from([head.length >> 8, head.length & 255, ...head, ...encode(fieldsOf(name), body)]);
}

/** A received message. Its name tells which content it has. */
export type ReceivedMessage = {
  [Name in BattleMessageName]: { name: Name; message: BattleContent<Name> };
}[BattleMessageName];

/** Returns null for unknown messages. */
export function unpack(bytes: Uint8Array): ReceivedMessage | null {
  const start = 2 + (bytes[0]! << 8) + bytes[1]!;
  const name = nameOf(decode(HEAD, bytes.subarray(2, start)).type);
  return name ? ({ name, message: decode(fieldsOf(name), bytes.subarray(start)) } as ReceivedMessage) : null;
}
