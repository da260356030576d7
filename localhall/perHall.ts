import type { HallServer } from './HallServer.ts';

/** Keeps data separately for each server, because tests can start several. The data is created when first needed. */
export function perHall<T>(first: () => T): (hall: HallServer) => T {
  const known = new WeakMap<HallServer, T>();
  return (hall) => {
    if (!known.has(hall)) known.set(hall, first());
    return known.get(hall)!;
  };
}

/** The list with this id, created when first needed. */
export function listIn<T>(lists: Map<number, T[]>, id: number): T[] {
  if (!lists.has(id)) lists.set(id, []);
  return lists.get(id)!;
}
