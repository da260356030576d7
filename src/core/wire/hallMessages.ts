import { addMissingFields, type DefaultFields } from './defaultFields.ts';
import { type Description, defineRequests } from './fieldKinds.ts';

/** The fields of every request to the hall, by message id. Each family adds its own in a file in `hall/`. */
export interface HallRequests {
  6: { hbTime: number };
}

/**
 * Fields of the response in addition to `ret` and `err_id`. A request that isn't listed here returns no other fields.
 */
export interface HallReplies {
  6: { serverTime: number };
}

export type HallId = keyof HallRequests;

export type HallContent<Id extends HallId> = Id extends keyof HallReplies ? HallReplies[Id] : object;

/** `ret` is 1 if the request was granted. Otherwise `err_id` says why not, and the other fields are missing. */
export type HallReply<Id extends HallId> = { ret: number; err_id?: number } & HallContent<Id>;

type Requests = Record<number, Description | null>;
type OmittedFields = Record<number, DefaultFields>;
type Families = Record<string, { requests: Requests; leftOut?: OmittedFields }>;

const families: Families = import.meta.glob('./hall/*.ts', { eager: true });

/** All requests to the hall, as their families describe them. */
export const hallRequests: Readonly<Record<number, Description | null | undefined>> = {
  ...defineRequests({ 6: { hbTime: 'int' } }),
  ...mergeFamilies('requests'),
};

/** What a server may leave out of its responses and push messages, by message id. */
const leftOut: Readonly<Record<number, DefaultFields | undefined>> = mergeFamilies('leftOut');

/** Fills in the fields that the server has left out. A refusal is returned unchanged because it has no other fields. */
export function withDefaults<T extends { err_id?: number }>(id: number, message: T): T {
  const defaults = leftOut[id];
  return defaults && !message.err_id ? addMissingFields(message, defaults) : message;
}

function mergeFamilies<Part extends 'requests' | 'leftOut'>(part: Part): NonNullable<Families[string][Part]> {
  const merged: Record<number, unknown> = {};
  for (const [file, family] of Object.entries(families)) {
    for (const [id, description] of Object.entries(family[part] ?? {})) {
      if (id in merged) throw new Error(`${file}: another family describes message ${id}, too`);
      merged[Number(id)] = description;
    }
  }
  return merged as NonNullable<Families[string][Part]>;
}

/** The fields that are sent percent-encoded, by message id. */
export const percentFields: Readonly<Record<number, string[] | undefined>> = {};

for (const [id, description] of Object.entries(hallRequests)) {
  const encodedFields = Object.keys(description ?? {}).filter((name) => String(description![name]).startsWith('words'));
  if (encodedFields.length) Object.assign(percentFields, { [id]: encodedFields });
}
