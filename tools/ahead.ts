import type { Plugin } from 'vite';

/**
 * Lets a web page fetch the client while its first script is still running. The native shell doesn't do this, because
 * there the script decides which files the client consists of.
 */
export function preloadClient(): Plugin {
  return {
    name: 'ahead',
    transformIndexHtml: {
      order: 'post',
      handler(_html, { bundle }) {
        const client = Object.values(bundle ?? {}).find(({ fileName }) => fileName === 'client.js');
        if (client?.type !== 'chunk') return;
        const files = JSON.stringify([client.fileName, ...client.imports]);
        const children = `'nativeBridge' in window || ${files}.forEach((file) =>
      document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', href: '/' + file })));`;
        return [{ tag: 'script', children, injectTo: 'head' }];
      },
    },
  };
}
