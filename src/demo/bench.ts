import type { Screen } from '../engine/view/Screen.ts';
import { flatBench } from './flatBench.ts';

/** The measures of `npm run bench` that need the running client. */
export async function bench(view: Screen): Promise<Record<string, number>> {
  // Textures that are still loading would be measured too.
  await new Promise((done) => setTimeout(done, 1000));
  return { ...flatBench(view) };
}
