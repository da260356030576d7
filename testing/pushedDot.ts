import { vi } from 'vitest';
import type { HallServer } from '../localhall/HallServer.ts';
import { Hall } from '../src/core/wire/hallMessages.ts';

/** Returns a function that adds up all changes of a red dot that the server has pushed since this call. */
export function trackRedDot(hall: HallServer, name: string): () => number {
  const push = vi.spyOn(hall, 'push');
  const changeIn = ({ data }: { data: string }): number => JSON.parse(data)[name] ?? 0;
  return () =>
    push.mock.calls
      .filter(([, message]) => message === Hall.redDotsChanged)
      .reduce((sum, [, , content]) => sum + changeIn(content as { data: string }), 0);
}
