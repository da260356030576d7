import { insist } from '../../core/tools/insist.ts';
import type { HallReply } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { requestUntilAnswered } from '../../services/activity/activityService.ts';
import { done, doneOrTold } from '../../services/shared/replies.ts';
import { payEntry } from '../shared/payEntry.ts';
import { type Use, useUp } from '../shared/useUp.ts';
import { theDesk } from './board/gameDesk_mjxxl.ts';
import { forgetGame } from './board/keptGame.ts';
import { GAME, getLevelConfig } from './levels.ts';

/** The hall's side of the elimination game: what a game costs, the player's floor, and results. */
export const mjxxlStrengthManager = {
  /** The floor that the player has to pass next; 0 until the hall has told it. */
  curr_climbing_level: 0,

  propUse: (use: Use): Promise<boolean> => useUp(use, 0, 0),

  /** Takes what a game costs, then runs `start`. */
  checkEnter(mode: number, start: () => void): Promise<void> {
    return payEntry({
      level: getLevelConfig(mode, this.curr_climbing_level),
      propUse: this.propUse,
      offerMore: () => {
        hub.UiToast.showToast('体力不足！');
        hub.uiManager.getUiFrm('mjxxlBuyStrength', (form) => form.show());
      },
      start,
    });
  },

  /** Pays for a game and deals it; `form` is where it was chosen. */
  enter(mode: number, form: { hide(): void }): void {
    void this.checkEnter(mode, () => {
      // He may have left meanwhile.
      if (!theDesk()) return;
      theDesk().game_start(mode, this.curr_climbing_level);
      hub.uiManager.HideFrm('mjxxlStart');
      form.hide();
    });
  },

  back_game_hall(): void {
    if (!theDesk().data?.is_game_end) forgetGame();
    theDesk().on_init();
    hub.uiManager.getUiFrm('mjxxlStart', (form) => form.show());
  },

  // ---- the tower

  /** Null when it can't be had. */
  async get_cur_climbing_level(): Promise<number | null> {
    const reply = doneOrTold(await insist(() => request(155021, { game_id: GAME })));
    if (reply) this.curr_climbing_level = reply.current_layers || 1;
    return reply && this.curr_climbing_level;
  },

  /** The floor's number makes it safe to say so again until it is heard. */
  async req_climbingTower_appear(layer: number): Promise<HallReply<155022> | null> {
    const answer = await requestUntilAnswered(155022, { game_id: GAME, layer });
    if (answer) forgetGame();
    const reply = doneOrTold(answer);
    if (reply) this.curr_climbing_level = reply.current_layers ?? layer + 1;
    return reply;
  },

  // ---- rankings

  /** Type 1 is by points, 2 by seconds. */
  async req_setRank(rank_type: number, score: number, isWin: boolean): Promise<HallReply<155025> | null> {
    const result = { game_id: GAME, rank_type, score, settle_type: isWin ? 1 : 2 };
    const answer = await requestUntilAnswered(155025, result);
    if (answer) forgetGame();
    return done(answer);
  },

  async req_rankData(rank_type: number, rank_max = 10): Promise<HallReply<155026> | null> {
    return done(await request(155026, { game_id: GAME, rank_type, rank_max }));
  },
};
