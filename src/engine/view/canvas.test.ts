import { expect, test, vi } from 'vitest';
import { app } from '../app.ts';
import { settle, useClock, VirtualClock } from '../clock.ts';
import { log } from '../log.ts';
import type { Picture } from '../Picture.ts';
import { paintOf } from './canvas.ts';

test('a picture that was lost with the line comes as soon as the line is back', async () => {
  const time = useClock(new VirtualClock());
  vi.spyOn(log, 'write').mockReturnValue();
  let isCut = true;
  vi.stubGlobal(
    'Image',
    class {
      onload = () => {};
      onerror = () => {};
      set src(_: string) {
        queueMicrotask(() => (isCut ? this.onerror : this.onload)());
      }
    },
  );
  let isThere = false;
  void Promise.resolve(paintOf({ source: 'tile.svg' } as Picture)).then(() => {
    isThere = true;
  });
  await time.pass(60_000);
  isCut = false;
  await time.pass(1000);
  expect(isThere).toBe(false);
  app.connected.emit();
  await settle();
  expect(isThere).toBe(true);
});
