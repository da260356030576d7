import { enterHall } from '../../../demo/enterHall.ts';
import { hub } from '../../../hub.ts';
import { createExampleBoard, showBoard } from '../../../table/exampleTable.ts';

/**
 * Shows a scene of the new players' story from its beginning. The scene continues by itself, so a screenshot has to be
 * taken at once.
 */
const openScene = (step: number) => async () => {
  await enterHall();
  hub.storyGuideHelper.curGuide = step;
  const form = await hub.uiManager.getUiFrmPromise('uiHallStoryGuide');
  form!.show();
  void form!.showGuide(step);
};

export const shots = {
  storyBegins: openScene(0),
  storyCall: openScene(1),
  storyTable: openScene(101),
  storyBack: openScene(9),
  storyEnds: openScene(11),
  storyOverTable: async () => {
    await openScene(101)();
    await showBoard(createExampleBoard());
  },
};
