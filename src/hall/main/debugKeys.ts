import { D } from '../../core/config/D.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { groupNumbers } from '../../core/tools/objects.ts';
import type { Stop } from '../../engine/clock.ts';
import { keys } from '../../engine/keys.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { showAndSetUp, showForm } from '../../ui/forms/showForm.ts';

const JACKPOT = {
  reward_type: 3,
  question_type: 2,
  question_value: 130,
  prop_id: 0,
  prop_num: 7777777,
  reward_pool_gold: [777777, 7777777, 7777777, 77777777],
};

const SHORTCUTS: Record<string, () => void> = {
  s: () => showAndSetUp('uigamejackpot', (form) => form.setData(JACKPOT)),
  g: () => showForm('UiGoldMain_other'),
  o: () => hub.SocketManager2.inst.logout(),
  l: () => log.info(D.shopGoods),
  m: () => log.info(randomPairs(10_000, 30)),
};

/** Starts listening for the keyboard shortcuts of debug builds. */
export const listenDebugKeys = (): Stop => keys.typed.on((key) => SHORTCUTS[key.toLowerCase()]?.());

/** Returns pairs of random numbers. All numbers together add up to `sum`. */
function randomPairs(sum: number, pairCount: number): number[][] {
  // Cut the range from 0 to `sum` at random points, so that there are two parts for each pair.
  const cutCount = pairCount * 2 - 1;
  const cuts = Array.from({ length: cutCount }, () => dovTools.randomInt(0, sum)).sort((a, b) => a - b);

  const parts: number[] = [];
  let start = 0;
  for (const end of [...cuts, sum]) {
    parts.push(end - start);
    start = end;
  }

  return groupNumbers(parts, 2);
}
