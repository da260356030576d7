/*
 * Brings the running make-ten game into the states that the demo shots show. Entries that need a
 * level go through `play`, which first goes through `enter`, so the lobby is visible before a
 * level starts. Entries for a window alone use `over`, which opens it once the lobby is there. The
 * functions work on the shared hub and on the one desk in the global data.
 */
import { MAKE_TEN } from '../../core/constants/GameScence.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { enterHall } from '../../demo/enterHall.ts';
import { openForm, type Shot } from '../../demo/shots.ts';
import { hub } from '../../hub.ts';
import { C10TTL_MODE } from '../../services/rooms/c10ttl.ts';
import type { ShowArgs, WindowName } from '../../ui/forms/Forms.ts';
import type { c10ttlGameDesk } from './board/c10ttlGameDesk.ts';
import { drawSupply } from './rules/moves.ts';

/** Opens the lobby of the make-ten game. */
export async function enter(): Promise<c10ttlGameDesk> {
  await enterHall();
  await hub.scenceManager.enter_thirdGame(MAKE_TEN);
  // The lobby is polled every 50 ms, and the desk is read only once it is visible. There is no
  // time limit, so this waits for as long as the window stays hidden.
  while (!hub.uiManager.getUIVisible('c10ttlStart')) await sleep(50);
  return globalData.c10_GameDesk;
}

/** Starts a level. `floor` is a floor of the tower, or 0. */
async function play(mode: number, floor = 0): Promise<c10ttlGameDesk> {
  const board = await enter();
  // The mode and the floor are set before `game_start`. Floor 14 marks the game as a tower game
  // with both levels at 14, while floor 0 gives an ordinary game.
  Object.assign(board.game_Data, { game_mode: mode, is_ClimbingTower: floor > 0 });
  Object.assign(board.game_Data, { curr_ClimbingTower_level: floor, real_ClimbingTower_level: floor });
  board.game_start();
  hub.uiManager.HideFrm('c10ttlStart', false);
  await board.oping_fanpai(0);

  return board;
}

/** Opens one of the game's windows. */
export const over =
  <Name extends WindowName>(name: Name, ...args: ShowArgs<Name>): Shot =>
  async () => {
    await enter();
    return openForm(name, ...args);
  };

export const shots: Record<string, Shot> = {
  ten: enter,
  // Resolves right after the start, without the wait for `oping_fanpai` that `play` has.
  tenOpening: async () => {
    const board = await enter();
    board.game_Data.game_mode = C10TTL_MODE.COMMON;
    board.game_start();
    hub.uiManager.HideFrm('c10ttlStart', false);
  },
  tenSimple: () => play(C10TTL_MODE.SIMPLENESS),
  tenPair: async () => {
    const board = await play(C10TTL_MODE.RANK_SCORE);
    for (let i = 0; i < 3; i++) {
      await board.takeHint();
      // The pause after the last hint is shorter, so the shot resolves 150 ms after the third call
      // has finished.
      await sleep(i < 2 ? 600 : 150);
    }
  },
  /** Shows a supply tile (the extra tile next to the grid) that forms no pair with any other. */
  tenSupply: async () => {
    const board = await play(C10TTL_MODE.COMMON);
    for (const [at, column] of board.game!.columns.entries()) {
      // Columns 0, 4, 8 and so on keep their first tile, with the values 1, 2, 3 and so on. The
      // others lose it, and their second tile is turned up as a 10.
      column[0] = at % 4 ? null : { ...column[0]!, value: 1 + at / 4 };
      if (at % 4) Object.assign(column[1]!, { isUp: true, value: 10 });
    }

    // These edits go straight into the game's data, so the board has to be redrawn afterwards.
    drawSupply(board.game!).value = 25;
    board.redrawGame();
  },
  tenTower: () => play(C10TTL_MODE.COMMON, 14),
  tenWon: async () => {
    await play(C10TTL_MODE.RANK_SCORE);
    await openForm('c10ttlDiss', true);
  },
  tenLost: async () => {
    await play(C10TTL_MODE.SIMPLENESS);
    await openForm('c10ttlDiss', false);
  },
  tenLevels: over('c10ttlSelectCustoms'),
  tenRanked: over('c10ttlSelectRankMode'),
  tenRanking: over('c10ttlRank', 1),
  tenTowerPage: over('c10ttlClimbingTowerMain'),
  tenFloorDone: async () => {
    await play(C10TTL_MODE.SIMPLENESS, 1);
    await openForm('c10ttlCTowerDiss', true);
  },
  tenSettings: over('c10ttlSetting'),
  tenStamina: over('c10ttlBuyStrength'),
};
