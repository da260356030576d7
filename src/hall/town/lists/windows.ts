import './UiRank.ts';
import './UiTownNotice.ts';
import './UiTownTask.ts';
