import { Bench, enterHall, seen } from './browser.ts';
import { printTable } from './tableBench.ts';
import { startWeight } from './weight.ts';

/** Prints how fast the client is, as ratios that don't depend on the machine, and what its first screen weighs. */
export async function main(): Promise<void> {
  const bench = await Bench.open();
  try {
    const page = await bench.page();
    const { code, all } = await startWeight(page);
    console.log(`up to the login screen: ${all.toFixed(0)} KB, of which code: ${code.toFixed(0)} KB`);
    await page.context().close();
    for (const [name, seconds] of Object.entries(await startTimes(bench)))
      console.log(`${name}: ${seconds.toFixed(1)} s`);
    await printTable(bench);
    const bencher = await bench.page(undefined, '?bench');
    await bencher.waitForFunction(() => 'measured' in globalThis);
    const figures = await bencher.evaluate(() => (globalThis as any).measured as Promise<Record<string, number>>);
    for (const [name, figure] of Object.entries(figures)) console.log(`${name}: ${figure.toFixed(3)}`);
  } finally {
    await bench.close();
  }
  process.exit();
}

/** From asking for the page to the login screen, health notice included, and from the tap to the standing hall. */
async function startTimes(bench: Bench): Promise<Record<string, number>> {
  const start = Date.now();
  const page = await bench.page();
  await seen(page, 'uiLoginMain');
  const login = Date.now();
  await enterHall(page);
  await page.context().close();
  return { 'page to login': (login - start) / 1000, 'tap to hall': (Date.now() - login) / 1000 };
}
