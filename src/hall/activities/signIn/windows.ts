import './sevenSignIns.ts';
import './uiActBuqian.ts';
import './uiActMonthSign.ts';
import './uiActSignIn.ts';
import './UiActTimeLogin.ts';
import './uiActVipSignin.ts';
