import type { HallServer } from './HallServer.ts';

/** Keeps data separately for each server, because tests can start several. The data is created when first needed. */
export function perHall<T>(create: () => T): (hall: HallServer) => T {
  const values = new WeakMap<HallServer, T>();
  return (hall) => {
    if (!values.has(hall)) values.set(hall, create());
    return values.get(hall)!;
  };
}

/** Returns the list stored under this id. An empty one is stored first if there is none. */
export function listIn<T>(lists: Map<number, T[]>, id: number): T[] {
  if (!lists.has(id)) lists.set(id, []);
  return lists.get(id)!;
}
