import { expect, test, vi } from 'vitest';
import { boot } from '../../boot.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { shots } from '../cards.shots.ts';

test('without the button for sharing, the other buttons stay next to each other when the page is resized', async () => {
  setClock(new VirtualClock());
  boot();
  await hub.addFeatures();
  env.framed = true;
  vi.spyOn(onOffManager, 'getOnff').mockReturnValue(true);
  await shots.pokerDiss();

  const form = (await hub.uiManager.getUiFrmPromise('UiPokerDiss'))!;
  const town = form.root.child('btnTown')!;
  expect([form.btn_share.active, town.active, form.btnHide.x - town.x]).toEqual([false, true, 62]);

  app.resize(1000, 500);
  expect(form.btnHide.x - town.x).toBe(62);
});
