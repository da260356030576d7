/*
 * Runs three pongs through the story's steps with faked seats, then checks which views speak and
 * that the first words are a pong line.
 */
import { expect, test } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import { common } from '../protocol/common.ts';
import { storySteps } from './storySteps.ts';

test('in the story for new players, the next player at the table comments on each claim, but the user never does', () => {
  const spoken: [view: number, words: string][] = [];
  const seats = { talk: (view: number, text: string) => void (view < 4 && spoken.push([view, text])) };

  setSession({ mySite: 2, pNumMax: 4 });
  hub.uiManager = { get_loaded_ui: () => seats } as never;
  hub.storyGuideHelper = { isGuideIng: true } as never;

  const steps = storySteps({});
  // With the user at site 2, these claims lead to views 1, 3 and 4, and the fake `talk` drops view
  // 4.
  for (const pSite of [2, 0, 1]) void steps[common.OPT_PENG]!.play!({} as never, { pSite });
  expect(spoken.map(([view]) => view)).toEqual([1, 3]);
  expect(spoken[0]![1]).toMatch(/牌技不赖|运气好点/);
});
