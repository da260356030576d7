import type { HallServer } from './HallServer.ts';

/** What a family of requests keeps for each server, made at first use: a test may start several. */
export function perHall<T>(first: () => T): (hall: HallServer) => T {
  const known = new WeakMap<HallServer, T>();
  return (hall) => {
    if (!known.has(hall)) known.set(hall, first());
    return known.get(hall)!;
  };
}

/** The list under this id, made at first use. */
export function listIn<T>(lists: Map<number, T[]>, id: number): T[] {
  if (!lists.has(id)) lists.set(id, []);
  return lists.get(id)!;
}
