import './board/endgameTeachingPannel.ts';
import './endgameLevelPanel.ts';
import './endgameMJDIYPannel.ts';
import './endgameSettingPannel.ts';
