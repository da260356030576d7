import { expect, test } from 'vitest';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { COPIED } from '../../table/board/Board.ts';
import type { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import table from './animals.ts';
import type { zodiacData } from './zodiacData.ts';

test.each([
  ['a win', 206, 0, 1],
  ['the second win on one discard', 206, COPIED, 0],
  ['a flower', 207, 0, 0],
  ['a treasure', 253, 0, 1],
])('%s is spoken of so often', async (_, code, flag, times) => {
  let heard = 0;
  hub.AudioHelper = { Self: { playClip: () => void heard++ } } as never;
  hub.userManager = { getUserBaseInfo: async () => ({ sex: 1, voice_pack: 0 }) } as never;
  hub.storyGuideHelper = { isGuideIng: false } as never;
  const data = table.makeData() as zodiacData;
  data.board.seats[1]!.rows.won = [{ value: 11, flag }];
  Object.assign(globalData, { mySite: 0, gameData: data, getMjconfig: () => ({ table }) });
  await (table.makeVoice() as MjSoundBase).playOper(1, code);
  expect(heard).toBe(times);
});
