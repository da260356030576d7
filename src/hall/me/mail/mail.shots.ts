/*
 * Prepares two scenes of the mail window: one with a mail opened, one with an empty list.
 */
import { enterHall, overHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { clock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';

export const shots = {
  plainMail: async () => {
    await overHall('UiHallMail')();
    // Wait until the mails have loaded.
    await new Promise<void>((resolve) => clock.after(500, resolve));
    // Opens the second mail, so at least two must have loaded by now.
    hub.uiManager.get_loaded_ui('UiHallMail')!.on_mail_selectChange(hub.mailManager.mails[1]!);
  },
  noMail: async () => {
    await enterHall();
    hub.mailManager.getMails = async (_id, done) => done([]);
    await openForm('UiHallMail');
  },
};
