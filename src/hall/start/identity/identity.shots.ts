/*
 * Demo shots of the identity window, with the verified identity or with the entry fields.
 */
import { enterHall, overHall } from '../../../demo/enterHall.ts';
import { setSession } from '../../../demo/setSession.ts';
import { openForm } from '../../../demo/shots.ts';

export const shots = {
  provenIdentity: overHall('uiVerify'),
  uiVerify: async () => {
    await enterHall();
    // Must precede the opening, which picks the entry fields when the card number is empty.
    setSession({ card_ID: '' });
    await openForm('uiVerify');
  },
};
