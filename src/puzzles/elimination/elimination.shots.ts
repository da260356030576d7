/*
 * Prepares the screens of the elimination game for demo shots, each under its own key. `openStart`
 * enters the game up to its start window, and `play` builds on it to begin a game in a given mode.
 * The other helpers return functions that go through one of these two and then open a window, so
 * nothing runs until a shot is called.
 */
import { GameScence } from '../../core/constants/GameScence.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { enterHall } from '../../demo/enterHall.ts';
import { openForm, type Shot } from '../../demo/shots.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import type { ShowArgs, WindowName } from '../../ui/forms/Forms.ts';
import { currentDesk, type gameDesk_mjxxl } from './board/gameDesk_mjxxl.ts';
import { GUIDE_OPENED_KEY } from './hall/mjxxlStart.ts';
import { ELIMINATION_GAME, mjxxl_model } from './levels.ts';
import type { Game } from './rules/Game.ts';
import { findSets } from './rules/moves.ts';
import { fullSet } from './rules/tiles.ts';

const { CLIMB, SCORE, TIME } = mjxxl_model;

async function openStart(): Promise<gameDesk_mjxxl> {
  // Sets the same mark as the tutorial does when it opens, and does so before entering the hall,
  // so the tutorial already counts as opened.
  storage.set(GUIDE_OPENED_KEY, 'true');
  await enterHall();
  await hub.scenceManager.enter_thirdGame(GameScence[ELIMINATION_GAME]!);
  // Checks every 50 ms and has no time limit, so this never returns if the start window doesn't
  // appear.
  while (!hub.uiManager.getUIVisible('mjxxlStart')) await sleep(50);
  return currentDesk();
}

async function play(mode: number, floor = 1): Promise<gameDesk_mjxxl> {
  const desk = await openStart();
  desk.game_start(mode, floor);
  hub.uiManager.HideFrm('mjxxlStart', false);
  while (!hub.uiManager.getUIVisible('mjxxlPaiRoot')) await sleep(50);
  // The form being visible isn't enough, so this gives the board another 700 ms.
  await sleep(700);
  return desk;
}

/** Fills the groups of the hand with additional tiles, because the dealt ones may all be in the grid. */
function fillHand({ hand }: Game, groups: readonly (readonly number[])[]): void {
  // Numbering starts at the size of the full set and continues across groups, so no two added
  // tiles share an ID.
  let nextId = fullSet().length;
  for (const [groupIndex, values] of groups.entries())
    hand[groupIndex] = values.map((value) => ({ id: nextId++, value }));
}

const openWindow =
  <Name extends WindowName>(name: Name, ...args: ShowArgs<Name>): Shot =>
  async () => {
    await openStart();
    return openForm(name, ...args);
  };

const showResult =
  (mode: number, isWin: boolean): Shot =>
  async () => {
    const { data } = await play(mode, 1);
    // The result is written straight into the data, without playing, and before the window opens.
    Object.assign(data!, { all_score: 1340, cur_use_time: 185, is_game_end: true });
    await openForm(mode === CLIMB ? 'mjxxlTowerDiss' : 'mjxxlGoldDiss', isWin);
    // Wait until the buttons are shown.
    await sleep(mode === CLIMB && isWin ? 1900 : 1100);
  };

export const shots: Record<string, Shot> = {
  xxl: openStart,
  xxlScore: async () => {
    const desk = await play(SCORE);
    // Takes the first set that the dealt tiles offer, so the deal must contain at least one.
    desk.onTilesSelected(findSets(desk.data!.game)[0]!);
    await sleep(500);
    // Called on the desk directly, which skips the payment and the use count of the prop button.
    desk.use_tip();
  },
  xxlHand: async () => {
    const desk = await play(TIME);
    // Four groups of three and a pair, 14 tiles in all.
    fillHand(desk.data!.game, [
      [10, 11, 12],
      [17, 18, 46],
      [16, 17, 18],
      [13, 14, 15],
      [11, 11],
    ]);

    // `fillHand` changes only the data, so the form has to be told to draw the hand again.
    hub.uiManager.get_loaded_ui('mjxxlPaiRoot')!.refresh();
    await sleep(300);
  },
  xxlTower: () => play(CLIMB, 10),
  xxlWon: showResult(SCORE, true),
  xxlLost: showResult(TIME, false),
  xxlFloorDone: showResult(CLIMB, true),
  xxlFloorLost: showResult(CLIMB, false),
  xxlModes: openWindow('mjxxlSelectChallenge'),
  xxlRanking: openWindow('mjxxlRank', 1),
  xxlRewards: openWindow('mjxxlDanRewards', 2),
  xxlGuide: openWindow('mjxxlNewGuide'),
  xxlRules: openWindow('mjxxlImgRule', ELIMINATION_GAME),
  xxlSettings: openWindow('mjxxlSetting'),
  xxlStamina: openWindow('mjxxlBuyStrength'),
};
