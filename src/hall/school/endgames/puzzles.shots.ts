/*
 * Puts the endgame windows into fixed states, one for each entry of `shots`. Most entries call
 * `withLevels`, which logs in, removes the existing levels and saves hands from `HANDS` in their
 * place, and then open a form. The failure states replace a method on a manager just before the
 * form opens, and the loading state opens the waiting window directly without any login.
 */
import { globalData } from '../../../core/state/GlobalData.ts';
import { enterHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';
import { createLevel } from './levels/endgameData.ts';

/**
 * Markers match tiles by index: in the first hand, 5 belongs to the first tile (23) and 2 to the
 * fifth (14).
 */
const HANDS: [tiles: number[], markers?: number[]][] = [
  [
    [23, 10, 11, 12, 14, 15, 16, 33, 34, 35, 5, 5, 5, 23],
    [5, -1, -1, -1, 2, -1, -1, -1, -1, -1, -1, -1, -1, -1],
  ],
  [[21, 22, 23, 24, 25, 26, 27, 28, 29, 36, 36, 13, 14]],
  [[32, 32, 36, 36, 6]],
  [[]],
  [[18, 18, 18, 7, 7]],
];

/** Logs in as a streamer with this many levels. */
async function withLevels(count = HANDS.length): Promise<void> {
  await enterHall();
  await hub.canjuManager.canjuLogin();
  // Remove the levels that the local hall gives every player.
  const exampleLevels = await hub.endgameManager.getIdxList();
  for (const idx of exampleLevels ?? []) await hub.endgameManager.delIdxData(idx);

  // A hand without markers gets one -1 per tile, so both arrays have the same length. A `count` of
  // 0 creates no level at all.
  for (const [myPoker, flg = myPoker.map(() => -1)] of HANDS.slice(0, count)) {
    const level = await hub.endgameManager.newSaveData();
    // The level must be saved under the index that `newSaveData` has just returned.
    await hub.endgameManager.setIdxData(createLevel(level!.idx, { myPoker, flg }));
  }
}

async function openBoard(position: number): Promise<void> {
  await withLevels();
  // Positions count from 0, but the form gets a number from 1: `openBoard(2)` selects position 2
  // and passes 3.
  await hub.endgameManager.setLevelPokerData(position);
  globalData.currExchangeData = { exchange_code: '888888', expired: 9_999_999_999 };
  await openForm('endgameTeachingPannel', position + 1);
}

export const shots = {
  endgameLevelPanel: async () => {
    await withLevels();
    hub.endgameManager.selectMissionID = 2;
    await openForm('endgameLevelPanel');
  },
  noLevels: async () => {
    await withLevels(0);
    await openForm('endgameLevelPanel');
  },
  levelsFailed: async () => {
    await enterHall();
    hub.canjuManager.canjuLogin = async () => false;
    await openForm('endgameLevelPanel');
  },
  levelsLoading: () => openForm('UiWaiting', '10/12\n同步配置中...', 9),
  endgameSettingPannel: async () => {
    await withLevels();
    await openForm('endgameSettingPannel');
  },
  noSettings: async () => {
    await withLevels(0);
    await openForm('endgameSettingPannel');
  },
  settingsFailed: async () => {
    await withLevels(0);
    // Replaced only after `withLevels`, so that the setup itself still runs with the real method.
    hub.endgameManager.getIdArrData = async () => null;
    await openForm('endgameSettingPannel');
  },
  endgameMJDIYPannel: async () => {
    await withLevels();
    const editor = (await openForm('endgameMJDIYPannel', 1, 1))!;
    editor.choose(2);
  },
  endgameTeachingPannel: () => openBoard(0),
  teachingOneRow: () => openBoard(2),
};
