import { expect, test } from 'vitest';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { KeptGame } from './KeptGame.ts';

test('a question about the last game that a broken line covers is asked again after the login, once', () => {
  let asked = 0;
  let drop: (() => void) | null = null;
  const dialog = {
    show: () => asked++,
    setDropListener: (listener: () => void) => {
      drop = listener;
    },
  };
  // Any method the dialog lacks becomes an empty function, so `ask` can set it up freely.
  const tip = new Proxy<any>(dialog, { get: (own, name) => own[name] ?? (() => {}) });
  hub.uiManager = { getUiFrm: (_name: string, run: (form: object) => void) => run(tip) } as never;
  hub.scenceManager = { getCurScence: () => 'gamemain_c10ttl' } as never;
  const game = new KeptGame<number>(6001, () => true);
  game.keep(1);
  game.offer(() => {});
  globalData.loginState = false;
  drop!();
  expect(asked).toBe(1);
  // The listener removes itself at the first login, so the second adds nothing: 1 + 1 = 2.
  for (let i = 0; i < 2; i++) eventMananger.sendEvent(EventName.on_sys_login);
  expect(asked).toBe(2);
});
