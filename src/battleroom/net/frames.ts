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

/** The messages that clients send without a message number. */
const UNNUMBERED: readonly BattleMessageName[] = [
  battleServer.C2s_Action,
  battleServer.C2s_Exchange_card,
  battleServer.C2s_Game_end,
  battleServer.C2s_OneClick_team,
  battleServer.C2s_Redouble,
  battleServer.C2s_UpperLimit,
];

/**
 * Encodes a message: two bytes for the length of the head, then the head and the content. Only clients number their
 * messages, from 1.
 */
export function pack<Name extends BattleMessageName>(
  name: Name,
  body: BattleDraft<Name>,
  messageNumber = 0,
): Uint8Array {
  const isFromClient = messageNumber > 0;
  const session = UNNUMBERED.includes(name) ? 0 : messageNumber;
  const head = encode(HEAD, { type: idOf(name), session, req: isFromClient });
  const headLength = [head.length >> 8, head.length & 255];
  const content = encode(fieldsOf(name), body);
  return Uint8Array.from([...headLength, ...head, ...content]);
}

/** A received message. Its name tells which content it has. */
export type ReceivedMessage = {
  [Name in BattleMessageName]: { name: Name; message: BattleContent<Name> };
}[BattleMessageName];

/** Decodes a message. Returns null if the message is unknown. */
export function unpack(bytes: Uint8Array): ReceivedMessage | null {
  const headLength = (bytes[0]! << 8) + bytes[1]!;
  const contentStart = 2 + headLength;
  const name = nameOf(decode(HEAD, bytes.subarray(2, contentStart)).type);
  if (!name) return null;
  return { name, message: decode(fieldsOf(name), bytes.subarray(contentStart)) } as ReceivedMessage;
}
