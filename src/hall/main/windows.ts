import './marquee/UiMarquee.ts';
import './UiHallMain.ts';
