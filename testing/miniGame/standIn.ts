import { readdirSync, readFileSync, statSync } from 'node:fs';
import type { RequestListener } from 'node:http';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { runInNewContext } from 'node:vm';
import { transformWithOxc } from 'vite';
import { sendFile } from '../../localhall/files.ts';

/** The global names that the platform has in common with a browser, besides those of the language itself. */
const SHARED_NAMES =
  'console setTimeout clearTimeout setInterval clearInterval requestAnimationFrame cancelAnimationFrame';
/** Scripts may not generate code. */
const POLICY = "script-src 'self'";
const PLATFORM = 'testing/miniGame/platform.ts';

/** Returns which of a browser's global names the platform doesn't have. */
function hiddenNames(browserNames: string[]): string[] {
  const language: string[] = runInNewContext('Object.getOwnPropertyNames(globalThis)');
  const known = new Set([...language, ...SHARED_NAMES.split(' ')]);
  return browserNames.filter((name) => /^[\w$]+$/.test(name) && !known.has(name));
}

/** Returns the size of each package in bytes. Everything outside the other packages belongs to the package "main". */
function packageSizes(folder: string, packages: { name: string; root: string }[]): Record<string, number> {
  const sizes: Record<string, number> = { main: 0 };
  for (const file of readdirSync(folder, { recursive: true, encoding: 'utf8' })) {
    const { name } = packages.find(({ root }) => file.startsWith(root)) ?? { name: 'main' };
    const status = statSync(join(folder, file));
    if (status.isFile()) sizes[name] = (sizes[name] ?? 0) + status.size;
  }
  return sizes;
}

/**
 * Serves a page that runs the mini-game in a folder as its platform would. All names of a browser are undefined in its
 * scripts. The query of the page's address is the one that an invitation would add. Its field `player` chooses who signs
 * in, and `os=ios` stands for an iPhone.
 */
export function serveMiniGame(folder: string): RequestListener {
  const { subpackages } = JSON.parse(readFileSync(join(folder, 'game.json'), 'utf8'));
  const config = { subpackages, sizes: packageSizes(folder, subpackages) };
  const page = `<!doctype html><meta charset="utf-8"><link rel="icon" href="data:,">
    <style>body { margin: 0; background: #000 }</style><body>
    <script type="application/json" id="config">${JSON.stringify(config)}</script>
    <script src="/platform.js"></script>`;
  let parameters = '';

  return async (request, response) => {
    const path = decodeURIComponent(request.url!.split('?')[0]!);
    const sendScript = (script: string) => response.writeHead(200, { 'Content-Type': 'text/javascript' }).end(script);

    if (path === '/') {
      response.writeHead(200, { 'Content-Type': 'text/html', 'Content-Security-Policy': POLICY }).end(page);
    } else if (path === '/platform.js') {
      const { code } = await transformWithOxc(readFileSync(PLATFORM, 'utf8'), PLATFORM);
      sendScript(code);
    } else if (path === '/hide') {
      const names = (await text(request)).split(' ');
      parameters = ['wx', 'GameGlobal', 'globalThis', ...hiddenNames(names)].join(',');
      response.end();
    } else if (path.startsWith('/package/resources/')) {
      // The operator adds these files to the package. Here they come from the server.
      response.writeHead(302, { Location: path.slice('/package'.length) }).end();
    } else if (path.endsWith('.js')) {
      const script = readFileSync(join(folder, path.slice('/package'.length)), 'utf8');
      const run = path.startsWith('/package/friends/') ? 'runFriendsScript' : 'runScript';
      // The inner function lets scripts use the hidden names for variables of their own.
      sendScript(`${run}(function (${parameters}) { (() => {\n${script}\n})(); });`);
    } else if (!(await sendFile(folder, path.slice('/package'.length), request, response))) {
      response.writeHead(404).end();
    }
  };
}
