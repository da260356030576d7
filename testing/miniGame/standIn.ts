import { readFileSync } from 'node:fs';
import type { RequestListener } from 'node:http';
import { join } from 'node:path';
import { runInNewContext } from 'node:vm';
import type { Page } from 'playwright-core';
import { sendFile } from '../../localhall/files.ts';

/** What the platform has in common with a browser, besides the language itself. */
const SHARED = new Set([
  'console',
  'setTimeout',
  'clearTimeout',
  'setInterval',
  'clearInterval',
  'requestAnimationFrame',
  'cancelAnimationFrame',
]);
/** Scripts may not generate code. */
const POLICY = "script-src 'self'";

/** Returns all global names of a browser that the mini-game platform doesn't have. */
export async function browserNames(page: Page): Promise<string[]> {
  const names = await page.evaluate(() => {
    const found = new Set<string>();
    for (let scope: object | null = globalThis; scope; scope = Object.getPrototypeOf(scope))
      for (const name of Object.getOwnPropertyNames(scope)) found.add(name);
    return [...found];
  });
  const language = new Set<string>(runInNewContext('Object.getOwnPropertyNames(globalThis)'));
  return names.filter((name) => /^[\w$]+$/.test(name) && !language.has(name) && !SHARED.has(name));
}

/**
 * Serves a page that runs the mini-game in a folder. Its scripts run in functions in which all names of a browser are
 * undefined.
 */
export function serveMiniGame(folder: string, hidden: readonly string[], player = 'player'): RequestListener {
  const { subpackages } = JSON.parse(readFileSync(join(folder, 'game.json'), 'utf8'));
  const config = JSON.stringify({ subpackages, player });
  const page = `<!doctype html><meta charset="utf-8"><style>body{margin:0;background:#000}</style><body>
    <script type="application/json" id="config">${config}</script><script src="/platform.js"></script>`;
  const parameters = ['wx', 'GameGlobal', 'globalThis', ...hidden].join(',');

  return async (request, response) => {
    const path = decodeURIComponent(request.url!.split('?')[0]!);
    if (path === '/') {
      response.writeHead(200, { 'Content-Type': 'text/html', 'Content-Security-Policy': POLICY }).end(page);
      return;
    }

    if (path === '/platform.js') {
      response.writeHead(200, { 'Content-Type': 'text/javascript' }).end(readFileSync('testing/miniGame/platform.js'));
      return;
    }

    const file = path.replace(/^\/package/, '');
    // The operator adds these files to the package. Here they come from the server.
    if (file.startsWith('/resources/')) {
      response.writeHead(302, { Location: file }).end();
      return;
    }

    if (file.endsWith('.js')) {
      const script = readFileSync(join(folder, file), 'utf8');
      const wrapped = `runScript(function (${parameters}) {\n${script}\n});`;
      response.writeHead(200, { 'Content-Type': 'text/javascript' }).end(wrapped);
      return;
    }

    if (!(await sendFile(folder, file, request, response))) response.writeHead(404).end();
  };
}
