import { successOrNull, successOrShowRefusal } from '../../core/tools/replies.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import { Hall, type HallReply } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { requestUntilAnswered } from '../../net/requestUntilAnswered.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { payEntry } from '../shared/payEntry.ts';
import { type PropCost, useUp } from '../shared/useUp.ts';
import { currentDesk } from './board/gameDesk_mjxxl.ts';
import { forgetGame } from './board/savedGame.ts';
import { ELIMINATION_GAME, getLevelConfig } from './levels.ts';

/** How a ranked game ended, as the server expects it. */
const SettleType = { won: 1, lost: 2 } as const;

/** Sends the tile-matching game's requests to the hall, such as payments and results. */
export const mjxxlStrengthManager = {
  /** The next floor that the player has to pass; 0 until the hall has sent it. */
  curr_climbing_level: 0,

  propUse: (use: PropCost): Promise<boolean> => useUp(use),

  /** Charges the price of a game, then runs `start`. */
  checkEnter(mode: number, start: () => void): Promise<void> {
    return payEntry({
      level: getLevelConfig(mode, this.curr_climbing_level),
      propUse: this.propUse,
      offerMore: () => {
        hub.UiToast.showToast('体力不足！');
        showForm('mjxxlBuyStrength');
      },
      start,
    });
  },

  /** Charges the price of a game and starts it. `form` is the window where it was chosen. */
  enter(mode: number, form: { hide(): void }): void {
    void this.checkEnter(mode, () => {
      // The player may have left the game meanwhile.
      if (!currentDesk()) return;
      currentDesk().game_start(mode, this.curr_climbing_level);
      hub.uiManager.HideFrm('mjxxlStart');
      form.hide();
    });
  },

  /** Returns to the start screen. A running game is given up. */
  back_game_hall(): void {
    if (!currentDesk().data?.is_game_end) forgetGame();
    currentDesk().on_init();
    showForm('mjxxlStart');
  },

  // ---- the tower

  /** Fetches the floor that the player has to pass next. Returns null if the request failed. */
  async get_cur_climbing_level(): Promise<number | null> {
    const reply = successOrShowRefusal(
      await retryUntilReply(() => request(Hall.getTowerFloor, { game_id: ELIMINATION_GAME })),
    );
    if (!reply) return null;
    this.curr_climbing_level = reply.current_layers || 1;
    return this.curr_climbing_level;
  },

  /**
   * Reports a passed floor. The request contains the floor's number, so it can safely be repeated until it is answered.
   */
  async req_climbingTower_appear(layer: number): Promise<HallReply<'passTowerFloor'> | null> {
    const response = await requestUntilAnswered(Hall.passTowerFloor, { game_id: ELIMINATION_GAME, layer });
    if (response) forgetGame();
    const reply = successOrShowRefusal(response);
    if (reply) this.curr_climbing_level = reply.current_layers ?? layer + 1;
    return reply;
  },

  // ---- rankings

  /** Submits a result: points for ranking type 1, seconds for type 2. */
  async req_setRank(
    rank_type: number,
    score: number,
    isWin: boolean,
  ): Promise<HallReply<'submitEliminationResult'> | null> {
    const settle_type = isWin ? SettleType.won : SettleType.lost;
    const result = { game_id: ELIMINATION_GAME, rank_type, score, settle_type };
    const response = await requestUntilAnswered(Hall.submitEliminationResult, result);
    if (response) forgetGame();
    return successOrNull(response);
  },

  async req_rankData(rank_type: number, rank_max = 10): Promise<HallReply<'getEliminationRanking'> | null> {
    return successOrNull(await request(Hall.getEliminationRanking, { game_id: ELIMINATION_GAME, rank_type, rank_max }));
  },
};
