import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { showForm } from '../../ui/forms/showForm.ts';

/** IDs of rows in `onoff` that are looked up by number instead of by name. */
const CHOOSE_GAME_SWITCH = 33;
const FOUR_GAMES_SWITCH = 25;
/** Row of `Client_Config` that defines what `UiHallGuideFour` offers. */
const FOUR_GAMES_ROW = 20;

/** True if a feature is switched on. In this table, 0 means on. */
const isOn = (id: number) => D.onoff[id]?.ids === 0;

/** Shows the first window for a new account, unless the story for new players opens instead. */
export async function welcomeNewPlayer(): Promise<void> {
  const hasStory = await hub.storyGuideHelper.checkCurGuideState();
  if (hasStory) return;

  if (isOn(CHOOSE_GAME_SWITCH)) {
    // On a slow connection, the hall may still be loading.
    if (globalData.isFirstGuide) hub.uiManager.getUiFrm('UiHallMain', (hall) => hall.showSelGameGuide());
    return;
  }

  const { globalArry, globalString } = D.Client_Config[FOUR_GAMES_ROW] ?? {};
  const hasGamesToOffer = !!globalArry?.length && !!globalString;
  const windowName = isOn(FOUR_GAMES_SWITCH) && hasGamesToOffer ? 'UiHallGuideFour' : 'UiNewPlayerGift';
  showForm(windowName);
}
