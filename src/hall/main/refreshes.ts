import { FunctionType } from '../../core/config/FunctionType.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { announceResultsOrInvite, announceResultsOrStop, isAssistantHinted, showAssistant } from './assistantTalk.ts';
import { WITH_RECORD } from './reactions.ts';
import { showSecondCoinTip } from './secondCoinTip.ts';
import type { UiHallMain } from './UiHallMain.ts';

const fetchPlayer = () => hub.userManager.getUserDetailedInfo({ target_user_id: globalData.myUid }, 0);

/** Everything that the hall can refresh, either itself or through other modules. */
export const REFRESHES = {
  // Parts of the hall itself.
  player: ({ panel }) => panel.showPlayer(),
  level: ({ panel }) => panel.showLevel(),
  vip: ({ panel }) => panel.showVip(),
  fast: ({ fastStart }) => fastStart.chooseRoom(),
  lastRules: ({ games }) => {
    for (const game of games) game.showLastRule();
  },
  counts: ({ games }) => {
    for (const game of games) game.countPlayers();
  },
  locks: (hall) => hall.showLocks(),
  buttons: (hall) => hall.showButtons(),
  secondCoin: (hall) => void showSecondCoinTip(hall.extratips_6, hall.lbextratips_6, hall.fastStart.changci_id),
  /** Fetches whether the player may pay for goods. The response arrives as an event. */
  shop: () => void hub.accountManager.getCanCharge(),
  exchange: async (hall) => {
    await hub.accountManager.getCanDuihuan();
    if (hall.isValid) hall.showButtons();
  },
  record: async (hall) => {
    await fetchPlayer();
    if (hall.isValid) hall.refresh(...WITH_RECORD);
  },

  // The player's assistant in the hall: her figure, what she says, and the hint to tap her.
  assistant: showAssistant,
  newAssistant: () => void fetchPlayer().then(showAssistant),
  assistantHint: ({ assistanttips }) => {
    assistanttips.active = isAssistantHinted();
  },
  call: announceResultsOrInvite,
  results: announceResultsOrStop,

  // Handled by other modules.
  activities: () => {
    void hub.activityManager.checkStaticActive(SCENE_TYPE.HALL);
    void hub.activityManager.checkStaticActive(SCENE_TYPE.HALL_TOP_RIGHT);
  },
  popups: () => hub.activityManager.checkLoginActShow(),
  popupsAfterGame: () => void hub.activityManager.checkActiveShow(SCENE_TYPE.BACK_IN_HALL),
  dropWaitingPopups: () => {
    hub.userManager.funcList = [];
  },
  noBanner: () => hub.miniGame.hideBanner(),
  /** Continues with announcements that were interrupted when the player went to a table. */
  news: () => hub.marqueeManager.showNextMarquee(),
  supplies: () => hub.guidehelper.requestSupplies(),
  freeCoins: () => void hub.activityManager.checkSpecialRedPoint(),
  levelRewards: () => void hub.accountManager.getFreeCanGet(),
  achievements: () => hub.achieveMgr.checkRedPoint(),
  town: () => {
    if (!onOffManager.checkFunctionOpen(FunctionType.town)) return;
    void hub.townBaseManager.getMyTownBaseInfo(0).then(() => hub.townBaseManager.checkGoldBox());
  },
  /** Selects the rows of the configuration tables that are for the player's A/B test groups. */
  tables: () => eventMananger.sendEvent(EventName.on_dealabtable),
} satisfies Record<string, (hall: UiHallMain) => unknown>;
export type Refresh = keyof typeof REFRESHES;
