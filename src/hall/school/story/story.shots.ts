import { enterHall } from '../../../demo/enterHall.ts';
import { hub } from '../../../hub.ts';
import { middle, showBoard } from '../../../table/exampleTable.ts';

/** Shows the beginning of a scene. If the screenshot is taken later, the story has continued. */
const scene = (step: number) => async () => {
  await enterHall();
  hub.storyGuideHelper.curGuide = step;
  const form = await hub.uiManager.getUiFrmPromise('uiHallStoryGuide');
  form!.show();
  void form!.showGuide(step);
};

export const shots = {
  storyBegins: scene(0),
  storyCall: scene(1),
  storyTable: scene(101),
  storyBack: scene(9),
  storyEnds: scene(11),
  storyOverTable: async () => {
    await scene(101)();
    await showBoard(middle());
  },
};
