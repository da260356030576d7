import './uiActC10Wheel.ts';
import './UiActLotteryWheel.ts';
