/*
 * Prepares shots of the streamers' fan clubs and of the windows around them. The club shots first
 * enter the hall, some of them after buying the goods that make the player a member, and then load
 * the clubs from the hall as the windows need them. Other shots open a window over the hall with
 * fixed data or go through the activity centre.
 */
import { markPopupShown } from '../../../core/records/popupsShown.ts';
import type { Club } from '../../../core/wire/hall/clubs.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { enterHall, overHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';
import { request } from '../../../net/request.ts';
import { Hunt } from '../../../table/coins/hunt.ts';
import { openedByButton } from '../../activities/base/openedByButton.ts';
import { inCentre } from '../../activities/centre/centre.shots.ts';
import { askToEquip, askToJoin } from './clubs/cardQuestions.ts';
import { openClubs } from './clubs/openClubs.ts';

/** Opens the hall for a player who is a member of some streamers' fan clubs. */
async function enterAsFan(): Promise<void> {
  await enterHall();
  // Each purchase is awaited, so the memberships exist before a shot asks for the list of clubs.
  for (const goods_id of [25102, 25103]) await request(Hall.buyGoods, { goods_id });
}

/**
 * Without a reply this throws, so the shot fails instead of showing an empty window.
 */
const clubsOf = async (): Promise<Club[]> => (await hub.fansClubHelper.getFansClubList())!.fanclub_list;

/** Opens the fan club at this position of the list, the way a tap on the list does. */
const openClub = (at: number) => async () => {
  // Comes before the list is loaded, so that the list already includes the new memberships.
  await enterAsFan();
  const club = (await clubsOf())[at]!;
  const reply = await hub.fansClubHelper.getFansClubInfo(club.id);
  // The window takes both the details and the entry from the list, hence the two requests.
  return openForm('uiAnchorFansClubInfo', reply!.info, club);
};

/**
 * The entries are functions, but the data passed to `overHall` is built when this module loads.
 * The older record of `uiActSnipeRecord` is 90,061 seconds old then: one day, one hour, one minute
 * and one second.
 */
export const shots = {
  uiAnchorFansClub: async () => {
    await enterAsFan();
    await openClubs();
  },
  uiAnchorFansClubInfo: openClub(1),
  clubNotJoined: openClub(3),
  clubWithoutHands: openClub(4),
  // Enters without buying anything, so the question to join is put to a player who hasn't gained a
  // membership here.
  joinClub: async () => {
    await enterHall();
    askToJoin(4);
  },
  wearFansCard: async () => {
    await enterAsFan();
    // Takes the second club of the list, the same one that `openClub(1)` shows.
    const [, joined] = await clubsOf();
    askToEquip(joined!, false, () => {});
  },
  huntExplained: openedByButton(2503, 44),
  uiActSnipeZB: async () => {
    // Recorded before the hall is entered, so the popup already counts as shown by then.
    markPopupShown('goldPopUi', 'uiActSnipeZB');
    // `openedByButton` returns a shot, so it has to be called once more to run.
    await openedByButton(2503, 44)();
  },
  uiActSnipeRecord: overHall('uiActSnipeRecord', {
    uid: 100203,
    record: [
      { solo: 100203, suc: 1, tm: Date.now() / 1000 - 30 },
      { solo: 100318, suc: 0, tm: Date.now() / 1000 - 90_061 },
    ],
  }),
  SnipePopDialog: overHall('SnipePopDialog', { type: Hunt.WON, uidArr: [100203, 100318] }),
  huntedNow: overHall('SnipePopDialog', { type: Hunt.BEGUN, uidArr: [] }),
  uiSnipeSubsidy: overHall('uiSnipeSubsidy', { props: [{ prop_id: 2, prop_num: 3000 }] }),
  UiActAnchor: inCentre(2501),
  uiActLiveReward: inCentre(2502),
  anchorsInCentre: inCentre(1114),
};
