import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { type Browser, type BrowserContext, chromium, type Page } from 'playwright-core';
import { type HallOptions, HallServer } from '../localhall/HallServer.ts';
import { RealClock, setClock } from '../src/engine/clock.ts';
import { LoginMethod } from '../src/net/login/channels.ts';
import { buildTestPage } from './page.ts';

/** Timeout in milliseconds. It is long because a busy machine is slow, and is only meant to end what hangs. */
const TIMEOUT = 120_000;

/** Where browsers are installed on macOS and Windows, whose search path doesn't contain them. */
const INSTALLED_BROWSERS = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  'C:/Program Files/Google/Chrome/Application/chrome.exe',
  'C:/Program Files (x86)/Microsoft/Edge/Application/msedge.exe',
];

/**
 * Returns the path of a browser on this machine, or undefined if there is none. The environment variable BROWSER takes
 * precedence. Editors and desktops set it, too, so it only counts if it is the path of a browser that tests can control.
 */
export function findBrowser(): string | undefined {
  const { BROWSER = '' } = process.env;
  if (/[\\/].*(chrom|edge|brave)/i.test(BROWSER)) return BROWSER;

  for (const name of ['chromium', 'chromium-browser', 'google-chrome', 'chrome']) {
    try {
      return execFileSync('which', [name], { encoding: 'utf8', stdio: ['ignore', 'pipe', 'ignore'] }).trim();
    } catch {
      // Not installed: try the next name.
    }
  }

  return INSTALLED_BROWSERS.find((path) => existsSync(path));
}

export interface Device {
  width: number;
  height: number;
  /** How much of the page the notch covers on each side, in pixels. */
  notch?: { left: number; right: number };
}

/** Waits until a form is visible on the client's page. */
export const waitForForm = (page: Page, form: string) =>
  page.waitForFunction((name) => (globalThis as any).hub?.uiManager?.getUIVisible(name), form);

/** Signs in as a guest and waits for the hall. */
export async function enterHall(page: Page): Promise<void> {
  await waitForForm(page, 'uiLoginMain');
  await page.evaluate(
    (loginMethod) => (globalThis as any).hub.loginService.call_login({ loginMethod }),
    LoginMethod.GUEST,
  );
  await waitForForm(page, 'UiHallMain');
}

/** The built client and a local hall server for it, in a headless browser. */
export class TestBrowser {
  private constructor(
    readonly hall: HallServer,
    readonly browser: Browser,
  ) {}

  /** Starts the browser and a hall server. The server provides the built test page, unless `options.page` is set. */
  static async open(options: HallOptions = {}): Promise<TestBrowser> {
    const executablePath = findBrowser();
    if (!executablePath) throw new Error('No browser found: install Chromium, or name one in BROWSER.');

    setClock(new RealClock());
    const hall = new HallServer({ page: options.page ?? (await buildTestPage()), ...options });
    await hall.start();

    const args = [
      '--use-angle=swiftshader',
      '--enable-unsafe-swiftshader',
      '--ignore-gpu-blocklist',
      // Without a graphics card, painting pictures on 2D canvases is much slower if Chromium pretends to have one.
      '--disable-accelerated-2d-canvas',
    ];
    const browser = await chromium.launch({ executablePath, args, timeout: TIMEOUT });

    return new TestBrowser(hall, browser);
  }

  /** Creates a fresh browser profile. */
  async context(viewport = { width: 1280, height: 720 }): Promise<BrowserContext> {
    const context = await this.browser.newContext({ viewport, locale: 'zh-CN' });
    context.setDefaultTimeout(TIMEOUT);
    return context;
  }

  /**
   * Opens the client's page in a fresh browser profile. `address` is relative to the address of the hall server.
   * `onProblem` is called with each warning and error.
   */
  async page(
    { notch, ...size }: Device = { width: 1280, height: 720 },
    address = '',
    onProblem: (text: string) => void = console.error,
  ): Promise<Page> {
    const context = await this.context(size);
    const page = await context.newPage();
    if (notch) {
      const device = await context.newCDPSession(page);
      await device.send('Emulation.setSafeAreaInsetsOverride', { insets: notch });
    }

    page.on('console', (entry) => {
      if (['warning', 'error'].includes(entry.type())) onProblem(entry.text());
    });

    page.on('pageerror', (error) => onProblem(error.stack ?? error.message));
    await page.goto(new URL(address, this.hall.address).href);

    return page;
  }

  async close(): Promise<void> {
    await this.browser.close();
    await this.hall.stop();
  }
}
