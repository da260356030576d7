import { gzipSync } from 'node:zlib';
import type { Page } from 'playwright-core';
import { LoginMethod } from '../src/net/login/channels.ts';
import { Bench } from './browser.ts';
import { printTable } from './tableBench.ts';

/** Prints how fast the client is, as ratios that don't depend on the machine, and what its first screen weighs. */
export async function main(): Promise<void> {
  const bench = await Bench.open();
  try {
    const page = await bench.page();
    console.log(`first screen: ${await weight(page)} KB`);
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

/** From page load to the login screen, health notice included, and from the tap to the standing hall. */
async function startTimes(bench: Bench): Promise<Record<string, number>> {
  const page = await bench.page();
  const seen = (form: string) =>
    page.waitForFunction((name) => (globalThis as any).hub?.uiManager?.getUIVisible(name), form);
  const start = Date.now();
  await seen('uiLoginMain');
  const login = Date.now();
  await page.evaluate(
    (loginMethod) => (globalThis as any).hub.loginService.call_login({ loginMethod }),
    LoginMethod.GUEST,
  );
  await seen('UiHallMain');
  await page.context().close();
  return { 'page to login': (login - start) / 1000, 'tap to hall': (Date.now() - login) / 1000 };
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
  await page.context().close();
  return Math.round(bytes / 1024);
}
