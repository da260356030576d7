import './UiHallGuiZuVip.ts';
import './uihallvip.ts';
import './uihallvipnew.ts';
