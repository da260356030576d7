/*
 * Puts a timed question to the banker and a waiting text before everyone else, and reports the
 * result through the `answer` callback in both cases.
 */
import { globalData } from '../../core/state/GlobalData.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';
import { choiceLayout, TimedChoice } from '../families/timedChoice.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamezhuangselect: uigamezhuangselect;
  }
}

/** Asks the banker whether he stays. */
@window('ui_game_base://uigamezhuangselect', choiceLayout(['不坐', '坐庄']))
export class uigamezhuangselect extends TimedChoice {
  /** Who is not asked answers nothing. */
  override reload(answer: (value: number | null) => void): void {
    const isBanker = (globalData.gameData as mjDataBase).currZhuangSite === globalData.mySite;
    if (isBanker) {
      this.ask('请选择是否坐庄...', 2, answer);
      return;
    }
    // The text stays on screen, but `answer` gets null right away, so the caller doesn't have to
    // wait for a choice that this player can't make.
    this.waitForOthers('等待庄家选择坐庄...');
    answer(null);
  }

  protected override choose(value: number): void {
    super.choose(value);
    this.hide();
  }
}
