/*
 * Merges the room functions of the neighbouring modules into the stored `deskRecord`, so that
 * callers reach them through a single object. `Object.assign` changes its target and returns it,
 * so `deskManager` and `deskRecord` are the same object and share `last_roomid` and
 * `lastCreateRule`. If two sources had a member of the same name, the later one would win. Push
 * messages reach the handler table only after `wake` has registered the listeners.
 */
import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { DataHelper } from '../../core/records/DataHelper.ts';
import { handlePush, type PushHandlers } from '../../core/wire/pushes.ts';
import type { Stop } from '../../engine/clock.ts';
import { toGlodGameReplay } from './coinReplay.ts';
import { deskRecord } from './deskRecord.ts';
import { checkAndEnterGameByRoomId, enter_game_scene } from './entry.ts';
import { checkSession, checkShowSession, getLastSession, setLastSession } from './higherRoom.ts';
import { checkGoldLeave } from './leaveOffer.ts';
import { canEnter_c10ttl, checkAndEnterGameC10ttlByRoomId, enter_c10game_scene } from './makeTen.ts';
import { matchGame, onDeskFound, showChangeDeskTips } from './matching.ts';
import * as nextHand from './nextHand.ts';
import * as otherEntries from './otherEntries.ts';
import * as prizePools from './prizePools.ts';
import * as roomChoice from './roomChoice.ts';

declare module '../../hub.ts' {
  interface Hub {
    /**
     * Leaves out the members inherited from `DataHelper`, so code that goes through `hub` sees the
     * room functions and the two stored fields, but not the record's storage machinery.
     */
    deskManager: Omit<typeof deskManager, keyof DataHelper>;
  }
}

/** Handlers for push messages about coin rooms. */
const pushHandlers: PushHandlers = {
  deskFound: onDeskFound,
  coinHandSettled: nextHand.onHandOver,
  changeDesk: nextHand.onChangeDesk,
};

/** Enters coin rooms, moves from one to another, and leaves them. */
export const deskManager = Object.assign(deskRecord, {
  checkAndEnterGameByRoomId,
  enter_game_scene,
  ...otherEntries,
  checkAndEnterGameC10ttlByRoomId,
  canEnter_c10ttl,
  enter_c10game_scene,
  matchGame,
  showChangeDeskTips,
  ...roomChoice,
  ...nextHand,
  toGlodGameReplay,
  checkSession,
  setLastSession,
  getLastSession,
  checkShowSession,
  checkGoldLeave,
  ...prizePools,

  // Returns one `Stop` that covers both listeners, so the caller has to keep it to end them
  // together.
  wake(): Stop {
    return combineStops(
      eventMananger.AddListener(EventName.on_deal_hallmsg, (id, message) => handlePush(pushHandlers, id, message)),
      eventMananger.AddListener(EventName.on_fastgame, otherEntries.on_fastGame),
    );
  },
});
