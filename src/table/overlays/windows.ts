import { window } from '../../ui/forms/UI_CONFIG.ts';
import { choiceLayout, type TimedChoice, timedChoice } from '../families/timedChoice.ts';
import './uiGameAssistantTip.ts';
import './uiGameUserCharm.ts';
import './uiGamerain_windy.ts';
import './uigameLaizi.ts';
import './uigameOperTips.ts';
import './uigameShowAiPai.ts';
import './uiGametips.ts';
import './uihalllive.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGameLazhuang: TimedChoice;
    uigamezhuangselect: TimedChoice;
  }
}

/** Before the deal, each player except the banker may raise the stake between themselves and the banker (拉庄). */
const raiseChoice = timedChoice({ question: '请选择是否拉庄...', waitingText: '请等待其他玩家选择拉庄...' });
window('ui_game_base://UiGameLazhuang', choiceLayout(['不拉', '拉1', '拉2', '拉3']))(raiseChoice);

/** Before the deal, the banker may choose 坐庄, which doubles the stake between the banker and the other players. */
const bankerChoice = timedChoice({ question: '请选择是否坐庄...', waitingText: '等待庄家选择坐庄...' });
window('ui_game_base://uigamezhuangselect', choiceLayout(['不坐', '坐庄']))(bankerChoice);
