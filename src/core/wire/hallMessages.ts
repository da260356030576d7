import { type Description, describe } from './fieldKinds.ts';
import { type Blank, fillIn } from './leftOut.ts';

/** The fields of every request to the hall, by message id. Each family adds its own in a file of `hall/`. */
export interface HallRequests {
  6: { hbTime: number };
}

/** What comes back beside `ret` and `err_id`; nothing more for a request that is missing here. */
export interface HallReplies {
  6: { serverTime: number };
}

export type HallId = keyof HallRequests;

export type HallContent<Id extends HallId> = Id extends keyof HallReplies ? HallReplies[Id] : object;

/** `ret` is 1 for a request that was granted; `err_id` says why another wasn't, and the rest is then missing. */
export type HallReply<Id extends HallId> = { ret: number; err_id?: number } & HallContent<Id>;

type Families = Record<string, { requests: Record<number, Description>; leftOut?: Record<number, Blank> }>;

const KEEPALIVE = describe({ 6: { hbTime: 'int' } });
const families: Families = import.meta.glob('./hall/*.ts', { eager: true });

/** Every request of the hall as its family describes it. */
export const hallRequests: Readonly<Record<number, Description | undefined>> = joined(families);

/** By id, what a server may leave out of its replies and pushes. */
const leftOut: Readonly<Record<number, Blank | undefined>> = Object.assign(
  {},
  ...Object.values(families).map((family) => family.leftOut),
);

/** The message with what the server has left out. A refusal holds nothing else. */
export function completed<T extends { err_id?: number }>(id: number, message: T): T {
  const blank = leftOut[id];
  return blank && !message.err_id ? fillIn(message, blank) : message;
}

function joined(families: Families): Record<number, Description> {
  const all: Record<number, Description> = { ...KEEPALIVE };
  for (const [file, { requests }] of Object.entries(families)) {
    for (const id of Object.keys(requests).map(Number)) {
      if (all[id]) throw new Error(`${file} describes message ${id}, which another family has`);
      all[id] = requests[id]!;
    }
  }
  return all;
}

/** By message id, the fields that travel in percent form. */
export const percentFields: Readonly<Record<number, string[] | undefined>> = {};

for (const [id, description] of Object.entries(hallRequests)) {
  const words = Object.keys(description!).filter((name) => String(description![name]).startsWith('words'));
  if (words.length) Object.assign(percentFields, { [id]: words });
}
