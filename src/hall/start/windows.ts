import './UiPreload.ts';
import './UiUpdater.ts';
import './uiLoginMain.ts';
import './uiPhoneLogin.ts';
