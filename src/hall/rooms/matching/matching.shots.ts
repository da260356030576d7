import { enterHall } from '../../../demo/enterHall.ts';
import { clock } from '../../../engine/clock.ts';
import { checkSession } from '../../../services/rooms/higherRoom.ts';
import { ruleRow } from '../../../services/rooms/roomRows.ts';

const BLOOD = 401;

export const shots = {
  uihalldoubletip: async () => {
    await enterHall();
    // Wait, because the first update of the bag would close the offer.
    await new Promise<void>((done) => clock.after(1500, done));
    checkSession(BLOOD, ruleRow(BLOOD)!.roomid[0]!, 'shot');
  },
};
