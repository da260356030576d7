import { enterHall, TestBrowser, waitForForm } from './browser.ts';
import { printTable } from './tableBench.ts';
import { startWeight } from './weight.ts';

/**
 * Prints how much the first screen loads, how long the client takes to start, what opening a table costs, and benchmark
 * results as ratios that don't depend on the machine.
 */
export async function main(): Promise<void> {
  const testBrowser = await TestBrowser.open();
  try {
    const page = await testBrowser.page();
    const { code, all } = await startWeight(page);
    console.log(`up to the login screen: ${all.toFixed(0)} KB, of which code: ${code.toFixed(0)} KB`);
    await page.context().close();
    for (const [name, seconds] of Object.entries(await startTimes(testBrowser)))
      console.log(`${name}: ${seconds.toFixed(1)} s`);
    await printTable(testBrowser);
    const bencher = await testBrowser.page(undefined, '?bench');
    await bencher.waitForFunction(() => 'measured' in globalThis);
    const figures = await bencher.evaluate(() => (globalThis as any).measured as Promise<Record<string, number>>);
    for (const [name, figure] of Object.entries(figures)) console.log(`${name}: ${figure.toFixed(3)}`);
  } finally {
    await testBrowser.close();
  }

  process.exit();
}

/**
 * Measures the seconds from requesting the page to the login screen (including the health notice), and from the tap
 * there to the complete hall.
 */
async function startTimes(testBrowser: TestBrowser): Promise<Record<string, number>> {
  const start = Date.now();
  const page = await testBrowser.page();
  await waitForForm(page, 'uiLoginMain');

  const login = Date.now();
  await enterHall(page);
  await page.context().close();

  return { 'page to login': (login - start) / 1000, 'tap to hall': (Date.now() - login) / 1000 };
}
