import './UiDuiHuanAddress.ts';
import './UiDuiHuanConfirm.ts';
import './UiDuiHuanLayer.ts';
import './UiDuiHuanRecord.ts';
import './UiPhoneCharge.ts';
