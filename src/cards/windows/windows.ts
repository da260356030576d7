import './UiPokerDiss.ts';
import './UiPokerDissInfo.ts';
import './UiPokerSetting.ts';
