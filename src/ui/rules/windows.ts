import './UiActNotice.ts';
import './UiActPicture.ts';
import './UiActRule.ts';
