import type { ProtobufSchema } from './ProtobufSchema.ts';
import { complete } from './records.ts';
import {
  type BattleContent,
  type BattleDraft,
  type BattleMessageName,
  battleServer,
  contentOf,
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

/** Returns what the server's schema calls a message. `Package` is the head of every message. */
export const typeNameOf = (name: BattleMessageName | 'Package'): string => `gameProtos.${name}`;

/**
 * Encodes a message: two bytes for the length of the head, then the head and the content. Only clients number their
 * messages, from 1.
 */
export function pack<Name extends BattleMessageName>(
  schema: ProtobufSchema,
  name: Name,
  body: BattleDraft<Name>,
  messageNumber = 0,
): Uint8Array {
  const isFromClient = messageNumber > 0;
  const session = UNNUMBERED.includes(name) ? 0 : messageNumber;
  const head = schema.encode(typeNameOf('Package'), { type: idOf(name), session, req: isFromClient });
  const content = schema.encode(typeNameOf(name), body);
  return Uint8Array.from([head.length >> 8, head.length & 255, ...head, ...content]);
}

/** A received message. Its name tells which content it has. */
export type ReceivedMessage = {
  [Name in BattleMessageName]: { name: Name; message: BattleContent<Name> };
}[BattleMessageName];

/** Decodes a message. Returns null if the message is unknown. */
export function unpack(schema: ProtobufSchema, bytes: Uint8Array): ReceivedMessage | null {
  const headLength = (bytes[0]! << 8) + bytes[1]!;
  const contentStart = 2 + headLength;
  const head = schema.decode(typeNameOf('Package'), bytes.subarray(2, contentStart));
  const name = nameOf(complete(HEAD, head).type);
  if (!name || !schema.has(typeNameOf(name))) return null;
  const content = schema.decode(typeNameOf(name), bytes.subarray(contentStart));
  return { name, message: contentOf(name, content) } as ReceivedMessage;
}
