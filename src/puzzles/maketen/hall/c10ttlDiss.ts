import { globalData } from '../../../core/state/GlobalData.ts';
import { timeDuration } from '../../../core/tools/times.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { showPlayer } from '../../../services/player/showPlayer.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { badge } from '../../../ui/kit/elements/rewards.ts';
import { live } from '../../../ui/kit/elements/rows.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';
import type { c10ttlGameDesk } from '../board/c10ttlGameDesk.ts';
import { EndedBy, reportEnd } from '../board/deskControls.ts';
import { levelOf } from '../levels.ts';
import { enterLevel } from './enterLevel.ts';
import { Revival, revivalButtons } from './Revival.ts';
import { askToLeave, outcome, showOutcome } from './resultLayout.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlDiss: c10ttlDiss;
  }
}

const layout = dialog(
  { size: [700, 480], stays: true },
  {
    outcome: outcome(190),
    'words@Label': text('', { at: [0, 58], fontSize: 26, weight: 700, color: INK.second }),
    'rank_root@': card(
      { at: [0, 28], size: [480, 92], hidden: true },
      {
        'head@Sprite': image('art://face-01', { at: [-190, 0], size: [64, 64] }),
        'user_name@Label': text('', { at: [-146, 18], anchor: [0, 0.5], fontSize: 22, color: INK.second }),
        'score@Label': text('', { at: [-146, -16], anchor: [0, 0.5], fontSize: 30, weight: 900, color: INK.warning }),
        'new_win@': badge('新纪录', 'red', { at: [180, 0], hidden: true }),
      },
    ),
    'revival@': revivalButtons({ at: [0, -62] }),
    buttons: live(
      { at: [0, -168], layout: { spacingX: 28 } },
      {
        'btn_hall@': btn('返回', { size: [190, 72], color: 'jade' }),
        'btn_goon@': btn('再来一局', { size: [230, 72], font: 'text' }),
      },
    ),
    'btnClose@': closeBtn(),
  },
);

/** How a level ended, and ways to go on; a lost one can be shuffled back to life. */
@window('ui_c10ttl://c10ttlDiss', layout)
export class c10ttlDiss extends formOf(layout) {
  private revive!: Revival;

  override init(node: Node): void {
    super.init(node);
    this.revive = new Revival(this.revival, this);
    UIEventListener.Get(this.btn_goon).Click(() => enterLevel(this.board.game_Data.game_mode, this));
    for (const button of [this.btn_hall, this.btnClose])
      UIEventListener.Get(button, false, true).Click(() => askToLeave(this, this.board));
  }

  private get board(): c10ttlGameDesk {
    return globalData.c10_GameDesk;
  }

  override reload(isWin: boolean): void {
    const { game_mode } = this.board.game_Data;
    const cost = levelOf(game_mode)?.costNum ?? 0;
    showOutcome(this, isWin);
    this.btn_goon
      .child('text')!
      .component('Label')!
      .assign({ text: cost ? `再来一局 -${cost}` : '再来一局' });
    this.words.text = isWin ? '所有的牌都翻开了！' : '没有可以消除的牌了';
    this.revive.show(!isWin);
    reportEnd(this.board, isWin ? EndedBy.win : EndedBy.loss);
    const isRanked = game_mode === C10TTL_MODE.RANK_SCORE || game_mode === C10TTL_MODE.RANK_TIME;
    this.rank_root.active = isRanked;
    this.words.node.active = !isRanked;
    if (isRanked) void this.set_RankInfo(isWin);
  }

  /** Points always count, a time only when the board was cleared. */
  private async set_RankInfo(isWin: boolean): Promise<void> {
    const still = this.opening();
    const { topLayer, game_Data } = this.board;
    const byScore = game_Data.game_mode === C10TTL_MODE.RANK_SCORE;
    this.new_win.active = false;
    this.score.text = byScore ? `${topLayer.all_Score}分` : isWin ? timeDuration(topLayer.all_Time) : '未通过';
    void showPlayer(globalData.myUid, { head: this.head, name: this.user_name, width: 8 });
    if (!byScore && !isWin) return;
    const service = hub.GC10ttlService;
    const reply = await (byScore
      ? service.sendGameEndData(1, 0, topLayer.all_Score, game_Data.combo.best)
      : service.sendGameEndData(2, topLayer.all_Time));
    if (still()) this.new_win.active = isWin && reply?.is_new === 2;
  }
}
