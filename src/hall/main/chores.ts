/*
 * Maps short names to calls on the managers, so that callers of `run` pick chores by name. `run`
 * starts them in the order given without waiting for asynchronous ones, whose promises are
 * dropped, so a later chore can't rely on an earlier one's result.
 */
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { hub } from '../../hub.ts';
import { tellResults } from './assistantTalk.ts';

/** What the hall has others look after when the player comes into it. */
const CHORES = {
  activities: () => {
    void hub.activityManager.checkStaticActive(SCENE_TYPE.TYPE_5);
    void hub.activityManager.checkStaticActive(SCENE_TYPE.TYPE_34);
  },
  supplies: () => hub.guidehelper.requestSupplies(),
  // The gold box is checked only once the town's info request has resolved.
  town: () => void hub.townBaseManager.getMyTownBaseInfo(0).then(() => hub.townBaseManager.checkGoldBox()),
  popups: () => hub.activityManager.checkLoginActShow(),
  afterGame: () => void hub.activityManager.checkActiveShow(SCENE_TYPE.TYPE_6),
  freeCoins: () => void hub.activityManager.checkSpecialRedPoint(),
  quiet: () => {
    hub.userManager.funcList = [];
    hub.miniGame.hideBanner();
  },
  results: tellResults,
  achievements: () => hub.achieveMgr.checkRedPoint(),
  tables: () => eventMananger.sendEvent(EventName.on_dealabtable),
} satisfies Record<string, () => void>;
export type Chore = keyof typeof CHORES;

/**
 * An exception thrown synchronously by one chore keeps those after it from running.
 */
export function run(...chores: Chore[]): void {
  for (const chore of chores) CHORES[chore]();
}
