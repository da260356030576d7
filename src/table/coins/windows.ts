import './uigameBaoPeiCardBuyTip.ts';
import './uigameBaoPeiUseTip.ts';
import './uiGameGoldReady.ts';
import './uiGameGoldRecord.ts';
import './uigameHitFly.ts';
import './uigameProfit.ts';
