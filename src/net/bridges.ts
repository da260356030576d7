import { ExceptionReport } from './analytics/ExceptionReport.ts';
import { ThinkingHelper } from './analytics/ThinkingHelper.ts';
import { AdHelper } from './commercials/AdHelper.ts';
import { ThirdAdvertHelper } from './commercials/ThirdAdvertHelper.ts';
import { h5Sdk } from './hostPage/h5Sdk.ts';
import { clipData } from './miniGame/clipData.ts';
import { LiveHelper } from './miniGame/LiveHelper.ts';
import { MiniGame } from './miniGame/MiniGame.ts';
import { WechatClickManager } from './miniGame/WechatClickManager.ts';
import { ShareHelper } from './share/ShareHelper.ts';
import { sdkHelper } from './shell/sdkHelper.ts';
import { shellPictures } from './shell/shellPictures.ts';

/** The instances that communicate with platforms, in the order in which their `wake` methods have to run. */
export const createBridges = () => ({
  GSdkHelper: new sdkHelper(),
  shellPictures,
  Gh5Sdk: new h5Sdk(),
  miniGame: new MiniGame(),
  thinkingHelper: new ThinkingHelper(),
  GExceptionReport: new ExceptionReport(),
  thirdAdvertHelper: new ThirdAdvertHelper(),
  adHelper: new AdHelper(),
  shareHelper: new ShareHelper(),
  liveHelper: new LiveHelper(),
  clipData,
  wechatClickManager: new WechatClickManager(),
});
