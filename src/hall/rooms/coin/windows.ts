import './UiGoldCollection.ts';
import './UiGoldMain.ts';
