import './UiActPullNew.ts';
import './UiActShareGift.ts';
import './uiActSecondCoin.ts';
import './uiActSinglePicture.ts';
