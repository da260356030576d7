import './comeBacks.ts';
import './uiActBackGold.ts';
import './uiActKingBack_New.ts';
import './uiActRebornPackage.ts';
import './uiActSkyFallGoodLuck.ts';
import './uiActStagecomebackGift.ts';
