import './UiHallFeedback.ts';
import './UiMulitBuy.ts';
import './UigpsTip.ts';
import './uiAdvertisingPopup.ts';
import './uiMergeNotice.ts';
import './uiPrivacyManagement.ts';
