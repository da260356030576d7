import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { hub } from '../../../hub.ts';
import { HALL_CHECK } from '../../../services/activity/newgiftMgr.ts';
import type { Act } from './scenes.ts';
import type { uiHallStoryGuide } from './uiHallStoryGuide.ts';

/** What each `act` in the scenes of the new players' story does. */
export const ACTS: Record<Act, (story: uiHallStoryGuide) => unknown> = {
  next: (story) => {
    hub.storyGuideHelper.setGuide();
    void story.showGuide();
  },

  table: () => {
    // The seat is requested in step 3 of the story, which is still at step 1.
    hub.storyGuideHelper.setGuide();
    hub.storyGuideHelper.setGuide();
    return hub.storyGuideHelper.startCanju();
  },

  gift: async (story) => {
    await hub.newgiftMgr.startGuideAward(HALL_CHECK);
    // Wait until the gift has been taken or declined, and all of its rewards have been shown.
    while (hub.uiManager.getUIVisible('UiNewGift') || hub.userManager.funcList.length) await story.wait(0.5);
  },

  close: (story) => story.hide(),

  leave: (story) => {
    hub.storyGuideHelper.setGuide();
    story.hide();
    // The activity buttons are hidden during the story. A return from the table updates them, too.
    if (hub.scenceManager.isInHall()) hub.uiManager.get_loaded_ui('UiHallMain')?.refresh('activities');
    else eventMananger.sendEvent(EventName.on_gamebf__closeroom, pointAtGames);
  },
};

function pointAtGames(): void {
  hub.uiManager.get_loaded_ui('UiHallMain')?.startAnimFiger();
}
