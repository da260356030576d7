import './UiCityMain.ts';
import './UiTownUp.ts';
