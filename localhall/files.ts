import { createReadStream } from 'node:fs';
import { stat } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname, join, sep } from 'node:path';
import { pipeline } from 'node:stream';
import { createGzip } from 'node:zlib';

const TYPES: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.map': 'application/json; charset=utf-8',
  '.mp3': 'audio/mpeg',
  '.ogg': 'audio/ogg',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.txt': 'text/plain; charset=utf-8',
  '.wav': 'audio/wav',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
};

/** Content types that are worth compressing. */
const COMPRESSIBLE = /^text|json|svg/;

/**
 * Whether the client accepts gzip. Files are compressed as on a public server, because phones are also tested on slow
 * connections.
 */
export const acceptsGzip = ({ headers }: IncomingMessage): boolean => /\bgzip\b/.test(`${headers['accept-encoding']}`);

/**
 * Sends the file at `path` (decoded, beginning with "/") in the folder. Returns false if there is no such file, or if
 * the request is neither GET nor HEAD.
 */
export async function sendFile(
  folder: string,
  path: string,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<boolean> {
  if (request.method !== 'GET' && request.method !== 'HEAD') return false;

  const file = join(folder, path.endsWith('/') ? `${path}index.html` : path);
  if (!file.startsWith(join(folder, sep)) || file.includes('\0')) return false;

  const info = await stat(file).catch(() => undefined);
  if (!info?.isFile()) return false;

  const tag = `"${info.size}-${info.mtimeMs}"`;
  response.setHeader('ETag', tag);

  if (request.headers['if-none-match'] === tag) response.writeHead(304).end();
  else sendContent(file, info.size, request, response);
  return true;
}

/** Sends a file, compressed if that is worth it and the client accepts it. For HEAD requests, sends only the headers. */
function sendContent(file: string, size: number, request: IncomingMessage, response: ServerResponse): void {
  const type = TYPES[extname(file)] ?? 'application/octet-stream';
  response.setHeader('Content-Type', type);

  const isCompressed = COMPRESSIBLE.test(type) && acceptsGzip(request);
  if (isCompressed) response.setHeader('Content-Encoding', 'gzip').setHeader('Vary', 'Accept-Encoding');
  else response.setHeader('Content-Length', size);
  response.writeHead(200);

  if (request.method === 'HEAD') {
    response.end();
    return;
  }

  // Also closes the file if the client ends the download early, for example by reloading the page.
  const compression = isCompressed ? [createGzip()] : [];
  pipeline([createReadStream(file), ...compression, response], () => {});
}
