import { gzipSync } from 'node:zlib';
import type { Page } from 'playwright-core';
import { Bench } from './browser.ts';

/** Prints how fast the client is, as ratios that don't depend on the machine, and what its first screen weighs. */
export async function main(): Promise<void> {
  const bench = await Bench.open();
  try {
    const page = await bench.page();
    console.log(`first screen: ${await weight(page)} KB`);
    const bencher = await bench.page(undefined, '?bench');
    await bencher.waitForFunction(() => 'measured' in globalThis);
    const figures = await bencher.evaluate(() => (globalThis as any).measured as Promise<Record<string, number>>);
    for (const [name, figure] of Object.entries(figures)) console.log(`${name}: ${figure.toFixed(3)}`);
  } finally {
    await bench.close();
  }
  process.exit();
}

/** All that the page loaded until it was quiet, compressed as a web server sends it. */
async function weight(page: Page): Promise<number> {
  await page.waitForLoadState('networkidle');
  const urls = await page.evaluate(() => performance.getEntriesByType('resource').map((entry) => entry.name));
  let bytes = 0;
  for (const url of [page.url(), ...urls]) {
    const body = Buffer.from(await (await fetch(url)).arrayBuffer());
    bytes += /\.(js|css|svg|html|json|txt)$|\/$/.test(new URL(url).pathname) ? gzipSync(body).length : body.length;
  }
  return Math.round(bytes / 1024);
}
