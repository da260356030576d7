import './UiCityOther.ts';
import './UiTownMain.ts';
import './UiTownOther.ts';
