import './UiHallGuideFour.ts';
import './UiNewGift.ts';
import './UiNewPlayerGift.ts';
import './uiNewPlayerActivity.ts';
