/*
 * Opens three divine-beast windows over the hall, with made-up answers in place of the service's.
 * The answers are put in place when a shot is run, not when the module is loaded, so their times
 * are relative to that moment.
 */
import { markPopupShown } from '../../../core/records/popupsShown.ts';
import { overHall } from '../../../demo/enterHall.ts';
import { hub } from '../../../hub.ts';
import type { ShowArgs, WindowName } from '../../../ui/forms/Forms.ts';

const HOUR = 3600;

/**
 * Replaces the server's responses about the divine-beast rooms: the first room is open now, and the second one was open
 * earlier.
 */
function replaceRoomRequests(): void {
  // Without this mark, the window with the rooms could open the rules on top of itself, as it does
  // on a first visit.
  markPopupShown('gamePopUi', 'uiShenshouRoom');

  const now = Math.floor(Date.now() / 1000);
  const progress = {
    ju: 1,
    ju_limit: 3,
    win_score: 36_000,
    recv_type: [0, 0, 2, 30] as [number, number, number, number],
  };

  const past = { room_id: 2002, start: now - 30 * HOUR, end: now - 28 * HOUR, ju: 3, limit: 3, score: 88_000, recv: 1 };
  const open = { room_id: 2001, start: now - HOUR, end: now + HOUR, ju: 1, limit: 3, score: 36_000, recv: 0 };

  hub.shenshouService.getShenshouRoomList = async () => ({
    ret: 1,
    data: { 2001: { room_id: 2001, active: 1, expire_at: open.end, ...progress } },
  });
  // The copy with `recv` 0 adds a past room whose reward wasn't claimed, so the list shows both
  // texts for rewards.
  hub.shenshouService.getShenshouRecordList = async () => ({ ret: 1, data: [past, open, { ...past, recv: 0 }] });
}

const withRooms =
  <Name extends WindowName>(name: Name, ...args: ShowArgs<Name>) =>
  () => {
    replaceRoomRequests();
    return overHall(name, ...args)();
  };

export const shots = {
  beastRooms: withRooms('uiShenshouRoom'),
  beastRecords: withRooms('uiShenshouRecord'),
  beastOpen: withRooms('uigameslreasure', { room_id: 2001 }),
};
