import { clock } from '../engine/clock.ts';
import { hub } from '../hub.ts';
import { LoginMethod } from '../net/login/channels.ts';
import type { FormOf, ShowArgs, WindowName } from '../ui/forms/Forms.ts';
import { openForm } from './shots.ts';

/** Checks the condition by the client's clock, because real time doesn't pass as fast as the virtual time of tests. */
export async function waitUntil(ready: () => unknown): Promise<void> {
  while (!ready()) await new Promise<void>((done) => clock.after(50, done));
}

/** Signs in as a guest and waits for the hall, with its automatic popups switched off. */
export async function enterHall(): Promise<void> {
  const isVisible = (name: WindowName) => hub.uiManager.getUIVisible(name);
  void hub.myApp.start();
  await waitUntil(() => isVisible('uiLoginMain'));
  hub.activityManager.checkActiveShow = async () => false;
  // Example screens raise the account level, and the message about that would cover them.
  hub.accountManager.setLevelUp = () => {};
  hub.loginService.call_login({ loginMethod: LoginMethod.GUEST });
  await waitUntil(() => isVisible('UiHallMain') && !isVisible('uiLoginMain'));
}

/** Returns a function that opens a window over the running hall. */
export const overHall =
  <Name extends WindowName>(name: Name, ...args: ShowArgs<Name>): (() => Promise<FormOf<Name> | null>) =>
  async () => {
    await enterHall();
    return openForm(name, ...args);
  };
