import './UiPropRewards.ts';
import './UiPropRewards_Vip.ts';
import './UiVipLevelUpNew.ts';
import './uiPanicReward.ts';
import './uiSecondCoinTips.ts';
import './uiviplevelup.ts';
