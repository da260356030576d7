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

        const urls = [...listImports('client.js', bundle)].map((file) => `/${file}`);
        const script = `
          if (!('nativeBridge' in window))
            for (const href of ${JSON.stringify(urls)})
              document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', href }));`;

        return [{ tag: 'script', children: script, injectTo: 'head' }];
      },
    },
  };
}

/** Returns a file of the client, followed by all files that it can't start without. */
function listImports(file: string, bundle: Rolldown.OutputBundle, found = new Set<string>()): Set<string> {
  const chunk = bundle[file];
  if (found.has(file) || chunk?.type !== 'chunk') return found;
  found.add(file);
  for (const imported of chunk.imports) listImports(imported, bundle, found);
  return found;
}
