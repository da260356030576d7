import './UiAccount.ts';
import './uiaccountlevelup.ts';
