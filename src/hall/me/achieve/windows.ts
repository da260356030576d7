import './UiAchieveMain.ts';
import './uiAchieveLevel.ts';
import './uiAchieveTip.ts';
