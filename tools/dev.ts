import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { createServer as createPageServer } from 'vite';
import { serve } from '../localhall/main.ts';

/** Runs the local hall server with a page that is served from the sources and reloads when one of them changes. */
export async function main(): Promise<void> {
  // The websocket that reloads the page needs a port of its own. On the hall server's port, it would be treated as a
  // connection of the game, because the server accepts every websocket there.
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');

  const { port } = server.address() as AddressInfo;
  const { middlewares } = await createPageServer({
    appType: 'mpa',
    server: { middlewareMode: true, hmr: { server, clientPort: port } },
  });
  await serve(middlewares);
}
