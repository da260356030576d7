import './UiHallTip.ts';
import './UiMask.ts';
import './UiToast.ts';
import './UiWaiting.ts';
