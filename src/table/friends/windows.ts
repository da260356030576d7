import './uiBfdismiss.ts';
import './uiGameIndesk.ts';
import './uibfRoomInfo.ts';
import './uibfgamerecord.ts';
import './uibfgpsinfo.ts';
import './uibfresult.ts';
import './uigamescore.ts';
