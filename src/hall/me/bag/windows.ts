import './UiHallBag.ts';
import './uiBackpack.ts';
