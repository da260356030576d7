import { markPopupShown } from '../../../core/records/popupsShown.ts';
import type { Club } from '../../../core/wire/hall/clubs.ts';
import { enterHall, overHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';
import { Hunt } from '../../../table/coins/hunt.ts';
import { byButton } from '../../activities/base/byButton.ts';
import { inCentre } from '../../activities/centre/centre.shots.ts';
import { askToJoin, askToWear } from './clubs/cardQuestions.ts';
import { openClubs } from './clubs/openClubs.ts';

const clubsOf = async (): Promise<Club[]> => (await hub.fansClubHelper.getFansClubList())!.fanclub_list;

/** A club of the list, as it is entered there. */
const club = (at: number) => async () => {
  await enterHall();
  const clubs = await clubsOf();
  const reply = await hub.fansClubHelper.getFansClubInfo(clubs[at]!.id);
  return openForm('uiAnchorFansClubInfo', reply!.info, clubs[at]);
};

export const shots = {
  uiAnchorMain: overHall('uiAnchorMain'),
  uiAnchorFansClub: async () => {
    await enterHall();
    await openClubs();
  },
  uiAnchorFansClubInfo: club(0),
  clubNotJoined: club(3),
  clubWithoutHands: club(2),
  joinClub: async () => {
    await enterHall();
    askToJoin(4);
  },
  wearFansCard: async () => {
    await enterHall();
    const [first] = await clubsOf();
    askToWear(first!, false, () => {});
  },
  huntExplained: byButton(2503, 44),
  uiActSnipeZB: async () => {
    markPopupShown('goldPopUi', 'uiActSnipeZB');
    await byButton(2503, 44)();
  },
  uiActSnipeRecord: overHall('uiActSnipeRecord', {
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
