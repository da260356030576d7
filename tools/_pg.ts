/*
 * Builds a page with Vite, serves the result from a local hall server and opens it twice in a
 * headless browser, printing what the page logs. Both rounds share one browser context, so the
 * second can find what the first left in cache or storage.
 */
import { build } from 'vite';
import { chromium } from 'playwright-core';
import { findBrowser } from './browser.ts';
import { HallServer } from '../localhall/HallServer.ts';
import { RealClock, useClock } from '../src/engine/clock.ts';
export async function main() {
  useClock(new RealClock());
  // The page lies outside the project, so `js-md5` and `dayjs` are resolved as if `main.ts`
  // imported them. `skipSelf` keeps this hook from calling itself endlessly.
  await build({ root: '/tmp/hall/pg', configFile: false, logLevel: 'warn', mode: 'development', build: { target: 'es2022', outDir: '/tmp/hall/pgout', emptyOutDir: true },
    plugins: [{ name: 'tmp', enforce: 'pre', resolveId(id: string) { if (/widgets\/Widget\.ts$/.test(id)) return '/tmp/hall/Widget.ts'; if (/^(js-md5|dayjs)/.test(id)) return this.resolve(id, '/work/main/src/main.ts', { skipSelf: true }); } }] as any });
  const hall = new HallServer({ page: '/tmp/hall/pgout' });
  await hall.start();
  const browser = await chromium.launch({ executablePath: findBrowser()!, args: ['--no-sandbox'] });
  const context = await browser.newContext();
  for (let i = 0; i < 2; i++) {
    const page = await context.newPage();
    // Listens before `goto`, so that a DONE logged during loading counts.
    const done = new Promise<void>((ok) => page.on('console', (m) => { console.log(m.text().slice(0, 200)); if (m.text().startsWith('DONE')) ok(); }));
    page.on('pageerror', (e) => console.log('ERR', e));
    await page.goto(hall.address + '/');
    await Promise.race([done, new Promise((ok) => setTimeout(ok, 8000))]);
    await page.close();
  }
  // Exits explicitly, because the 8-second timers may still be pending.
  await browser.close(); await hall.stop(); process.exit();
}
