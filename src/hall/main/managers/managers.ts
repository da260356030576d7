import { StoryGuideHelper } from '../../school/story/StoryGuideHelper.ts';
import { ABTestManager } from './ABTestManager.ts';
import { AdDeveloperHelper } from './AdDeveloperHelper.ts';
import { GuideManager } from './GuideManager.ts';
import { gpsManager } from './gpsManager.ts';
import { PosManager } from './PosManager.ts';
import { ReportHelper } from './ReportHelper.ts';
import { ShushuPushManager } from './ShushuPushManager.ts';

/** The hall's small managers, one instance of each. */
export const createHallManagers = () => ({
  ABTestManager: new ABTestManager(),
  shushuPushManager: new ShushuPushManager(),
  reportHelper: new ReportHelper(),
  adDeveloperHelper: new AdDeveloperHelper(),
  posManager: new PosManager(),
  gpsManager,
  guidemanager: new GuideManager(),
  storyGuideHelper: new StoryGuideHelper(),
});
