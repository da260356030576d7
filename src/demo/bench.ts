import type { Screen } from '../engine/view/Screen.ts';
import { hub } from '../hub.ts';
import { hallBench } from '../net/hall/hallBench.ts';
import { flatBench } from './flatBench.ts';
import { listBench } from './longList.shots.ts';
import { spaceBench } from './spaceBench.ts';

/** Benchmarks of `npm run bench` that need the running client. */
export async function bench(view: Screen): Promise<Record<string, number>> {
  await hub.addFeatures();
  // Wait for the textures, because loading them would be measured, too.
  await new Promise((done) => setTimeout(done, 1000));
  return { ...flatBench(view), ...listBench(view), ...hallBench(), ...(await spaceBench(view)) };
}
