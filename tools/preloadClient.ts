import { resolve } from 'node:path';
import type { Plugin, Rolldown } from 'vite';

/**
 * Lets a browser fetch the client's files while the page's first script is still running. The native app doesn't do
 * this, because there the first script decides which files it loads.
 */
export function preloadClient(): Plugin {
  return {
    name: 'preload-client',
    transformIndexHtml: {
      order: 'post',
      handler(_html, { bundle }) {
        if (!bundle?.['client.js']) return;

        const urls = [...listImports('client.js', bundle)].filter(canPreload).map((file) => `/${file}`);
        // The list of drawings and sounds only contains data, so importing it early has no other effect. If that fails,
        // the client reports it, because it imports the same file.
        const script = `
          if (!('nativeBridge' in window)) {
            for (const href of ${JSON.stringify(urls)})
              document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', href }));
            import('/media.js').catch(() => {});
          }`;

        return [{ tag: 'script', children: script, injectTo: 'head' }];
      },
    },
  };
}

/** Lets the client import scripts in a way that also works after a loss of connection. */
export function retryImports(): Plugin {
  const file = resolve('src/engine/assets/importDownloaded.ts');
  return {
    name: 'retry-imports',
    enforce: 'pre',
    load: (id) =>
      id.includes('vite/preload-helper')
        ? `export { importDownloaded as __vitePreload } from ${JSON.stringify(file)};`
        : undefined,
  };
}

/**
 * Whether a script may be preloaded: only if its name changes with its content. Safari doesn't ask the server again for a
 * script that was preloaded, not even if the player reloads the page, so it would run the old client after an update.
 */
export const canPreload = (file: string): boolean => file.startsWith('assets/');

/** Returns a file of the client, followed by all files that it can't start without. */
function listImports(file: string, bundle: Rolldown.OutputBundle, found = new Set<string>()): Set<string> {
  const chunk = bundle[file];
  if (found.has(file) || chunk?.type !== 'chunk') return found;
  found.add(file);
  for (const imported of chunk.imports) listImports(imported, bundle, found);
  return found;
}
