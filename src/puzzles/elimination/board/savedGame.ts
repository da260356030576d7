import { serverTime } from '../../../core/tools/serverTime.ts';
import { hub } from '../../../hub.ts';
import { SavedGame } from '../../shared/SavedGame.ts';
import { ELIMINATION_GAME, getLevelConfig } from '../levels.ts';
import type { Game } from '../rules/Game.ts';
import type { gameDesk_mjxxl } from './gameDesk_mjxxl.ts';
import { mjxxlData } from './mjxxlData.ts';

interface State {
  mode: number;
  floor: number;
  /**
   * When the game started, in milliseconds of server time, plus the time for which its clock was stopped. The time used
   * is counted from here, so it also increases while the page is closed.
   */
  began: number;
  /** Earlier steps aren't saved, so they can't be undone in a resumed game. */
  game: Game;
  counts: Pick<mjxxlData, 'all_score' | 'all_hu_types' | 'prop_use_count' | 'prop_use_count_by_ad'>;
  /** Whether the player has paid for an exchange of two tiles but hasn't made it yet. */
  exchanges: boolean;
}

/**
 * The saved game. It isn't offered if the player has lost it meanwhile, for example because the time for a tower floor
 * has run out. In score mode the points still count.
 */
const savedGame = new SavedGame<State>(
  ELIMINATION_GAME,
  (state) => !!state.game && restoreData(state).outcome !== false,
);

function restoreData({ mode, floor, began, game, counts }: State): mjxxlData {
  const data = new mjxxlData(mode, floor, getLevelConfig(mode, floor)!, game);
  return Object.assign(data, counts, { cur_use_time: Math.round((serverTime.now() - began) / 1000) });
}

export function saveGame(data: mjxxlData): void {
  const { game_mode: mode, curr_climbing_level: floor, cur_use_time, game, exchange_pais } = data;
  const { all_score, all_hu_types, prop_use_count, prop_use_count_by_ad } = data;
  savedGame.save({
    mode,
    floor,
    began: serverTime.now() - 1000 * cur_use_time,
    game,
    counts: { all_score, all_hu_types, prop_use_count, prop_use_count_by_ad },
    exchanges: !!exchange_pais,
  });
}

export const forgetGame = (): void => savedGame.forget();

export function offerSavedGame(desk: gameDesk_mjxxl): void {
  savedGame.offer((state) => {
    desk.resumeGame(restoreData(state), state.exchanges);
    hub.uiManager.HideFrm('mjxxlStart');
  });
}
