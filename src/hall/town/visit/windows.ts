import './UiCityOther.ts';
import '../stage/UiTownMain.ts';
import '../stage/UiTownOther.ts';
