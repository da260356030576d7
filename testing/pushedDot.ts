import { vi } from 'vitest';
import type { HallServer } from '../localhall/HallServer.ts';
import { Push } from '../src/core/wire/pushes.ts';

/** Counts for a red dot what the hall tells its players from now on. */
export function pushedDot(hall: HallServer, name: string): () => number {
  const push = vi.spyOn(hall, 'push');
  const changeIn = ({ data }: { data: string }): number => JSON.parse(data)[name] ?? 0;
  return () =>
    push.mock.calls
      .filter(([, id]) => id === Push.RED_POINTS)
      .reduce((sum, [, , content]) => sum + changeIn(content as { data: string }), 0);
}
