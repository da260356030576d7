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
    // Moves on by two steps of the story at once, because the seat is requested in the step after the next.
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
    if (!hub.scenceManager.isInHall()) eventMananger.sendEvent(EventName.on_gamebf__closeroom, pointAtGames);
  },
};

function pointAtGames(): void {
  hub.uiManager.get_loaded_ui('UiHallMain')?.leadOn();
}
