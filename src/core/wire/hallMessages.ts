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

type Requests = Record<number, Description | null>;
type LeftOut = Record<number, Blank>;
type Families = Record<string, { requests: Requests; leftOut?: LeftOut }>;

const families: Families = import.meta.glob('./hall/*.ts', { eager: true });

/** Every request of the hall as its family describes it. */
export const hallRequests: Readonly<Record<number, Description | null | undefined>> = {
  ...describe({ 6: { hbTime: 'int' } }),
  ...joined('requests'),
};

/** By id, what a server may leave out of its replies and pushes. */
const leftOut: Readonly<Record<number, Blank | undefined>> = joined('leftOut');

/** The message with what the server has left out. A refusal holds nothing else. */
export function completed<T extends { err_id?: number }>(id: number, message: T): T {
  const blank = leftOut[id];
  return blank && !message.err_id ? fillIn(message, blank) : message;
}

function joined<Part extends 'requests' | 'leftOut'>(part: Part): NonNullable<Families[string][Part]> {
  const all: Record<number, unknown> = {};
  for (const [file, family] of Object.entries(families)) {
    for (const [id, description] of Object.entries(family[part] ?? {})) {
      if (id in all) throw new Error(`${file}: another family describes message ${id}, too`);
      all[Number(id)] = description;
    }
  }
  return all as NonNullable<Families[string][Part]>;
}

/** By message id, the fields that travel in percent form. */
export const percentFields: Readonly<Record<number, string[] | undefined>> = {};

for (const [id, description] of Object.entries(hallRequests)) {
  const words = Object.keys(description ?? {}).filter((name) => String(description![name]).startsWith('words'));
  if (words.length) Object.assign(percentFields, { [id]: words });
}
