import './UiHallInformationflow.ts';
import './UiUserHome.ts';
import './uiHallChangeInfo.ts';
import './uihallresult.ts';
import './uiUserInfoManagement.ts';
import './uiexchangesuibei.ts';
