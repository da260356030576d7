import { globalData } from '../../core/state/GlobalData.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';
import { choiceLayout, TimedChoice } from '../families/timedChoice.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGameLazhuang: UiGameLazhuang;
  }
}

/** The banker raises by himself. */
const BANKER = 1;

/** Who is not the banker may raise the stake against him before the deal. */
@window('ui_game_base://UiGameLazhuang', choiceLayout(['不拉', '拉1', '拉2', '拉3']))
export class UiGameLazhuang extends TimedChoice {
  override reload(count: number, answer: (value: number) => void): void {
    const isBanker = (globalData.gameData as mjDataBase).currZhuangSite === globalData.mySite;
    if (!isBanker) {
      this.ask('请选择是否拉庄...', count, answer);
      return;
    }
    answer(BANKER);
    this.hide();
  }

  protected override choose(value: number): void {
    super.choose(value);
    this.waitForOthers('请等待其他玩家选择拉庄...');
  }
}
